using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>Lists the perks of all ranks, with a page for each league.</summary>
public sealed class LeaguePerksPopup : BasePopup
{
    private const float ROW = 96, FIRST_ROW = 108, COLUMN = 215, PAGE_X = 235;

    protected override Node Build()
    {
        var data = LeagueManager.Instance.Data;
        var kinds = LeaguePerks.Kinds;
        var pages = new SnappingScrollRect(new Vector2(3 * COLUMN, 680)) { Position = new Vector2(PAGE_X, 10) };
        if (data.Place.IsUnranked) pages.Content.Add(Unranked(kinds));
        foreach (var ranks in data.Leagues.GroupBy(static league => league.leagueIndex)) pages.Content.Add(Page([.. ranks], kinds));
        pages.SetToPage(data.Place.IsUnranked ? 0 : data.Place.LeagueIndex);
        var names = data.Leagues.DistinctBy(static league => league.leagueIndex)
            .Select(static league => LeagueLook.InColour(league, LeagueLook.LeagueName(league), isOnPaper: true)).ToList();
        if (data.Place.IsUnranked) names.Insert(0, Text.Key("LEAGUES_UNRANKED"));
        var name = new Label(names[pages.CurrentPage], TextLook.DarkBold, 38)
        { Name = "League", Pivot = Anchors.Left, Position = new Vector2(-560, 308), MaxWidth = 380 };
        pages.OnCurrentPageChanged += page => name.Text = names[page];
        var panel = new PopupPanel(Text.Key("LEAGUE_PERKS"), Hide)
        {
            Size = new Vector2(1260, 850),
            Y = -12,
            Content =
            {
                name,
                new Label(Text.Key("LEAGUE_PERKS_INFO"), TextLook.Faint, 24)
                { Pivot = Anchors.Left, Position = new Vector2(-560, 232), Size = new Vector2(380, 90), Wraps = true },
            },
        };
        for (var i = 0; i < kinds.Length; i++) panel.Add(Row(kinds[i], FIRST_ROW - i * ROW));
        panel.Add(pages);
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.LeaguesPerks, force: true), 96)
        { Name = "PerksHelpButton", Position = new Vector2(-608, 400) });
        panel.Add(new PageNavigator(pages, 3 * COLUMN) { Position = new Vector2(PAGE_X, -364) });
        return panel;
    }

    protected override void OnShown() => Hear(LeagueEvents.OnLeagueUpdated, CloseWhenMoved);

    private void CloseWhenMoved(LeagueUpdateData update)
    {
        if (update.HasMoved) Hide();
    }

    private static Frame Row((LeagueOverrideType Type, string Icon, Text Name) kind, float y) => new("ui/frame_sheet")
    {
        Size = new Vector2(1160, 88),
        Y = y,
        Content =
        {
            new Image(kind.Icon, 60) { X = -524 },
            new Label(kind.Name, TextLook.DarkBold, 28) { Pivot = Anchors.Left, X = -474, MaxWidth = 380 },
        },
    };

    private static Node Unranked((LeagueOverrideType Type, string Icon, Text Name)[] kinds)
    {
        var page = new Node
        {
            new Image("prizes/league_unranked", 128) { Y = 248 },
            new Label(Text.Key("LEAGUES_UNRANKED"), TextLook.DarkBold, 24) { Y = 166, MaxWidth = 2 * COLUMN },
        };
        for (var row = 0; row < kinds.Length; row++)
            page.Add(new Label(LeaguePerks.Instance.TextAt(kinds[row].Type, null), TextLook.DarkBold, 34)
            {
                Y = FIRST_ROW - 10 - row * ROW,
                MaxWidth = 184,
            });
        return page;
    }

    private static Node Page(League[] ranks, (LeagueOverrideType Type, string Icon, Text Name)[] kinds)
    {
        var page = new Node();
        for (var i = 0; i < ranks.Length; i++)
        {
            var state = LeagueManager.Instance.Data.StateOf(ranks[i]);
            var (isOwn, x) = (state == LeagueState.Active, (i - 1) * COLUMN);
            var shield = new ImageLeagueView(isOwn ? 128 : 104, gleams: isOwn)
            { Position = new Vector2(x, 248), Alpha = state == LeagueState.Passed ? 0.5f : 1 };
            shield.SetLeague(ranks[i].Place);
            page.Add(shield);
            page.Add(new Label(LeagueLook.RankName(ranks[i]), state == LeagueState.Passed ? TextLook.Faint : TextLook.DarkBold, 24)
            {
                Position = new Vector2(x, 166),
                MaxWidth = COLUMN - 12,
            });
            for (var row = 0; row < kinds.Length; row++)
            {
                var at = new Vector2(x, FIRST_ROW - 10 - row * ROW);
                if (isOwn) page.Add(new Frame("ui/frame_lit") { Size = new Vector2(196, 72), Position = at });
                page.Add(new Label(LeaguePerks.Instance.TextAt(kinds[row].Type, ranks[i]), isOwn ? TextLook.DarkBold : TextLook.Faint, isOwn ? 34 : 28)
                {
                    Position = at,
                    MaxWidth = 184,
                    Alpha = state == LeagueState.Passed ? 0.5f : 1,
                });
            }
        }
        return page;
    }
}
