using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// The buttons of all features beside a table: those of the village at the left edge or, in tall windows, at the upper edge, and those for
/// friends, club and chat in the lower left corner. The merchant's cart is in that corner, too, since the edge has no room for it.
/// </summary>
public sealed class TablePlaces : Node, IUpdate
{
    /// <summary>The positions of the village's buttons in tall windows, where they stand in a row to the right of the menu.</summary>
    private const float ROW_X = 338, ROW_Y = -138, ROW_STEP = 140;

    /// <summary>The height of the row of buttons, including the plates below them.</summary>
    private const float ROW_HEIGHT = 170;

    /// <summary>
    /// The smallest distance between buttons at the left edge. Some buttons exist only on certain days and share a position with another
    /// one. If that position is taken, they move down.
    /// </summary>
    private const float COLUMN_STEP = 160;

    /// <summary>The number of buttons that fit into the row without hiding the dealer.</summary>
    private const int MOST_IN_ROW = 3;

    /// <summary>
    /// How much higher the buttons in the corner are in tall windows, where the player's buttons take the whole lower edge.
    /// </summary>
    private const float OVER_ANSWERS = 128;

    private const float TALK_HEIGHT = 114;

    /// <summary>
    /// The cart's position in tall windows, above the buttons for chat. To the right of them, it would cover the player's experience.
    /// </summary>
    private static readonly Vector2 m_CartOverTalk = new(76, 158);

    private const float CART_WIDTH = 130;

    private const float FADED = 0.5f, FADE_SECONDS = 0.2f;

    private readonly List<BaseHUDButton> m_AtEdge = [], m_InCorner = [];
    private readonly Node m_Edge = new() { Anchor = Anchors.Left }, m_Corner = new() { Anchor = Anchors.BottomLeft }, m_Cart = new();

    private readonly Func<bool> m_IsUsersTurn;
    private bool m_Rests, m_IsCovered = PopupManager.Instance.TopInSight is { ShowsPurse: true };

    /// <param name="isUsersTurn">
    /// Returns whether it is the player's turn. The village's buttons then fade, so that they don't distract the player.
    /// </param>
    public TablePlaces(IEnumerable<BaseHUDButton> places, Func<bool> isUsersTurn)
    {
        (Stretch, m_IsUsersTurn) = (0, isUsersTurn);
        Add(m_Edge);
        Add(m_Corner);
        foreach (var place in places.Where(static place => HudSpot.AtTable.ContainsKey(place.Place))
            .OrderByDescending(static place => HudSpot.AtTable[place.Place].Near.Y))
        {
            var spot = HudSpot.AtTable[place.Place];
            var isInCorner = spot.Anchor == Anchors.BottomLeft;
            (isInCorner ? m_InCorner : m_AtEdge).Add(place);
            (place.Place == HudPlace.Cart ? m_Cart : isInCorner ? m_Corner : m_Edge).Add(place);
        }
        m_Corner.Add(m_Cart);
    }

    /// <summary>How much higher the buttons for friends and chat reach than in a wide window.</summary>
    public static float TalkIsHigherBy => WindowShape.IsTall ? OVER_ANSWERS + TALK_HEIGHT * (WindowShape.Grown - 1) : 0;

    /// <summary>
    /// Returns whether the table on screen needs the player's full attention. All buttons beside the table are then hidden.
    /// </summary>
    public Func<bool> IsAway { get; init; } = static () => false;

    public void Update()
    {
        m_Edge.Active = m_Corner.Active = !IsAway();
        if (m_Rests != m_IsUsersTurn())
        {
            m_Rests = !m_Rests;
            foreach (var place in Find<VillageButton>()) place.Fade(m_Rests ? FADED : 1, FADE_SECONDS);
        }
        // In tall windows the purse appears in place of the buttons at the upper edge, and the controls for a raise cover the corner. The
        // covered buttons are hidden.
        Cover(m_Edge, WindowShape.IsTall && m_IsCovered);
        Cover(m_Corner, WindowShape.IsTall && m_Rests);
        Cover(m_Cart, WindowShape.IsTall && Attention.Latest is { IsActiveInTree: true } note && IsOverCart(note));
    }

    /// <summary>Whether a letter, a note or a chat panel lies over the cart's position in tall windows.</summary>
    private bool IsOverCart(Node note) => note.Box.Grown(CART_WIDTH / 2).Contains(note.ToLocal(Vector2.Transform(m_CartOverTalk, m_Corner.World)));

    protected override void OnEnable() => Hear(HUDEvents.OnPurseCovers, isCovered => m_IsCovered = isCovered);

    /// <summary>Hides buttons while they are covered.</summary>
    private static void Cover(Node buttons, bool isCovered)
    {
        if (buttons.Interactable != isCovered) return;
        buttons.Interactable = !isCovered;
        buttons.TweenAlpha(isCovered ? 0 : 1, FADE_SECONDS, Ease.Linear).Replacing();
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
        foreach (var place in m_InCorner)
            place.Position = isTall && place.Place == HudPlace.Cart ? m_CartOverTalk : HudSpot.AtTable[place.Place].Near;
        var (row, free) = (0, float.PositiveInfinity);
        // The row has no room for all buttons. While there is a hunt, its dog is in the place of the tent.
        IEnumerable<BaseHUDButton> village =
            isTall ? m_AtEdge.OrderBy(static place => place.Place is not (HudPlace.Bank or HudPlace.Notices or HudPlace.Dog)) : m_AtEdge;
        foreach (var place in village)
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
