using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

/// <summary>The list of boards, and the one that is chosen beside it. A lit plate glides to it.</summary>
internal sealed class LeaderboardPages : Node
{
    private const float GLIDE_SECONDS = 0.33f, TURN_SECONDS = 0.15f, STEP = 20;

    private readonly Column m_List = new() { Spacing = 6, Size = new Vector2(296, 0), FillsAcross = true, Anchor = Anchors.Top, Y = -18 };
    private readonly Frame m_Plate = new("ui/frame_lit") { Size = new Vector2(296, 84) };
    private readonly Toggle m_FriendsOnly;
    private BoardButton? m_Chosen;
    private Node? m_Shown;
    private Action? m_Turn;
    private bool m_IsGliding;

    public LeaderboardPages(IReadOnlyList<Leaderboard> boards)
    {
        Stretch = 0;
        Add(m_FriendsOnly = new Toggle(changed: _ => ShowOthers(), width: 116)
        {
            Name = "FriendsOnly",
            Position = new Vector2(-280, -374),
            Content = { new Label(Text.Key("FRIENDS_ONLY"), TextLook.DarkBold, 25) { Anchor = Anchors.Right, Pivot = Anchors.Left, X = 14, MaxWidth = 360 } },
        });
        Section(Text.Key("ALL_TIME"));
        foreach (var board in boards.Where(static board => board.Type == LeaderboardTypes.ALL_TIME)) Offer(board, "icons/chips", Text.Key("CHIPS_WON"));
        Add(new Frame("ui/frame_well") { Size = new Vector2(328, 776), Position = new Vector2(-532, -8), Content = { m_Plate, m_List } });
    }

    private void Section(Text name) =>
        m_List.Add(new Node { Size = new Vector2(0, 42), Content = { new Label(name, TextLook.Faint, 21) { Pivot = Anchors.Left, Position = new Vector2(-132, -4), MaxWidth = 264 } } });

    private void Offer(Leaderboard board, string icon, Text name)
    {
        var place = new BoardButton(icon, name);
        place.Chosen += () => Choose(place, board, icon);
        m_List.Add(place);
        if (m_Chosen is null) Choose(place, board, icon);
    }

    private void Choose(BoardButton place, Leaderboard board, string icon)
    {
        if (m_Chosen == place) return;
        var isFirst = m_Chosen is null;
        m_Chosen?.IsChosen = false;
        place.IsChosen = true;
        m_Chosen = place;
        m_Turn = () => Show(board, icon);
        m_Turn();
        if (isFirst) return;
        m_IsGliding = true;
        m_Plate.TweenY(PlaceOf(place), GLIDE_SECONDS, Ease.InOutExpo).Replacing().OnComplete(() => m_IsGliding = false);
        ComeIn();
    }

    private void Show(Leaderboard board, string icon)
    {
        m_Shown?.Destroy();
        Add(m_Shown = new LeaderboardDisplayView(board, m_FriendsOnly.IsOn ? board.Friends : board.Players, icon));
        // Nobody compares himself with himself.
        m_FriendsOnly.Active = board.Friends.Count > 1;
    }

    private void ShowOthers()
    {
        m_Turn?.Invoke();
        ComeIn();
    }

    private void ComeIn()
    {
        if (m_Shown is null) return;
        var rest = m_Shown.X;
        (m_Shown.X, m_Shown.Alpha) = (rest + STEP, 0);
        m_Shown.TweenX(rest, TURN_SECONDS, Ease.OutQuad);
        m_Shown.TweenAlpha(1, TURN_SECONDS, Ease.Linear);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        if (m_Chosen is not null && !m_IsGliding) m_Plate.Y = PlaceOf(m_Chosen);
    }

    /// <summary>The plate hangs in the well, the boards in the list.</summary>
    private float PlaceOf(Node board) => m_Plate.Parent!.ToLocal(board.WorldPosition).Y;

    private sealed class BoardButton : Pressable
    {
        private readonly Frame m_Paper = new("ui/frame_sheet") { Stretch = 0, Alpha = 0.88f };
        private readonly Label m_Name;

        public BoardButton(string icon, Text name)
        {
            Size = new Vector2(0, 84);
            Add(m_Paper);
            Add(new Image(icon, 54) { X = -110 });
            Add(m_Name = new Label(name, TextLook.Dark, 25) { Pivot = Anchors.Left, X = -72, MaxWidth = 200 });
        }

        public event Action? Chosen;

        public bool IsChosen
        {
            set
            {
                m_Paper.Active = !value;
                m_Name.Look = value ? TextLook.DarkBold : TextLook.Dark;
            }
        }

        protected override void OnPress() => Chosen?.Invoke();
    }
}
