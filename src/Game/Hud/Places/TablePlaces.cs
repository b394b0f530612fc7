using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>The places of all features beside a table: the village at its left edge, talk in the lower corner.</summary>
public sealed class TablePlaces : Node, IUpdate
{
    /// <summary>Right of the menu, one after the other.</summary>
    private const float ROW_X = 338, ROW_Y = -138, ROW_STEP = 140;

    /// <summary>What the row takes of the window's height, with the plates.</summary>
    private const float ROW_HEIGHT = 170;

    /// <summary>At the edge, where a guest of some days finds his place taken.</summary>
    private const float COLUMN_STEP = 160;

    /// <summary>More would hide the dealer.</summary>
    private const int MOST_IN_ROW = 3;

    /// <summary>In tall windows the answers take the whole lower edge.</summary>
    private const float OVER_ANSWERS = 128;

    private const float TALK_HEIGHT = 114;

    private const float FADED = 0.5f, FADE_SECONDS = 0.2f;

    private readonly List<BaseHUDButton> m_Village = [], m_Talk = [];
    private readonly Node m_Edge = new() { Anchor = Anchors.Left }, m_Corner = new() { Anchor = Anchors.BottomLeft };

    private readonly Func<bool> m_IsUsersTurn;
    private bool m_Rests, m_IsCovered;

    /// <param name="isUsersTurn">While the player is to act nothing else asks for him.</param>
    public TablePlaces(IEnumerable<BaseHUDButton> places, Func<bool> isUsersTurn)
    {
        (Stretch, m_IsUsersTurn) = (0, isUsersTurn);
        Add(m_Edge);
        Add(m_Corner);
        foreach (var place in places.Where(static place => HudSpot.AtTable.ContainsKey(place.Place))
            .OrderByDescending(static place => HudSpot.AtTable[place.Place].Near.Y))
        {
            var spot = HudSpot.AtTable[place.Place];
            var isTalk = spot.Anchor == Anchors.BottomLeft;
            (isTalk ? m_Talk : m_Village).Add(place);
            (isTalk ? m_Corner : m_Edge).Add(place);
        }
    }

    /// <summary>How much higher the talk reaches than in a wide window.</summary>
    internal static float TalkIsHigherBy => WindowShape.IsTall ? OVER_ANSWERS + TALK_HEIGHT * (WindowShape.Grown - 1) : 0;

    /// <summary>The player is to act, or the table has all his attention.</summary>
    public bool IsResting => m_Rests || IsAway();

    /// <summary>True while the table on the screen wants all the player's attention.</summary>
    public Func<bool> IsAway { get; init; } = static () => false;

    public void Update()
    {
        m_Edge.Active = m_Corner.Active = !IsAway();
        if (m_Rests != m_IsUsersTurn())
        {
            m_Rests = !m_Rests;
            foreach (var place in m_Village) place.Fade(m_Rests ? FADED : 1, FADE_SECONDS);
        }
        // In tall windows his raise needs the room.
        if (m_IsCovered == (m_Rests && WindowShape.IsTall)) return;
        m_IsCovered = !m_IsCovered;
        m_Corner.Interactable = !m_IsCovered;
        m_Corner.TweenAlpha(m_IsCovered ? 0 : 1, FADE_SECONDS, Ease.Linear).Replacing();
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        m_Edge.Anchor = isTall ? Anchors.TopLeft : Anchors.Left;
        var scale = isTall ? Math.Min(1, new TableLayout(0, Extent).RoomAbove / ROW_HEIGHT) : 1;
        (m_Edge.Scale, m_Edge.X) = (new Vector2(scale), isTall ? ROW_X * (1 - scale) : 0);
        m_Corner.Scale = new Vector2(WindowShape.Grown);
        m_Corner.Y = isTall ? OVER_ANSWERS : 0;
        foreach (var place in m_Talk) place.Position = HudSpot.AtTable[place.Place].Near;
        var (row, free) = (0, float.PositiveInfinity);
        foreach (var place in m_Village)
        {
            var spot = HudSpot.AtTable[place.Place].Near;
            place.Position = isTall ? new Vector2(ROW_X + row * ROW_STEP, ROW_Y) : spot with { Y = Math.Min(spot.Y, free) };
            place.Interactable = !isTall || row < MOST_IN_ROW;
            place.HasRoomAbove = !isTall;
            place.Alpha = place.Interactable ? 1 : 0;
            if (!place.Active) continue;
            row++;
            free = place.Position.Y - COLUMN_STEP;
        }
    }
}
