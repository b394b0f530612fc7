using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>Lies over a place where something is sold: the player's stamp card hangs in its corner.</summary>
internal sealed class StampCardCorner : Node
{
    private const float HIDDEN = 420, Y_OF_CARD = 22;

    private readonly StampCardHUDButton m_Card = new() { Anchor = Anchors.BottomRight, Position = new Vector2(HIDDEN, Y_OF_CARD) };

    /// <param name="beside">Room that something else takes in the corner.</param>
    public StampCardCorner(float beside = 24)
    {
        Stretch = 0;
        Add(m_Card);
        m_Card.TweenX(-beside, 0.33f, Ease.OutExpo);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Card.Scale = new Vector2(WindowShape.Grown);
}
