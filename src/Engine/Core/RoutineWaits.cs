using System.Collections;
using System.Numerics;

namespace Quillfern.Engine;

/// <summary>Waits until the condition is met, but at most for some seconds of game time.</summary>
public sealed class WaitForSecondsOrUntil(float seconds, Func<bool> condition) : Wait
{
    private readonly Seconds m_Time = new(seconds);
    public override bool IsOver() => condition() || m_Time.IsOver();
}

/// <summary>Waits until the player holds no mouse button, so that nothing changes under a press.</summary>
public sealed class WaitForPointerRelease : Wait
{
    public override bool IsOver() => !Stage.Current.Pointer.IsHeld;
}

/// <summary>Waits until the pointer is released anywhere after a press that began during the wait.</summary>
public sealed class WaitForPointerClick : Wait
{
    private readonly int m_Before = Stage.Current.Pointer.Presses;
    public override bool IsOver() => !Stage.Current.Pointer.IsHeld && Stage.Current.Pointer.Presses > m_Before;
}

public sealed class WaitForSecondsOrPointerClick(float seconds) : Wait
{
    private readonly Seconds m_Time = new(seconds);
    private readonly WaitForPointerClick m_Click = new();
    public override bool IsOver() => m_Time.IsOver() || m_Click.IsOver();
}

/// <summary>
/// Waits until the pointer has been away from a node for a while, since it may only be on its way from one button there to the next. Ends at once
/// if the pointer isn't on the node now, and wasn't there either at the input that has started the running code.
/// </summary>
public sealed class WaitForPointerToLeave(Node node) : Wait
{
    private const double SECONDS_AWAY = 0.7;

    /// <summary>When the pointer was last on the node, in the stage's real time.</summary>
    private double m_SeenAt = IsOn(node, Stage.Current.Pointer.AskedFrom) ? Stage.Current.Time.Real : double.NegativeInfinity;

    public override bool IsOver()
    {
        if (IsOn(node, Stage.Current.Pointer.Place)) m_SeenAt = Stage.Current.Time.Real;
        return Stage.Current.Time.Real - m_SeenAt >= SECONDS_AWAY;
    }

    private static bool IsOn(Node node, Vector2 place) => node.Box.Contains(node.ToLocal(place));
}

/// <summary>Runs a single action later, unless its owner is disabled first.</summary>
public static class DelayedActions
{
    public static Routine DelayedAction(this Live owner, Action action, float seconds) => owner.DelayedAction(action, new Seconds(seconds));

    public static Routine DelayedAction(this Live owner, Action action, Wait wait)
    {
        return owner.Run(Steps());

        IEnumerator Steps()
        {
            yield return wait;
            action();
        }
    }

    public static Routine ActionOnEndOfFrames(this Live owner, Action action, int frames = 1)
    {
        return owner.Run(Steps());

        IEnumerator Steps()
        {
            for (var i = 0; i < frames; i++) yield return new EndOfFrame();
            action();
        }
    }
}
