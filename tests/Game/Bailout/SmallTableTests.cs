using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.Friends;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Tests.Bailout;

public sealed class SmallTableTests : GameTest
{
    [Fact]
    public void Only_a_player_who_can_pay_for_no_other_cash_table_sees_the_small_one_and_sits_down_there_after_the_gift()
    {
        StartGame();
        SignIn();
        Assert.DoesNotContain(TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame), static t => t.SaloonId == 1000);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1200}""");
        StartGame();
        UntilLobby();
        Assert.Equal(1000, TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First().SaloonId);
        Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "offer", 30);
        Click("ClaimButton");
        Until(() => PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), "the buy-in", 30);
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
        Assert.Equal(1000, GamesController.Instance.Active!.Tournament.SaloonId);
        Session.Instance.AutoPlayPoker = true;
        Wait(20);
        Assert.Equal(1000, GamesController.Instance.Active!.Tournament.SaloonId);
        Assert.Contains(TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame), static t => t.SaloonId == 1000);
    }

    [Fact]
    public void The_table_of_an_event_does_not_replace_the_small_one()
    {
        Server.Switch("""{"switch":"event","kind":"allInOrFold","seconds":6000}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":7,"chips":4500}""");
        StartGame();
        UntilLobby();
        Assert.Contains(TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame), static t => t.SaloonId == 1102 && t.MinBuyin < 4500);
        Assert.Equal(1000, TournamentManager.Instance.GetRecommendedCashGameTournament()?.SaloonId);
    }

    [Fact, AlsoOtherServer]
    public void The_buy_in_that_follows_the_gift_is_chosen_by_the_balance_with_the_gift()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1200,"level":12}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        // Servers that don't report the balance are asked for it by this request.
        Server.Switch("""{"switch":"delay","path":"config/get-game-data","milliseconds":1000}""");
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => Stage.Root.Find("SelectedBuyIn") is not null, "the buy-in", 30);
        var usual = BuyInRange.Of(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1000));
        Assert.InRange(usual.PlaceFor(6_200, level: 12), 1, usual.Last);
        Assert.Equal(Amounts.Written(usual.At(usual.PlaceFor(6_200, level: 12))), ((Label)Stage.Root.Find("SelectedBuyIn")!).Shown);
    }

    /// <summary>At the table and on their way back from it, the chips aren't in the purse.</summary>
    [Fact, AlsoOtherServer]
    public void A_player_who_has_taken_all_their_chips_to_another_table_does_not_see_the_small_one()
    {
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, Wallet.Instance.Chips));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null && Wallet.Instance.Chips < 1_000, "the seat", 30);
        Assert.False(IsListed());
        GamesController.Instance.Active!.RequestLeave();
        Until(() =>
        {
            Assert.False(IsListed());
            return Wallet.Instance.Chips > 40_000;
        }, "the chips", 30);

        static bool IsListed() => TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Any(static table => table.SaloonId == 1000);
    }

    [Fact]
    public void Friends_bring_nobody_to_the_small_table_and_no_other_table_is_offered_there()
    {
        StartGame();
        SignIn();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Server.Switch("""{"switch":"bots","perTable":2}""");
        var small = bo.Sit(location: 1000, buyIn: 1_000);
        Until(() => FriendStatus.Of(bo.Id).InGame, "the friend at the small table", 10);
        Assert.Null(FriendStatus.Of(bo.Id).OpenTable);
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{small}" }));
        Wait(2);
        Assert.False(Shows($"{bo.Name} invites you to the table"));

        foreach (var saloon in (int[])[1000, 1001])
        {
            var table = TournamentManager.Instance.Tournaments.Single(table => table.SaloonId == saloon);
            TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
            Until(() => GamesController.Instance.Active is { Table.Seats.User: not null } active && active.Tournament == table, "the seat", 30);
            Wait(1);
            // The player can always switch between tables that are open already.
            Assert.Equal(saloon != 1000, Reachable("AddTable") is not null);
            var game = GamesController.Instance.Active!;
            Until(() => game.Table.Seats.Players.Count < game.Table.Seats.Size, "a free seat", 90);
            Assert.Equal(saloon != 1000, FriendStatus.HasRoom(game));
        }
    }

    [Fact]
    public void An_open_list_of_tables_drops_the_small_one_when_the_player_has_got_chips()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1200}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        PopupManager.Instance.Show(new CashGameChoice());
        Until(() => Shows("Table 1 of 6"), "the small table", 10);
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), "the buy-in", 30);
        PopupManager.Instance.Hide<StartCashGamePopup>();
        Until(() => Shows("Table 1 of 5"), "the other tables", 10);
    }

    [Fact]
    public void No_buy_in_follows_a_gift_that_the_player_has_claimed_at_a_table()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1200}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var table = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1000);
        SitDownAt(new(table, table.MinBuyin));
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => Wallet.Instance.ShownChips == 5_200, "the gift", 30);
        Wait(3);
        Assert.False(PopupManager.Instance.IsPopupOpen<StartCashGamePopup>());
    }
}
