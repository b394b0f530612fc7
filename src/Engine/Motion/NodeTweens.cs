using System.Numerics;

namespace Quillfern.Engine.Motion;

/// <summary>Moves nodes: <c>node.TweenX(100, 0.2f, Ease.OutBack).Delay(0.1f)</c>.</summary>
public static class NodeTweens
{
    private const float SHAKES_PER_SECOND = 10;

    public static Tween TweenPosition(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Position, static (n, value) => n.Position = value, to, seconds, ease);

    public static Tween TweenX(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.X, static (n, value) => n.X = value, to, seconds, ease);

    public static Tween TweenY(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Y, static (n, value) => n.Y = value, to, seconds, ease);

    /// <summary>To a point of the canvas.</summary>
    public static Tween TweenWorldPosition(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.WorldPosition, static (n, value) => n.MoveInWorld(value), to, seconds, ease);

    public static Tween TweenAlong(this Node node, SmoothPath path, float seconds, Ease ease = default) =>
        Tween.Between(0f, 1f, seconds, part => node.Position = path.At(part), ease).Of(node);

    public static Tween TweenSize(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Size, static (n, value) => n.Size = value, to, seconds, ease);

    public static Tween TweenScale(this Node node, Vector2 to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Scale, static (n, value) => n.Scale = value, to, seconds, ease);

    public static Tween TweenScale(this Node node, float to, float seconds, Ease ease = default) =>
        node.TweenScale(new Vector2(to), seconds, ease);

    /// <summary>In degrees; full turns are turned.</summary>
    public static Tween TweenRotation(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Rotation, static (n, value) => n.Rotation = value, to, seconds, ease);

    public static Tween TweenAlpha(this Node node, float to, float seconds, Ease ease = default) =>
        Tween.To(node, static n => n.Alpha, static (n, value) => n.Alpha = Math.Clamp(value, 0, 1), to, seconds, ease);

    /// <summary>Trembles around its place, ever less.</summary>
    public static Tween TweenTremble(this Node node, float strength, float seconds)
    {
        var legs = Math.Max((int)(SHAKES_PER_SECOND * seconds), 1);
        var points = new Vector2[legs + 1];
        var angle = Random.Shared.NextSingle() * MathF.Tau;
        for (var i = 1; i < legs; i++)
        {
            // Roughly to the other side each time.
            angle += MathF.PI * (0.5f + Random.Shared.NextSingle());
            points[i] = strength * (1 - (float)i / legs) * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        }
        var path = new SmoothPath(points);
        var place = Vector2.Zero;
        return Tween.Between(0f, 1f, seconds, part => node.Position = place + path.At(part), Ease.Linear)
            .Of(node).OnStart(() => place = node.Position);
    }
}
