namespace Quillfern.Engine.Input;

/// <summary>Adds up the steps of the wheel to whole notches. A trackpad sends many steps that are much smaller.</summary>
public sealed class NotchCounter
{
    /// <summary>Seconds without a step after which the next one begins a new flick, even in the same direction.</summary>
    private const double BETWEEN_FLICKS = 0.2;

    /// <summary>The decimal places that count. Sums such as 0.9f + 0.1f are a little less than a whole notch.</summary>
    private const int DIGITS = 3;

    private double m_Turned;
    private double m_LastAt;

    /// <summary>The whole notches of this flick; negative to the left or up.</summary>
    public int Count => (int)Math.Round(m_Turned, DIGITS);

    /// <summary>Adds a step. Returns the notches that it has completed.</summary>
    public int Add(in PointerEvent at)
    {
        var (step, now) = (at.Moved.X - at.Moved.Y, Stage.Current.Time.Real);
        if (step * m_Turned < 0 || now - m_LastAt >= BETWEEN_FLICKS) m_Turned = 0;
        m_LastAt = now;
        var before = Count;
        m_Turned += step;
        return Count - before;
    }
}
