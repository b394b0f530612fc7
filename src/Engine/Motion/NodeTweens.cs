/*
 * Each method passes Tween.To a getter and a setter for one property, with the node as target, so
 * Tween.Kill(node) and Tween.Complete(node) reach these tweens too. The getter runs only once the
 * delay is over, so a delayed tween starts from wherever the node is by then. The lambdas are
 * static and receive the node as an argument, so they capture nothing.
 */
using System.Numerics;

namespace Quillfern.Engine.Motion;

/// <summary>Moves nodes: <c>node.TweenX(100, 0.2f, Ease.OutBack).Delay(0.1f)</c>.</summary>
public static class NodeTweens
{
    public static Tween TweenPosition(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Position, static (n, value) => n.Position = value, to, seconds, ease);

    public static Tween TweenX(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.X, static (n, value) => n.X = value, to, seconds, ease);

    public static Tween TweenY(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Y, static (n, value) => n.Y = value, to, seconds, ease);

    public static Tween TweenScale(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Scale, static (n, value) => n.Scale = value, to, seconds, ease);

    public static Tween TweenScale(this Node node, float to, float seconds, Ease ease = default) =>
        node.TweenScale(new Vector2(to), seconds, ease);

    /// <summary>Turns the node to an angle in degrees. Full turns count: from 0 to 720, it turns twice.</summary>
    public static Tween TweenRotation(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Rotation, static (n, value) => n.Rotation = value, to, seconds, ease);

    /// <summary>
    /// Back and elastic curves overshoot: from 0 to 1, OutBack peaks at about 1.1, which is cut to
    /// 1 here.
    /// </summary>
    public static Tween TweenAlpha(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Alpha, static (n, value) => n.Alpha = Math.Clamp(value, 0, 1), to, seconds, ease);
}
