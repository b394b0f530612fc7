using Quillfern.Game.Boardwalk;
using Quillfern.Game.FreeBonus;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.FreeBonus;

public sealed class FreeChipsTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void Free_chips_are_paid_once_whatever_the_connection_does()
    {
        Begin();
        var (before, gift) = (Wallet.Instance.Chips, FreeBonusManager.Instance.GetReward(FreeBonusChannel.Chips));
        Click("FreeChips");
        Server.Switch("""{"switch":"error","path":"BonusCollect/collect-bonus","messageCode":4711,"times":1}""");
        Click("CollectChips");
        Click("OkButton");
        Assert.Equal(before, Wallet.Instance.Chips);

        Server.Switch("""{"switch":"hold","path":"BonusCollect/collect-bonus","times":1}""");
        Click("CollectChips");
        Wait(1);
        Click("CloseButton");
        Until(() => Reachable("MenuButton") is not null, "the lobby", 10);
        Server.Switch("""{"switch":"release","path":"BonusCollect/collect-bonus"}""");
        Until(PopupManager.Instance.IsPopupOpen<RewardPopup>, "the banner", 10);
        Assert.True(PopupManager.Instance.Top!.Dims == 0, "The banner darkens the lobby.");
        Until(() => Wallet.Instance.ShownChips == before + gift, "the chips on the counter", 20);

        Assert.Null(Reachable("FreeChips"));
        Click("FreeHalvestraMoney");
        Until(() => Shows("03:59:"), "the time of the next one", 10);
        Assert.Null(Reachable("CollectChips"));
        Server.Switch("""{"switch":"clock","forwardSeconds":14400}""");
        StartGame();
        UntilLobby();
        Assert.True(FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips));
        Assert.Equal(before + gift, Wallet.Instance.Chips);
        UserEvents.OnLevelChanged.Raise(4, 3);
        Assert.InRange(FreeBonusManager.Instance.GetReward(FreeBonusChannel.Chips), gift + 1, long.MaxValue);
    }

    [Fact]
    public void Both_buckets_can_be_taken_without_waiting_for_the_first_banner()
    {
        Begin();
        var money = User.HalvestraMoney;
        Click("FreeChips");
        Click("CollectChips");
        Until(PopupManager.Instance.IsPopupOpen<RewardPopup>, "the banner", 10);
        Until(() => Reachable("CollectHalvestraMoney") is not null, "the second bucket", 0.5f);
        Click("CollectHalvestraMoney");
        Until(() => User.HalvestraMoney > money, "the board money", 1);
        Until(() => Wallet.Instance.ShownBoardMoney == User.HalvestraMoney && Wallet.Instance.ShownChips == Wallet.Instance.Chips, "both counters", 10);
    }

    [Fact]
    public void The_lobby_lights_up_when_the_well_closes_even_if_the_banner_is_still_there()
    {
        Begin();
        Click("FreeChips");
        Click("CollectChips");
        Until(PopupManager.Instance.IsPopupOpen<RewardPopup>, "the banner", 10);
        Click("CloseButton");
        Until(() => Reachable("MenuButton") is not null, "the lobby", 10);
        Assert.True(PopupManager.Instance.IsPopupOpen<RewardPopup>());
    }

    [Fact]
    public void A_server_that_gives_only_chips_has_one_well()
    {
        Server.Switch("""
            {"switch":"answer","path":"config/get-game-data","set":{"/bonusCollectList":[{"startTime":"0","endTime":"7","reward":{"chips":5000}}]} }
            """);
        Begin();
        Assert.Null(Reachable("FreeHalvestraMoney"));
        Click("FreeChips");
        Click("CollectChips");
        Until(() => Reachable("CollectChips") is null && Shows("03:59:"), "the time of the next ones", 20);
        Assert.Single(Stage.Root.Find<FreeBonusShopItem>());
    }

    [Fact]
    public void Free_chips_can_be_claimed_at_a_table()
    {
        Begin();
        Server.Switch("""{"switch":"bots","perTable":3}""");
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
        var (before, gift) = (Wallet.Instance.Chips, FreeBonusManager.Instance.GetReward(FreeBonusChannel.Chips));
        Click("FreeChips");
        Click("CollectChips");
        Until(() => Wallet.Instance.ShownChips == before + gift, "the chips on the counter", 20);
        Assert.Null(Reachable("FreeChips"));
    }

    [Fact]
    public void The_counter_shows_what_is_won_and_paid_on_a_server_that_never_sends_a_balance()
    {
        Server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        Server.Switch("""{"switch":"bots","perTable":3,"break":true}""");
        Begin();
        var before = Wallet.Instance.ShownChips;
        var chips = before + FreeBonusManager.Instance.GetReward(FreeBonusChannel.Chips);
        Click("FreeChips");
        Click("CollectChips");
        Until(() => Wallet.Instance.Chips == chips, "the new balance", 20);
        // The gift is still on its way to the counter.
        Assert.Equal(before, Wallet.Instance.ShownChips);
        Until(() => Wallet.Instance.ShownChips == chips, "the gift", 20);
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => Wallet.Instance.ShownChips == chips - 10_000, "the buy-in", 30);
        GamesController.Instance.Active!.RequestLeave();
        Until(() => Wallet.Instance.ShownChips == chips, "the way home", 30);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 960)]
    public void On_the_board_the_tab_for_free_chips_hides_during_a_roll(int width, int height)
    {
        Begin();
        Click("BoardButton");
        Stage.Resize(width, height);
        Until(() => Reachable("FreeChips") is not null, "the tab", 10);
        BoardwalkEvents.OnLockBoardStateChanged.Raise(true);
        Wait(1);
        Assert.Null(Reachable("FreeChips"));
        BoardwalkEvents.OnLockBoardStateChanged.Raise(false);
        Until(() => Reachable("FreeChips") is not null, "the tab again", 10);
    }

    /// <summary>Starts the game with the first level that has tabs for free gifts.</summary>
    private void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
    }
}
