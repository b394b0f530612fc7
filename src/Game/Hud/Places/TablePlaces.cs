using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>The places of all features beside a table: the village at its left edge, talk in the lower corner.</summary>
public sealed class TablePlaces : Node
{
    /// <summary>Right of the menu, one after the other.</summary>
    private const float ROW_X = 338, ROW_Y = -138, ROW_STEP = 140;

    /// <summary>In tall windows the answers take the whole lower edge.</summary>
    private const float OVER_ANSWERS = 128;

    private readonly List<BaseHUDButton> m_Village = [], m_Talk = [];
    private readonly Node m_Edge = new() { Anchor = Anchors.Left }, m_Corner = new() { Anchor = Anchors.BottomLeft };

    public TablePlaces(IEnumerable<BaseHUDButton> places)
    {
        Stretch = 0;
        Add(m_Edge);
        Add(m_Corner);
        foreach (var place in places.OrderBy(static place => place.Place))
        {
            if (!HudSpot.AtTable.TryGetValue(place.Place, out var spot)) continue;
            var isTalk = spot.Anchor == Anchors.BottomLeft;
            (isTalk ? m_Talk : m_Village).Add(place);
            (isTalk ? m_Corner : m_Edge).Add(place);
        }
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        m_Edge.Anchor = isTall ? Anchors.TopLeft : Anchors.Left;
        m_Corner.Scale = new Vector2(WindowShape.Grown);
        m_Corner.Y = isTall ? OVER_ANSWERS : 0;
        foreach (var place in m_Talk) place.Position = HudSpot.AtTable[place.Place].Near;
        var x = ROW_X;
        foreach (var place in m_Village)
        {
            place.Position = isTall ? new Vector2(x, ROW_Y) : HudSpot.AtTable[place.Place].Near;
            if (place.Active) x += ROW_STEP;
        }
    }
}
