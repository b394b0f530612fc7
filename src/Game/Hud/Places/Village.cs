using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>The places of all features around the lobby's cards. In tall windows they stand in a row under them.</summary>
public sealed class Village : Node
{
    private const float WIDE_FROM = 1920, WIDE_OVER = 640;
    private const float ROW_STEP = 234, ROW_Y = 226;

    private readonly List<(BaseHUDButton Button, HudSpot Spot)> m_Places = [];
    private readonly Node m_Left = new() { Anchor = Anchors.Left };
    private readonly Node m_Right = new() { Anchor = Anchors.Right };
    private readonly Node m_Row = new() { Anchor = Anchors.Bottom };

    public Village(IEnumerable<BaseHUDButton> places)
    {
        Stretch = 0;
        Add(m_Left);
        Add(m_Right);
        Add(m_Row);
        foreach (var button in places)
        {
            if (HudSpot.Of(button.Place) is not { } spot) continue;
            m_Places.Add((button, spot));
            HomeOf(spot).Add(button);
        }
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        var wide = Math.Clamp((Extent.X - WIDE_FROM) / WIDE_OVER, 0, 1);
        for (var i = 0; i < m_Places.Count; i++)
        {
            var (button, spot) = m_Places[i];
            var home = isTall ? m_Row : HomeOf(spot);
            if (button.Parent != home) button.MoveTo(home);
            button.Position = isTall ? new Vector2((i - (m_Places.Count - 1) / 2f) * ROW_STEP, ROW_Y) : Vector2.Lerp(spot.Near, spot.Far, wide);
        }
    }

    private Node HomeOf(HudSpot spot) => spot.Near.X > 0 ? m_Left : m_Right;
}
