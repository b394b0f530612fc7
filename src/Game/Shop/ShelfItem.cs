using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Shop;

/// <summary>A thing on the shelf with its tag under it. The node stands where the shelf's board begins.</summary>
internal abstract class ShelfItem : Node
{
    protected abstract Node Tag { get; }

    /// <summary>Pops up on the shelf; its tag swings out about its strings.</summary>
    public void Enter(float delay)
    {
        Scale = Vector2.Zero;
        this.TweenScale(1, 0.25f, Ease.OutBack).Delay(delay);
        Tag.Rotation = 6;
        Tag.TweenRotation(0, 0.45f, Ease.OutBack).Delay(delay);
    }

    /// <summary>Sinks into the shelf.</summary>
    public void Leave() => this.TweenScale(0, 0.15f, Ease.InQuad).OnComplete(Destroy);
}
