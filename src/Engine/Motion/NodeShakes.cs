using System.Numerics;

namespace Quillfern.Engine.Motion;

/// <summary>The movements that buttons, counters and rewards share.</summary>
public static class NodeShakes
{
    private const float POP_IN_RISE = 20;

    /// <summary>Shakes the node briefly around its anchor, to show that something isn't possible.</summary>
    public static void TweenShake(this Node node, float delay = 0) => node.TweenShake(delay, 5, 0, 0.2f);

    /// <summary>Moves the node once to each side and back to <paramref name="startPositionX"/>.</summary>
    public static void TweenShake(this Node node, float delay, float shakeValue, float startPositionX, float totalTime)
    {
        node.TweenX(startPositionX + shakeValue, totalTime / 4).Delay(delay);
        node.TweenX(startPositionX - shakeValue, totalTime / 4).Delay(delay + totalTime / 4);
        node.TweenX(startPositionX, totalTime / 2, Ease.OutElastic).Delay(delay + totalTime / 2);
    }

    /// <summary>Shakes the node several times within <paramref name="totalTime"/> seconds.</summary>
    public static Tween TweenShake(this Node node, float shakeValue, float startPositionX, float totalTime, int amount)
    {
        var shakes = new Sequence();
        var time = totalTime / 3 / Math.Max(amount, 1);
        for (var i = 0; i < amount; i++)
        {
            shakes.Append(node.TweenX(startPositionX + shakeValue, time))
                .Append(node.TweenX(startPositionX - shakeValue, time))
                .Append(node.TweenX(startPositionX, time, Ease.OutElastic));
        }
        return shakes.Of(node);
    }

    /// <summary>Lets the node rise to its place while it fades in. Tweens of the node that are still running are completed first.</summary>
    public static void AnimateTransform(this Node node, float delay = 0)
    {
        Tween.Complete(node);
        var rest = node.Y;
        node.Y = rest - POP_IN_RISE;
        node.Alpha = 0;
        node.TweenY(rest, 0.2f).Delay(delay);
        node.TweenAlpha(1, 0.25f).Delay(delay);
    }

    /// <summary>Lets a won item grow, fly to another <see cref="Node.Position"/> and vanish there.</summary>
    public static Task<bool> AnimateItemRewardAsync(this Node node, Vector2 to, float delay = 0, CancellationToken token = default) =>
        new Sequence()
            .Append(node.TweenPosition(to, 1, Ease.InBack))
            .Insert(0, node.TweenScale(1.2f, 0.2f))
            .Insert(0.2f, node.TweenScale(1, 0.8f, Ease.InSine))
            .Insert(1, node.TweenScale(0, 0.1f, Ease.InCirc))
            .Of(node).Delay(delay).Ended(token);
}
