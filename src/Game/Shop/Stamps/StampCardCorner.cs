using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>Lies over a place where something is sold: the player's stamp card hangs in its corner.</summary>
internal sealed class StampCardCorner : Node
{
    private const float HIDDEN = 420;

    private static readonly Vector2 m_Place = new(-24, 22);

    private readonly StampCardHUDButton m_Card = new() { Anchor = Anchors.BottomRight, Position = m_Place with { X = HIDDEN } };

    public StampCardCorner()
    {
        Stretch = 0;
        Add(m_Card);
        m_Card.TweenX(m_Place.X, 0.33f, Ease.OutExpo);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Card.Scale = new Vector2(WindowShape.Grown);
}
