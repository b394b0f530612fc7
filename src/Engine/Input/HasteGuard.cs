using System.Numerics;

namespace Quillfern.Engine.Input;

/// <summary>
/// A layer that ignores presses for a moment after something below it has changed. A <see cref="Node.Haste"/> only affects its own node and
/// what that node contains; the guard protects everything that it covers on the screen. Tab, the wheel and drags pass through it.
/// </summary>
public sealed class HasteGuard : Node
{
    /// <summary>Canvas units that the pointer may move and still count as resting, since not every hand is steady.</summary>
    private const float REST = 40;

    private readonly Haste m_Pause = new(), m_Elsewhere = new() { IsFixed = true };

    /// <summary>Where the pointer was when the pause began.</summary>
    private Vector2 m_Rest;

    public HasteGuard()
    {
        Name = "HasteGuard";
        Stretch = 0;
    }

    /// <param name="seconds">The length of the pause for presses where the pointer is now, and for <see cref="TryIgnoreKey"/>.</param>
    /// <param name="elsewhere">
    /// The seconds in which presses at other places are ignored, too. Players who have moved the pointer don't press out of habit.
    /// </param>
    public void Begin(double seconds, double elsewhere = Haste.SHORT)
    {
        // A short pause that begins during a long one neither ends it nor moves its place.
        if (seconds > Haste.SHORT || m_Pause.IsOver) m_Rest = Stage.Current.Pointer.Place;
        m_Pause.Begin(seconds);
        m_Elsewhere.Begin(elsewhere);
    }

    /// <summary>Ignores a key with which the player goes on, if the pause isn't over. Returns whether it was ignored.</summary>
    public bool TryIgnoreKey()
    {
        if (m_Pause.IsOver) return false;
        m_Pause.Extend();
        return true;
    }

    /// <summary>Returns the pause in which a press at a point of the canvas is ignored now. Null if there is none.</summary>
    internal Haste? PauseAt(Vector2 canvas)
    {
        var pause = Vector2.Distance(canvas, m_Rest) < REST ? m_Pause : m_Elsewhere;
        return pause.IsOver ? null : pause;
    }
}
