using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <param name="Tip">The index of the explanation that is open at first.</param>
public sealed record LeagueHelp(int Tip = 0) : IPopupArguments<LeagueInfoPopup>
{
    public const int CHECKPOINT = 2;
}

/// <summary>Explains the leagues, with a page for each subject.</summary>
public sealed class LeagueInfoPopup : BasePopup<LeagueHelp>
{
    private const float WIDTH = 920, HEIGHT = 556, TOP = 60;

    /// <summary>The pictures of the tips after the first one, whose numbers begin with 2.</summary>
    private static readonly string[] m_Pictures = ["icons/league_points", "icons/club", "items/chest_league"];

    protected override Node Build()
    {
        var pages = new SnappingScrollRect(new Vector2(WIDTH, HEIGHT)) { Y = 28 };
        pages.Content.Add(Page(1, "prizes/league_diamond", Leagues()));
        foreach (var (i, picture) in m_Pictures.Take(LeagueChallenge.Instance.LeagueChallengeAvailable ? 3 : 2).Index())
            pages.Content.Add(Page(i + 2, picture, Details(i + 2)));
        pages.SetToPage(Arguments.Tip);
        return new PopupPanel(Text.Key("HOW_LEAGUES_WORK"), Hide)
        {
            Size = new Vector2(1060, 800),
            Content = { pages, new PageNavigator(pages, WIDTH) { Y = -312 } },
        };
    }

    private static Node Page(int tip, string picture, Node list)
    {
        list.Y = TOP;
        var ladder = LeagueManager.Instance.Data.Leagues;
        var (leagues, ranks) = (ladder.DistinctBy(static league => league.leagueIndex).Count(), ladder.Count(static league => league.leagueIndex == 0));
        return new Node
        {
            new Image(picture, 140) { Position = new Vector2(-372, 182) },
            new Label(Text.Key("LEAGUES_INFO_TITLE_" + tip, ("LEAGUES", $"{leagues}"), ("RANKS", $"{ranks}")), TextLook.DarkBold, 38)
            { Pivot = Anchors.Left, Position = new Vector2(-280, 222), MaxWidth = 730 },
            new Label(Text.Key("LEAGUES_INFO_DESC_" + tip), TextLook.Faint, 27)
            { Pivot = Anchors.Left, Position = new Vector2(-280, 152), Size = new Vector2(730, 90), Wraps = true, LineHeight = 1.2f },
            list,
        };
    }

    private static Grid Leagues()
    {
        var cell = new Vector2(440, 72);
        var grid = new Grid(2, cell) { Spacing = new Vector2(12, 8), Pivot = Anchors.Top };
        foreach (var league in LeagueManager.Instance.Data.Leagues.DistinctBy(static league => league.leagueIndex)) grid.Add(new Frame("ui/frame_sheet")
        {
            Size = cell,
            Content =
            {
                new Image(LeagueLook.ShieldOf(league.Place), 54) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 52 },
                new Label(LeagueLook.InColour(league, LeagueLook.LeagueName(league), isOnPaper: true), TextLook.DarkBold, 28)
                { Anchor = Anchors.Left, X = 100, MaxWidth = 320 },
            },
        });
        return grid;
    }

    private static Column Details(int tip)
    {
        var hands = LeagueManager.Instance.Data.Config.numHandsLeaveUnranked.ToString(CultureInfo.InvariantCulture);
        var list = new Column { Spacing = 12, Size = new Vector2(892, 0), FillsAcross = true, Pivot = Anchors.Top };
        for (var i = 0; i < 3; i++) list.Add(new Frame("ui/frame_sheet")
        {
            Size = new Vector2(0, 96),
            Content =
            {
                new Label((i + 1).ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 42) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 48 },
                new Label(Text.Key("LEAGUES_INFO_TIP_" + $"{tip}_{i}", ("HANDS", hands)), TextLook.Dark, 27)
                { Anchor = Anchors.Left, X = 96, MaxWidth = 770, Wraps = true, PrefersOneLine = true, LineHeight = 1.15f },
            },
        });
        return list;
    }
}
