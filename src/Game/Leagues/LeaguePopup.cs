using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>Shows the whole ladder as a hill. Each league is a page, and each of its ranks a terrace.</summary>
public sealed class LeaguePopup : BasePopup
{
    private static readonly Vector2 m_Hill = new(1344, 464);

    private PopupPanel? m_Panel;
    private Node m_Ladder = new();
    private Node m_Others = new(), m_Own = new();
    private LeagueShieldRow? m_Row;
    private League[][] m_Leagues = [];
    private HashSet<(int, LeaguePlace)> m_Friends = [];
    private int m_Page;

    private static LeaguesData Data => LeagueManager.Instance.Data;

    protected override Node Build()
    {
        m_Panel = new PopupPanel(" ", Hide)
        {
            Size = new Vector2(1440, 900),
            Y = -16,
            Content =
            {
                new Image("people/league_hill", 1360) { Y = 148 },
                (m_Ladder = new Node { Stretch = 0 }),
                new RoundButton("ui/btn_round_blue", "icons/help", static () => PopupManager.Instance.Show(new LeagueHelp()), 112)
                { Name = "LeagueHelpButton", Position = new Vector2(-698, 428) },
            },
        };
        Fill(stays: IsRedrawn);
        return m_Panel;
    }

    protected override void OnShown()
    {
        Hear(LeagueEvents.OnLeagueUpdated, Refresh);
        Hear(FriendsManager.Instance.OnFriendListUpdated, FollowFriends);
    }

    private void Refresh(LeagueUpdateData update)
    {
        if (update.HasMoved) Fill(stays: false);
        else ShowRanks(m_Own, Data.Place.IsUnranked ? null : Array.Find(m_Leagues, static ranks => ranks[0].leagueIndex == Data.Place.LeagueIndex));
    }

    private static HashSet<(int, LeaguePlace)> PlacesOfFriends() =>
        [.. FriendsManager.Instance.GetFriendList().Select(static friend => (friend.UserId, friend.League))];

    /// <summary>
    /// Redraws the popup if a friend has come, gone or changed their league. The event is also raised for many other changes, such as
    /// those of a friend's chips.
    /// </summary>
    private void FollowFriends()
    {
        if (!m_Friends.SetEquals(PlacesOfFriends())) Redraw();
    }

    /// <param name="ranks">The ranks of a league. Null for the page of players without a rank.</param>
    private static void ShowRanks(Node page, League[]? ranks)
    {
        page.Clear();
        if (ranks is null) page.Add(new LeaguePopupUnrankedItem());
        else foreach (var rank in ranks) page.Add(new LeaguePopupItem(rank));
    }

    /// <summary>Fills the popup. Players without a rank have a page of their own, before all leagues.</summary>
    /// <param name="stays">Whether to stay at the page that is open, instead of opening that of the player's own league.</param>
    private void Fill(bool stays)
    {
        m_Leagues = [.. Data.Leagues.GroupBy(static league => league.leagueIndex).Select(static ranks => ranks.ToArray())];
        m_Friends = PlacesOfFriends();
        var first = Data.Place.IsUnranked ? 1 : 0;
        var pages = new SnappingScrollRect(m_Hill) { Y = 148 };
        League[]?[] all = first > 0 ? [null, .. m_Leagues] : [.. m_Leagues];
        foreach (var ranks in all)
        {
            var page = new Node();
            ShowRanks(page, ranks);
            pages.Content.Add(page);
            if (ranks is null || first == 0 && ranks[0].leagueIndex == Data.Place.LeagueIndex) m_Own = page;
        }
        m_Ladder.Clear();
        m_Ladder.Add(pages);
        m_Ladder.Add(m_Row = new LeagueShieldRow(m_Leagues.Select(static ranks => ranks[0]), Data.Place.IsUnranked
            ? -1 : Data.Place.LeagueIndex, league => pages.LerpToPage(league + first))
        {
            Y = -138,
        });
        m_Ladder.Add(new LeagueFooter(Hide) { Y = -302 });
        if (!stays) m_Page = first > 0 ? -1 : Math.Max(0, Array.FindIndex(m_Leagues, static ranks => ranks[0].leagueIndex == Data.Place.LeagueIndex));
        m_Page = Math.Max(m_Page, -first);
        pages.SetToPage(m_Page + first);
        pages.OnCurrentPageChanged += page => Turn(page - first);
        m_Ladder.Add(m_Others = new Node { Y = -138 });
        m_Panel?.TurnTitle(TitleOf(m_Page), 0);
        m_Row.Mark(m_Page);
        ShowOthers();
    }

    private void Turn(int page)
    {
        m_Panel?.TurnTitle(TitleOf(page), Math.Sign(page - m_Page));
        m_Row?.Mark(page);
        m_Page = page;
        ShowOthers();
    }

    /// <summary>Shows friends in lower leagues on the left, and those in higher ones on the right, both from the lowest league upwards.</summary>
    private void ShowOthers()
    {
        m_Others.Clear();
        var league = m_Page < 0 ? -1 : m_Leagues[m_Page][0].leagueIndex;
        var ranked = FriendsManager.Instance.GetFriendList().Where(static friend => !friend.League.IsUnranked)
            .OrderBy(static friend => friend.League.LeagueIndex).ToArray();
        AddOthers([.. ranked.Where(friend => friend.League.LeagueIndex < league)], Text.Key("FURTHER_DOWN"), -1);
        AddOthers([.. ranked.Where(friend => friend.League.LeagueIndex > league)], Text.Key("FURTHER_UP"), 1);
    }

    private void AddOthers(IReadOnlyList<PlayerData> friends, Text name, int side)
    {
        if (friends.Count == 0) return;
        var faces = new FriendsInLeagues(friends, 4, 64, name) { Pivot = side < 0 ? Anchors.Left : Anchors.Right, X = side * 680 };
        m_Others.Add(faces);
        m_Others.Add(new Label(name, TextLook.Faint, 22)
        {
            Pivot = side < 0 ? Anchors.Left : Anchors.Right,
            X = side * (668 - faces.Size.X),
            MaxWidth = 340 - faces.Size.X,
            Wraps = true,
            LineHeight = 1.1f,
        });
    }

    private Text TitleOf(int page) => page >= 0
        ? LeagueLook.InColour(m_Leagues[page][0], LeagueLook.LeagueName(m_Leagues[page][0]))
        : Text.Key(Data.HasFallen ? "BACK_TO_YOUR_RANK" : "YOUR_FIRST_HANDS");
}
