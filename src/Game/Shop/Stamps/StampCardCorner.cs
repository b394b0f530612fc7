using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>Lies over a popup in which something is sold, and shows the player's stamp card in the corner.</summary>
internal sealed class StampCardCorner : Node
{
    private const float HIDDEN = 420, Y_OF_CARD = 22, LOW = 8;

    private readonly StampCardHUDButton m_Card;
    private readonly bool m_IsByStand;

    /// <param name="beside">The distance of the card from the right edge.</param>
    /// <param name="isByStand">
    /// Whether the card is next to a <see cref="Stand"/>. In tall windows, the stand's prices and notes grow towards the corner, so the
    /// card doesn't grow there.
    /// </param>
    public StampCardCorner(float beside = 24, bool isByStand = false)
    {
        (Stretch, m_IsByStand) = (0, isByStand);
        Add(m_Card = new StampCardHUDButton(isTitleAbove: isByStand)
        { Anchor = Anchors.BottomRight, Position = new Vector2(HIDDEN, isByStand ? LOW : Y_OF_CARD) });
        m_Card.TweenX(-beside, 0.33f, Ease.OutExpo);
    }

    /// <summary>Lets the card slide out of the window.</summary>
    public void Leave() => m_Card.TweenX(HIDDEN, 0.33f, Ease.InExpo).Replacing().OnComplete(() => Active = false);

    protected override bool Arranges => true;
    protected override void Arrange() => m_Card.Scale = new Vector2(m_IsByStand ? 1 : WindowShape.Grown);
}
