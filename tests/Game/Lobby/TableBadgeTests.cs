using Quillfern.Engine.Ui;
using Quillfern.Game.News;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.TableOfTheDay;

namespace Quillfern.Game.Tests.Lobby;

public sealed class TableBadgeTests : GameTest
{
    [Fact]
    public void The_table_of_the_day_shows_its_double_experience_and_league_points_until_it_ends()
    {
        Server.Switch("""{"switch":"tableOfTheDay","saloonId":1001,"seconds":3600}""");
        StartGame();
        SignIn();
        Assert.True(Shows("1× 2× · 00:59"));
        Assert.Equal(["icons/star", "prizes/league_gold"], Stage.Root.Find("TableBadge")!.Find<Image>().Select(static icon => icon.Picture?.Name));
        Click("PlayButton");
        Until(() => Reachable("SelectButton") is not null, "the choice of tables", 5);
        Assert.True(Shows("2× · 00:59"));
        // The popup also says in words by how much this table multiplies both.
        Assert.Equal(2, Stage.Root.Find<Label>().Count(static label => label is { IsActiveInTree: true, Shown: "2×" }));

        PopupManager.Instance.Top!.Dismiss();
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        // Any answer carries the new time to the game.
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => !Shows("2× ·"), "a table like every other day", 10);
    }

    [Fact]
    public void The_table_of_an_event_shows_how_long_it_stands_there()
    {
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        Assert.True(Shows("00:59"));
        Assert.True(Shows("Instead of “Brass Lantern”"));
        Click("PlaySitNGoButton");
        Until(() => Shows("58,000"), "the party", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        Until(() => !Shows("58,000"), "its end", 20);
    }

    /// <summary>The computer has slept, for example. The answer that corrects the clock no longer contains the event.</summary>
    [Fact]
    public void The_table_of_an_event_goes_even_if_the_game_hears_of_the_end_only_by_a_new_list()
    {
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        Assert.True(Shows("Instead of “Brass Lantern”"));
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => !Shows("Instead of “Brass Lantern”"), "the usual table", 10);
    }

    [Fact]
    public void An_event_whose_table_the_server_has_not_described_hides_no_other_table()
    {
        Server.Switch("""{"switch":"event","kind":"royalPoker","startsIn":0,"seconds":3600}""");
        Server.Switch("""{"switch":"answer","path":"game-event/get-game-events","set":{"/gameEvents/royalPoker/0/replacement":9999} }""");
        StartGame();
        SignIn();
        Assert.Contains(TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame), static table => table.SaloonId == 1003);
    }

    [Fact]
    public void An_event_that_begins_in_the_running_game_gets_the_top_card_and_an_article()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":8,"chips":900000}""");
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":600,"seconds":3600}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.False(Shows("58,000"));
        var known = AnnouncementManager.Instance.Announcements.Count;
        Server.Switch("""{"switch":"clock","forwardSeconds":605}""");
        // Any answer carries the new time to the game.
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => Shows("58,000"), "the party", 10);
        Until(() => AnnouncementManager.Instance.Announcements.Count > known, "its article", 10);
        Assert.NotNull(NotificationManager.Instance.GetNotification($"Announcement_{AnnouncementManager.Instance.Announcements[0].Id}"));
    }

    [Fact]
    public void An_event_table_that_replaces_the_chosen_table_is_chosen_in_its_place()
    {
        Server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":60,"seconds":3600}""");
        StartGame();
        SignIn();
        Click("PlayButton");
        Click("PlusButton");
        Until(() => Shows("Table 2 of 5") && Shows("8K to 22K"), "the second table", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":61}""");
        TimeManager.Instance.ServerTime += 61_000;
        Until(() => Shows("All In or Fold"), "the event's table", 10);
        Assert.True(Shows("Table 2 of 5"));
        Click("PlusButton");
        Until(() => Shows("Table 3 of 5"), "the next table", 5);
    }

    [Fact]
    public void A_player_who_chooses_a_buy_in_for_an_event_s_table_is_shown_the_usual_table_when_the_event_ends()
    {
        Server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":3600}""");
        Server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":500000,"seconds":3600,"beside":true}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1102);
        PopupManager.Instance.Show(new CashGameBuyIn(table) { Choice = new(table) });
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        // Any answer carries the new time to the game.
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => !PopupManager.Instance.IsPopupOpen<StartCashGamePopup>() && Shows("Table 2 of 5"), "the usual table", 10);
    }

    [Theory]
    [InlineData("allInOrFold", 2, 50_000, 1001)]
    [InlineData("allInOrFold", 7, 500_000, 1102)]
    [InlineData("allInOrFold", 14, 3_000_000, 1004)]
    [InlineData("royalPoker", 9, 56_000, 1001)]
    [InlineData("royalPoker", 9, 2_500_000, 1103)]
    public void On_its_day_an_event_s_cash_table_is_recommended_to_players_whose_chips_suit_it(string kind, int level, long chips, int saloon)
    {
        Server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":{{level}},"chips":{{chips}}}""");
        StartGame();
        UntilLobby();
        var open = TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.CashGame);
        Assert.Equal(saloon, TournamentManager.Instance.GetRecommendedCashGameTournament(open)?.SaloonId);
    }

    [Fact]
    public void An_event_table_keeps_the_double_experience_of_the_table_that_it_replaces()
    {
        Server.Switch("""{"switch":"tableOfTheDay","saloonId":1002,"seconds":7200}""");
        Server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        Click("PlayButton");
        Click("PlusButton");
        Until(() => Shows("2× · 00:59"), "the badge", 5);
        Assert.Equal([1, 2, 2], Server.Ask(static game => new[] { 1001, 1002, 1102 }
            .Select(saloon => game.Features.Get<TableOfTheDayFeature>()!.FactorAt((CashKind)game.Floor.Catalogue.Find(saloon)!)).ToArray()));
    }
}
