using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Shop;

/// <summary>An item on a shelf, with its price tag under it. The node's origin is on the front edge of the shelf.</summary>
internal abstract class ShelfItem : Node
{
    protected abstract Node Tag { get; }

    /// <summary>Lets the item pop up on the shelf, while its tag swings on its strings.</summary>
    /// <param name="scale">The scale at which the item stays.</param>
    public void Enter(float delay, float scale)
    {
        Scale = Vector2.Zero;
        this.TweenScale(scale, 0.25f, Ease.OutBack).Delay(delay);
        Tag.Rotation = 6;
        Tag.TweenRotation(0, 0.45f, Ease.OutBack).Delay(delay);
    }

    /// <summary>Lets the item shrink into the shelf, and destroys it.</summary>
    public void Leave() => this.TweenScale(0, 0.15f, Ease.InQuad).OnComplete(Destroy);
}
