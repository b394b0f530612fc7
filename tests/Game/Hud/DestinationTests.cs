using Quillfern.Game.Cups;
using Quillfern.Game.News;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Tests.Hud;

public sealed class DestinationTests : GameTest
{
    [Fact]
    public void Missions_lead_to_every_game_that_they_are_about()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":10,"chips":500000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        foreach (var game in MissionGroupType.All)
        {
            Until(() => Destinations.To(game.Destination) is { Closed: null }, game.Destination, 60);
            Destinations.To(game.Destination)!.Go();
            Until(static () => PopupManager.Instance.IsAPopupOpen, $"what {game.Destination} leads to", 20);
            Wait(1);
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Wait(1);
        }
        Assert.Null(Destinations.To("show_nothing"));
    }

    [Fact]
    public void At_the_maximum_of_tables_destinations_lead_only_to_open_tables_and_others_are_marked_as_closed()
    {
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        Assert.Equal([false, true], new[] { User.Chips, User.Chips + 1 }.Select(buyIn => SeatChecks.WhyNot(table, buyIn) is not null));
        for (var open = 1; open <= 4; open++)
        {
            TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
            Until(() => GamesController.Instance.Games.Count == open && GamesController.Instance.Games[^1].Table.Seats.User is not null, "a table", 30);
        }
        Assert.Equal("Enough tables", $"{Destinations.To("show_sit_and_go")!.Closed}");
        GamesController.Instance.ActivateView(GamesController.Instance.Games[0]);
        Destinations.To("show_cash_game")!.Go();
        Assert.Equal((GamesController.Instance.Games[0], false), (GamesController.Instance.Active, PopupManager.Instance.IsAPopupOpen));
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(() => Shows("Leave one of them before"), "the reason", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        // A destination that was closed becomes available while the player is looking at it.
        CupOffers.Show(TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First());
        Until(() => Shows("Enough tables"), "the closed cup", 10);
        var last = GamesController.Instance.Games[^1];
        Server.Switch($$"""{"switch":"leave","gameId":{{last.GameId}},"seatIndex":{{last.Table.Seats.User!.ServerSeatIndex}}}""");
        Until(() => !Shows("Enough tables") && Shows("Take a seat"), "the way there", 20);
    }

    [Fact]
    public void The_article_of_an_event_leads_to_its_own_table_and_nowhere_when_it_is_over()
    {
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":600}""");
        StartGame();
        SignIn();
        Until(() => Party is not null, "the article", 10);
        PopupManager.Instance.Show(new Paper(Party));
        Click("NewsActionButton");
        Until(() => PopupManager.Instance.IsPopupOpen<SitNGoPopup>() && Shows("9 players"), "the party's cup", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        PopupManager.Instance.Show(new Paper(Party));
        Until(() => Reachable("NewsActionButton") is not null, "the way there", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":601}""");
        TimeManager.Instance.ServerTime += 601_000;
        Wait(2);
        Click("NewsActionButton");
        Wait(1);
        Assert.Null(PopupManager.Instance.Top);
    }

    private static Announcement? Party => AnnouncementManager.Instance.Announcements.FirstOrDefault(static news => news.Headline == "NEWS_VILLAGE_PARTY");
}
