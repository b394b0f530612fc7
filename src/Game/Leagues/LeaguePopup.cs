using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The whole ladder: each league is a page of the same hill, and the player stands on one of its terraces.</summary>
public sealed class LeaguePopup : BasePopup
{
    private static readonly Vector2 m_Hill = new(1344, 464);

    private PopupPanel? m_Panel;
    private Node m_Ladder = new();
    private LeagueShieldRow? m_Row;
    private League[][] m_Leagues = [];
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
            },
        };
        Fill();
        return m_Panel;
    }

    protected override void OnShown() => LeagueEvents.OnLeagueUpdated += Follow;
    protected override void OnHidden() => LeagueEvents.OnLeagueUpdated -= Follow;

    private void Follow(LeagueUpdateData update)
    {
        if (update.HasMoved) Fill();
    }

    /// <summary>The hands before the first rank are a page of their own, before all others.</summary>
    private void Fill()
    {
        m_Leagues = [.. Data.Leagues.GroupBy(static league => league.leagueIndex).Select(static ranks => ranks.ToArray())];
        var first = Data.Place.IsUnranked ? 1 : 0;
        var pages = new SnappingScrollRect(m_Hill) { Y = 148 };
        if (first > 0) pages.Content.Add(new LeaguePopupUnrankedItem());
        foreach (var ranks in m_Leagues)
        {
            var page = new Node();
            foreach (var rank in ranks) page.Add(new LeaguePopupItem(rank));
            pages.Content.Add(page);
        }
        m_Ladder.Clear();
        m_Ladder.Add(pages);
        m_Ladder.Add(m_Row = new LeagueShieldRow(m_Leagues.Select(static ranks => ranks[0]), Data.Place.IsUnranked ? -1 : Data.Place.LeagueIndex, league => pages.LerpToPage(league + first)) { Y = -138 });
        m_Ladder.Add(new LeagueFooter(Hide) { Y = -302 });
        m_Page = first > 0 ? -1 : Math.Max(0, Array.FindIndex(m_Leagues, static ranks => ranks[0].leagueIndex == Data.Place.LeagueIndex));
        pages.SetToPage(m_Page + first);
        pages.OnCurrentPageChanged += page => Turn(page - first);
        m_Panel?.TurnTitle(TitleOf(m_Page), 0);
        m_Row.Mark(m_Page);
    }

    private void Turn(int page)
    {
        m_Panel?.TurnTitle(TitleOf(page), Math.Sign(page - m_Page));
        m_Row?.Mark(page);
        m_Page = page;
    }

    private Text TitleOf(int page) => page < 0 ? Text.Key("YOUR_FIRST_HANDS") : LeagueLook.LeagueName(m_Leagues[page][0]);
}
