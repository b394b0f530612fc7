using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>
/// Holds the content of one of the shop's popups in the middle of the window. In tall windows, the content is larger if there is room, as
/// in other popups.
/// </summary>
internal sealed class Stand : Node
{
    private const float BESIDE = 10;

    private readonly float m_Width;

    /// <param name="width">The width that the content needs.</param>
    public Stand(float width) => (m_Width, Stretch) = (width, 0);

    /// <summary>Whether the player's stamp card hangs in the corner, as it does in most popups in which something is sold.</summary>
    public bool HasStampCard
    {
        init
        {
            if (value) Add(new StampCardCorner(isByStand: true));
        }
    }

    /// <summary>Returns the scale, in this window, of content that needs this width.</summary>
    public static float ScaleOf(float width) => WindowShape.IsTall ? Math.Min(WindowShape.Grown, (Stage.Current.Screen.Canvas.X - 2 * BESIDE) / width) : 1;

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var scale = ScaleOf(m_Width);
        foreach (var child in Children) child.Scale = new Vector2(child is StampCardCorner ? 1 : scale);
    }
}
