using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

/// <summary>Something in which players compete, such as chips won or a certain ring.</summary>
/// <param name="Icon">The picture of what is counted.</param>
/// <param name="Boards">The leaderboards for this week, this month and all time; null where there is none.</param>
internal sealed record LeaderboardCategory(string Icon, Text Name, IReadOnlyList<Leaderboard?> Boards);

/// <summary>Lists the categories. A lit plate glides to the one that the player chooses, and its picture appears above the list.</summary>
internal sealed class LeaderboardCategoriesView : Node
{
    private const float GLIDE_SECONDS = 0.33f;
    private const float WIDTH = 272, HEIGHT = 84, KIND = 128;

    /// <summary>The types of a ring's leaderboards. Others, which a server may have, aren't shown.</summary>
    private static readonly string[] m_Periods = [LeaderboardTypes.ITEM_WEEKLY, LeaderboardTypes.ITEM_MONTHLY, LeaderboardTypes.ITEM_ALL_TIME];

    private readonly ScrollWell m_Well = new() { Stretch = new Edges(0, KIND + 12, 0, 0) };

    /// <summary>What is counted in the chosen category, above the list.</summary>
    private readonly Image m_Kind = new() { Name = "Kind", Size = new Vector2(KIND), Anchor = Anchors.Top, Pivot = Anchors.Centre, Y = -KIND / 2 };
    private readonly Column m_List =
        new() { Spacing = 6, Padding = new Edges(0, 8), Size = new Vector2(WIDTH, 0), FillsAcross = true, Anchor = Anchors.TopLeft, X = 12 };
    private readonly Frame m_Plate = new("ui/frame_lit") { Size = new Vector2(WIDTH, HEIGHT), Anchor = Anchors.TopLeft, Pivot = Anchors.Centre };
    private readonly List<Entry> m_Entries = [];
    private Entry? m_Chosen;
    private bool m_IsGliding;

    public LeaderboardCategoriesView(IReadOnlyList<Leaderboard> boards)
    {
        Add(m_Kind);
        Add(m_Well);
        m_Well.Content.Add(m_Plate);
        m_Well.Content.Add(m_List);
        var rings = boards.Where(static board => board.ItemID >= 0 && m_Periods.Contains(board.Type)).GroupBy(static board => board.ItemID)
            .OrderBy(static ring => ring.Key).Select(static ring => (Item: ItemManager.Instance.GetItemData(ring.Key), Boards: InOrder([.. ring])))
            .Select(static ring =>
                (ring.Item, ring.Boards, Table: ring.Item is { } item ? TournamentAchievementManager.Instance.GetOpenTournament(item) : null))
            .Where(static ring => ring.Table is not null)
            .ToLookup(
                static ring => ring.Item!.HasTag(ItemTags.SPECIAL_RING),
                static ring => new LeaderboardCategory(ring.Item!.Drawing, TableFacts.NameOf(ring.Table!), ring.Boards));
        Section(Text.Key("EVENTS"), rings[true]);
        Section(Text.Key("CLUBS"), boards.Where(IsAboutClubs).OrderBy(static board => board.Type != LeaderboardTypes.COMMUNITY_POINTS)
            .Select(static board => new LeaderboardCategory(
                "icons/club", Text.Key(board.Type == LeaderboardTypes.COMMUNITY_POINTS ? "BEST_CLUBS" : "BEST_MEMBERS"), [board, null, null])));
        Section(Text.Key("ALL_TIME"), boards.Where(static board => board.Type == LeaderboardTypes.ALL_TIME)
            .Select(static board => new LeaderboardCategory("icons/chips", Text.Key("CHIPS_WON"), [null, null, board])));
        Section(Text.Key("RINGS"), rings[false]);
    }

    /// <summary>Raised when the player chooses another category.</summary>
    public event Action<LeaderboardCategory>? OnCategoryChanged;

    public LeaderboardCategory? Chosen => m_Chosen?.Category;

    public static bool IsAboutClubs(Leaderboard board) => board.Type is LeaderboardTypes.COMMUNITY_POINTS or LeaderboardTypes.COMMUNITY_POINTS_PERSONAL;

    /// <summary>Chooses the category of a leaderboard. If no leaderboard is asked for, or if it doesn't exist, chooses the first category.</summary>
    public void Choose(LeaderboardToSee asked)
    {
        if ((m_Entries.Find(entry => entry.Category.Boards.Any(IsAsked)) ?? m_Entries.FirstOrDefault()) is { } found) Mark(found);

        bool IsAsked(Leaderboard? board) =>
            board is not null && (asked.Type.Length > 0 ? board.Type == asked.Type : asked.ItemId >= 0 && board.ItemID == asked.ItemId);
    }

    protected override void OnStart() => this.ActionOnEndOfFrames(() =>
    {
        if (m_Chosen is not null) m_Well.View.JumpTo(m_Chosen, 0.5f);
    }, 1);

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        if (m_Chosen is not null && !m_IsGliding) m_Plate.Position = PlaceOf(m_Chosen);
    }

    private static IReadOnlyList<Leaderboard?> InOrder(IReadOnlyList<Leaderboard> boards) =>
    [
        .. m_Periods.Select(type => boards.FirstOrDefault(board => board.Type == type)),
    ];

    private void Section(Text name, IEnumerable<LeaderboardCategory> categories)
    {
        var isFirst = true;
        foreach (var category in categories)
        {
            if (isFirst)
                m_List.Add(new Node
                {
                    Size = new Vector2(0, 42),
                    Content = { new Label(name, TextLook.Faint, 21) { Anchor = Anchors.Left, X = 12, MaxWidth = WIDTH - 24 } },
                });
            isFirst = false;
            var entry = new Entry(category, Press);
            m_Entries.Add(entry);
            m_List.Add(entry);
        }
    }

    private void Press(Entry entry)
    {
        if (m_Chosen == entry) return;
        Mark(entry);
        m_IsGliding = true;
        m_Plate.TweenPosition(PlaceOf(entry), GLIDE_SECONDS, Ease.InOutExpo).Replacing().OnComplete(() => m_IsGliding = false);
        ScrollTo(entry);
        m_Kind.Scale = new Vector2(0.5f);
        m_Kind.TweenScale(1, 0.5f, Ease.OutBack).Replacing();
        OnCategoryChanged.Raise(entry.Category);
    }

    /// <summary>Scrolls to the beginning for the first category, to the end for the last one, and evenly between them for the others.</summary>
    private void ScrollTo(Entry entry)
    {
        var view = m_Well.View;
        view.Stop();
        Tween.Kill(view);
        var part = m_Entries.IndexOf(entry) / Math.Max(1f, m_Entries.Count - 1);
        Tween.Between(view.Offset, view.Range * part, GLIDE_SECONDS, offset => view.Offset = offset, Ease.InOutExpo).Of(view);
    }

    private void Mark(Entry entry)
    {
        m_Chosen?.IsChosen = false;
        m_Chosen = entry;
        entry.IsChosen = true;
        m_Kind.Show(entry.Category.Icon);
    }

    private Vector2 PlaceOf(Node entry) => m_Plate.Parent!.ToLocal(entry.WorldPosition);

    private sealed class Entry : Pressable
    {
        private readonly Action<Entry> m_Press;
        private readonly Frame m_Paper = new("ui/frame_sheet") { Stretch = 0, Alpha = 0.88f };
        private readonly Label m_Name;

        public Entry(LeaderboardCategory category, Action<Entry> press)
        {
            (Category, m_Press) = (category, press);
            Size = new Vector2(0, HEIGHT);
            Add(m_Paper);
            Add(new Image(category.Icon, 54) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 40 });
            Add(m_Name = new Label(category.Name, TextLook.Dark, 24) { Anchor = Anchors.Left, X = 72, MaxWidth = WIDTH - 76, Wraps = true, LineHeight = 1.1f });
        }

        public LeaderboardCategory Category { get; }

        public bool IsChosen
        {
            set
            {
                m_Paper.Active = !value;
                m_Name.Look = value ? TextLook.DarkBold : TextLook.Dark;
            }
        }

        protected override void OnPress() => m_Press(this);
    }
}
