using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// A pause after something has changed on the screen, in which presses are ignored. A press at that moment is the second half of a double
/// click, or was meant for what was there before.
/// </summary>
public sealed class Haste
{
    /// <summary>The usual pause.</summary>
    public const double SHORT = 0.25;

    /// <summary>
    /// The pause after a conversation, and before a press that costs something. Each press in it begins it anew, since whoever presses again
    /// and again hasn't seen what is new.
    /// </summary>
    public const double LONG = 0.7;

    private double m_Seconds, m_Until;
    private long m_LastFrame = -1;
    private int m_Presses;

    /// <summary>Whether presses count again. Must be asked at each press or in each frame, so that it notices the presses in the pause.</summary>
    public bool IsOver
    {
        get
        {
            var stage = Stage.Current;
            if (stage.Time.Frame > m_LastFrame && stage.Time.Real >= m_Until) return true;
            if (m_Seconds >= LONG && stage.Pointer.Presses != m_Presses) Begin(m_Seconds);
            return false;
        }
    }

    /// <summary>
    /// Starts the pause. It lasts at least until the next frame is over: if frames take long, that frame still contains presses that the
    /// player made before the change was visible.
    /// </summary>
    public void Begin(double seconds = SHORT)
    {
        var stage = Stage.Current;
        (m_Seconds, m_Until, m_LastFrame, m_Presses) = (seconds, stage.Time.Real + seconds, stage.Time.Frame + 1, stage.Pointer.Presses);
    }
}
