using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// The features' buttons beside and below the lobby's cards. In windows that are high enough, those beside the cards stand in a row below
/// them. <see cref="LobbyHud"/> has the buttons in the upper corners.
/// </summary>
public sealed class Village : Node, IUpdate
{
    private const float ROW_STEP = 234, ROW_Y = 226;
    private const float TALL_FOOT = 1.14f;
    private const float FADE_SECONDS = 0.33f;

    /// <summary>The heights at which the tail of a speech balloon points to a button, counted from the button's position.</summary>
    private const float OVER_FOOT = 52, OVER_ROW = 150, UNDER_ROW = -34;

    /// <summary>
    /// In windows that are higher than this, speech balloons have room between the cards and the row of buttons below them.
    /// </summary>
    private const float BALLOONS_FIT = 1800;

    /// <summary>The buttons that can be lit. If several of them are worth a visit, the first one in this list is lit.</summary>
    private static readonly HudPlace[] m_Callers = [HudPlace.Wheel, HudPlace.Door, HudPlace.Bank, HudPlace.Tent, HudPlace.Board, HudPlace.Blackjack];

    private readonly List<BaseHUDButton> m_InRow = [], m_AtFoot = [];
    private readonly Hill m_Left = new(Anchors.Left, new Vector2(116, 94)), m_Right = new(Anchors.Right, new Vector2(-96, 92));
    private readonly Node m_Row = new() { Anchor = Anchors.Bottom }, m_Foot = new() { Anchor = Anchors.Bottom };
    private readonly TipBalloon m_Words = new() { Layer = UiLayers.Hud };
    private BaseHUDButton? m_Lit;

    /// <param name="greet">Says a few words about a button that has just appeared. Ends when they have disappeared.</param>
    public Village(IEnumerable<BaseHUDButton> places, Func<PassingWords, IEnumerator> greet)
    {
        Stretch = 0;
        Add(m_Left, m_Right, m_Row, m_Foot);
        foreach (var place in places.OrderBy(static place => place.Place))
        {
            if (place.Place == HudPlace.LetterBox || HudSpot.InLobby.GetValueOrDefault(place.Place).Anchor is { Y: 0.5f }) m_InRow.Add(place);
            else if (HudSpot.InLobby.GetValueOrDefault(place.Place).Anchor == Anchors.Bottom) m_AtFoot.Add(place);
        }
        foreach (var place in m_InRow) HomeOf(place).Add(place);
        m_Foot.Add([.. m_AtFoot]);
        AddComponent(new NewPlaces([.. m_InRow, .. m_AtFoot], greet));
        Add(m_Words);
        if (UnderPembrik.Children.Count == 0) UnderPembrik.Add(new Image("board/die_paper", 348) { Y = 157 });
    }

    /// <summary>The node below Pembrik. In wide windows his letter box stands there.</summary>
    public Node UnderPembrik { get; } = new();

    /// <summary>Whether there is a row of buttons below the cards.</summary>
    public bool HasRow => WindowShape.HasTwoRows && m_InRow.Exists(static place => place.Active);

    /// <summary>
    /// Returns the balloon for Mr Halvestra's words about a button, for windows in which he himself has no room. The balloon points to the
    /// button. Null while the button isn't visible.
    /// </summary>
    public TipBalloon? BalloonAt(HudPlace about)
    {
        if (m_InRow.Concat(m_AtFoot)
            .FirstOrDefault(place => place is { Active: true, IsStillToCome: false } && place.Place == about) is not { } place) return null;
        // If the window is so high that there is room between the cards and the row of buttons, all balloons are there, where they cover no
        // button. Otherwise, the balloon of a button in the row is below it, and that of a button at the lower edge of the lobby above it. No
        // tail points from there to the lower edge, since the row is in between.
        var (fits, isAtFoot) = (Extent.Y > BALLOONS_FIT, m_AtFoot.Contains(place));
        m_Words.Position = ToLocal(place.ToWorld(new Vector2(0, isAtFoot ? OVER_FOOT : UNDER_ROW)));
        if (fits) m_Words.Y = ToLocal(m_Row.ToWorld(new Vector2(0, ROW_Y + OVER_ROW))).Y;
        // Below the row, there is room for three lines.
        m_Words.MaxWidth = fits || isAtFoot ? TipBalloon.WIDEST : 560;
        m_Words.Turn(leansLeft: m_Words.X > 0, hangs: !fits && !isAtFoot, points: !fits || !isAtFoot);
        return m_Words;
    }

    protected override bool Arranges => true;

    /// <summary>
    /// Hides the buttons below the cards while a new player is welcomed, since the gift and Mr Halvestra's words appear there.
    /// </summary>
    protected override void OnEnable()
    {
        Hear(HubEvents.OnCardsHeldBack, () => m_Row.Alpha = m_Foot.Alpha = 0);
        Hear(HubEvents.OnIntroDone, () =>
        {
            foreach (var group in (Node[])[m_Row, m_Foot]) group.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        });
    }

    protected override void Arrange()
    {
        var isRow = WindowShape.HasTwoRows;
        m_Left.ShowGround(!isRow, IsFree(HudPlace.Bank) && IsFree(HudPlace.Tent));
        m_Right.ShowGround(!isRow, IsFree(HudPlace.Door));
        (m_Foot.Scale, m_Foot.Y) = isRow ? (new Vector2(TALL_FOOT), -22) : (Vector2.One, 0);
        foreach (var place in m_AtFoot) (place.Position, place.HasRoomAbove) = (HudSpot.InLobby[place.Place].Near, !isRow);
        var x = -(m_InRow.Count(static place => place.Active) - 1) / 2f * ROW_STEP;
        foreach (var place in m_InRow)
        {
            var home = isRow ? m_Row : HomeOf(place);
            if (place.Parent != home) place.MoveTo(home);
            place.WordScale = isRow ? WindowShape.Grown : 1;
            if (place is LetterBoxButton box) box.IsUnderPembrik = !isRow;
            if (!isRow) place.Position = HudSpot.InLobby.GetValueOrDefault(place.Place).In(Extent.X);
            else if (place.Active)
            {
                place.Position = new Vector2(x, ROW_Y);
                x += ROW_STEP;
            }
            place.HasRoomAbove = !isRow || Extent.Y > BALLOONS_FIT;
        }
    }

    /// <summary>Lights the first button that is worth a visit, or none while a popup is open.</summary>
    public void Update()
    {
        var lit = PopupManager.HasInstance && PopupManager.Instance.IsAPopupOpen ? null : FirstCaller();
        if (lit == m_Lit) return;
        if (m_Lit is { } before) before.IsLit = false;
        if (lit is not null) lit.IsLit = true;
        m_Lit = lit;
    }

    private BaseHUDButton? FirstCaller()
    {
        foreach (var caller in m_Callers)
        {
            foreach (var place in m_InRow)
                if (place.Place == caller && place is { Calls: true, Active: true }) return place;
            foreach (var place in m_AtFoot)
                if (place.Place == caller && place is { Calls: true, Active: true }) return place;
        }
        return null;
    }

    private bool IsFree(HudPlace spot) => !m_InRow.Exists(place => place.Place == spot && place.Active);

    private Node HomeOf(BaseHUDButton place) =>
        place.Place == HudPlace.LetterBox ? UnderPembrik : HudSpot.InLobby[place.Place].Anchor == Anchors.Left ? m_Left : m_Right;

    /// <summary>One side of the village, with a hill on which the buttons at the back stand.</summary>
    private sealed class Hill : Node
    {
        private readonly Image m_Knoll, m_Lamp;

        public Hill(Vector2 side, Vector2 lamp)
        {
            Anchor = side;
            Add(m_Knoll = new Image(LoadingScreen.Today.IsSnowy ? "village/knoll_winter" : "village/knoll", 640) { Pivot = Anchors.TopLeft, Y = 124, Scale = new Vector2(side.X > 0 ? -1 : 1, 1) });
            Add(m_Lamp = new Image("calendar/lamp", 150) { Pivot = Anchors.Bottom, Position = lamp });
        }

        /// <summary>Shows or hides the hill. If there is no button on it, a lamp stands there instead.</summary>
        public void ShowGround(bool shown, bool isEmpty) => (m_Knoll.Active, m_Lamp.Active) = (shown, shown && isEmpty);
    }
}
