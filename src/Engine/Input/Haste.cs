namespace Quillfern.Engine.Input;

/// <summary>
/// A pause after something has changed on the screen, in which presses are ignored. A press at that moment is the second half of a double
/// click, or was meant for what was there before. A node with a <see cref="Node.Haste"/> ignores presses by mouse and keys by itself.
/// </summary>
public sealed class Haste
{
    /// <summary>The usual pause, in seconds.</summary>
    public const double SHORT = 0.25;

    /// <summary>
    /// The pause where a hasty press would do harm: it would cost something, or close what the player hasn't seen yet. Each press that the
    /// pause ignores begins it again, since a player who presses again and again hasn't seen what is new.
    /// </summary>
    public const double LONG = 0.7;

    /// <summary>Seconds after which a long pause ends in any case. Otherwise, players who go on pressing would be locked out.</summary>
    private const double LONGEST = 2;

    private double m_Until;
    private long m_LastFrame = -1;

    /// <summary>When a long pause ends at the latest. 0 during one that isn't extended.</summary>
    private double m_Latest;

    /// <summary>Whether ignored presses never make the pause longer.</summary>
    public bool IsFixed { get; init; }

    public bool IsOver => Stage.Current.Time.Frame > m_LastFrame && Stage.Current.Time.Real >= m_Until;

    /// <summary>The share of a long pause that is still to come, from 1 to 0.</summary>
    public float Left => IsOver ? 0 : (float)Math.Clamp((m_Until - Stage.Current.Time.Real) / LONG, 0, 1);

    /// <summary>Returns the pause in which a node, or one of its parents, ignores presses now. Null if there is none.</summary>
    public static Haste? Of(Node? node)
    {
        for (; node is not null; node = node.Parent)
            if (node.Haste is { IsOver: false } haste) return haste;
        return null;
    }

    /// <summary>
    /// Starts the pause. It lasts at least until the next frame is over: if frames take long, that frame still contains presses that the
    /// player made before the change was visible. A short pause doesn't end a long one early.
    /// </summary>
    public void Begin(double seconds = SHORT)
    {
        var (now, frame) = (Stage.Current.Time.Real, Stage.Current.Time.Frame);
        if (seconds > SHORT && !IsFixed) m_Latest = now + LONGEST;
        else if (IsOver) m_Latest = 0;
        LastTo(now + seconds, frame + 1);
    }

    /// <summary>Begins a long pause again, because a press has been ignored.</summary>
    public void Extend() => LastTo(Math.Min(Stage.Current.Time.Real + LONG, m_Latest), m_LastFrame);

    private void LastTo(double until, long frame)
    {
        (m_Until, m_LastFrame) = (Math.Max(m_Until, until), Math.Max(m_LastFrame, frame));
        if (Stage.Current.AnyHaste is var any && any != this) any.LastTo(until, frame);
    }
}
