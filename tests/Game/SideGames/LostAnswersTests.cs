using Quillfern.Game.Bailout;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.Game.Shop;
using Quillfern.Game.Tower;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.SideGames;

/// <summary>
/// Tests requests of the small games that are refused or answered late: the player can close the window, and nothing is charged or paid
/// twice.
/// </summary>
public sealed class LostAnswersTests : GameTest
{
    /// <param name="floors">The number of floors climbed before the request; -1 if the climb hasn't begun.</param>
    /// <param name="change">The expected change of the player's chips.</param>
    [Theory]
    [InlineData("tower/start-round", -1, "TowerMain", -200)]
    [InlineData("tower/select-tile", 0, "TowerCard0", 0)]
    [InlineData("tower/cash-out", 1, "TowerMain", 250)]
    public void A_failed_or_late_request_in_the_tower_costs_nothing_extra(string path, int floors, string button, long change)
    {
        Begin("""{"switch":"account","userId":{0},"level":3}""", """{"switch":"tower","userId":{0},"safe":[[0],[0],[0],[0],[0]]}""");
        Open();
        Click("Stake200");
        if (floors >= 0)
        {
            Click("TowerMain");
            Until(() => TowerManager.Instance.CurrentRound is not null, "the climb", 20);
        }
        if (floors > 0)
        {
            Click("TowerCard0");
            Until(() => TowerManager.Instance.CurrentRound?.Row == 1, "the first floor", 20);
            Until(() => Reachable("TowerCard0") is not null, "the second floor", 20);
        }
        Spoil(path, button, "CloseSideGame", change);
        Open();
        Until(() => Reachable(TowerManager.Instance.CurrentRound is null ? "TowerMain" : "TowerCard0") is not null, "the tower as it was left", 20);
        Until(() => TowerManager.Instance.CurrentRound?.Row == path switch { "tower/start-round" => 0, "tower/select-tile" => 1, _ => null },
            "the right floor", 20);
    }

    [Fact]
    public void A_failed_or_late_spin_with_a_token_costs_one_token()
    {
        Begin("""{"switch":"wheel","userId":{0},"slice":1}""", $$"""{"switch":"give","userId":{0},"itemId":{{ItemIds.SPIN_TOKEN}},"amount":2}""");
        Until(() => ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN) is { } token
            && SpinningWheelManager.Instance.GetSpinningWheelItem(token) is not null, "the wheel", 30);
        PopupManager.Instance.Show(SpinningWheelManager.Instance.GetSpinningWheelItem(ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN)!)!);
        Spoil("BonusSpin/consume-token", "SpinButton", null, null);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.SPIN_TOKEN) == 1, "the token that is left", 20);
    }

    [Fact]
    public void Chips_for_broke_players_are_paid_once_after_a_failed_or_late_request()
    {
        Begin("""{"switch":"account","userId":{0},"chips":1000}""");
        var house = FreeCurrencyManager.Instance;
        Server.Switch("""{"switch":"error","path":"bailout/claim-bailout-chips","messageCode":4711,"times":1}""");
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        // With the chips from the merchant or the well, the player would have too many for those of the house.
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, 2_000)));
        Until(() => Reachable("ClaimButton") is not null, "the offer", 20);
        Assert.Null(Reachable("FreeChipsElsewhere"));
        Click("ClaimButton");
        Click("OkButton");
        Assert.Equal(1_000, Owned);

        Server.Switch("""{"switch":"hold","path":"bailout/claim-bailout-chips","times":1}""");
        foreach (var _ in (ReadOnlySpan<int>)[1, 2])
        {
            PopupManager.Instance.Show(new BailoutOffer(house.BailoutLimit));
            Click("ClaimButton");
            Wait(1);
        }
        Server.Switch("""{"switch":"release","path":"bailout/claim-bailout-chips"}""");
        Until(() => Wallet.Instance.ShownChips == 6_000, "the gift on the counter", 20);
        PutNewsAway();
        Assert.Equal((6_000, 6_000), (Owned, Wallet.Instance.ShownChips));

        PopupManager.Instance.Show(new BailoutOffer(house.BailoutLimit));
        Wait(1);
        Assert.Null(Reachable("ClaimButton"));
        // The player can still collect free chips elsewhere. Only when these are gone, too, does the window lead to the shop.
        Click("FreeChipsElsewhere");
        Click("CollectChips");
        Until(() => Owned > 6_000, "the chips from the well", 20);
        PutNewsAway();
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PopupManager.Instance.Show(new BailoutOffer(house.BailoutLimit));
        Click("VisitShop");
        Until(() => PopupManager.Instance.IsPopupOpen<ShopPopup>(), "the shop", 10);

        // Restarting the game doesn't shorten the wait for the next free chips.
        StartGame();
        UntilLobby();
        PutNewsAway();
        PopupManager.Instance.Show(new BailoutOffer(house.BailoutLimit));
        Until(() => Reachable("VisitShop") is not null, "the offer", 20);
        Assert.Null(Reachable("ClaimButton"));
    }

    [Fact]
    public void A_player_who_has_to_wait_for_chips_of_the_house_is_shown_how_long_after_each_roll()
    {
        const string POOR = """{"switch":"account","userId":{0},"chips":1000}""";
        Begin(POOR);
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => Owned == 6_000, "the gift", 20);
        Server.Switch(POOR.Replace("{0}", $"{User.UserID}", StringComparison.Ordinal));
        StartGame();
        UntilLobby();
        PutNewsAway();
        for (var roll = 0; roll < 2; roll++)
        {
            FreeCurrencyManager.Instance.OfferBailout();
            Until(() => Reachable("FreeChipsElsewhere") is not null, "the offer", 20);
            Assert.Null(Reachable("ClaimButton"));
            PopupManager.Instance.HideAllPopups(closeAll: true);
        }

        // A player at a table would lose their seat before the next free chips are due. So they are offered packs of chips.
        var table = TournamentManager.Instance.Tournaments.First(static table => table.SaloonId == 1001);
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        SeatChecks.SitDown(table, BuyInRange.Of(table), table.MinBuyin, static _ => { }, static () => true);
        Until(() => PopupManager.Instance.IsPopupOpen<OutOfCurrencyPopup>(), "the merchant", 5);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        SeatChecks.SitDown(table, BuyInRange.Of(table), table.MinBuyin, static _ => { });
        Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "the house's help and its time", 5);

        // Without play money, the packs are no help.
        Server.Switch($$"""{"switch":"store","userId":{{User.UserID}},"cents":0}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        SeatChecks.SitDown(table, BuyInRange.Of(table), table.MinBuyin, static _ => { }, static () => true);
        Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "the house's help", 5);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_broke_player_is_offered_help_once_in_the_lobby_unless_news_before_it_have_brought_chips(bool becomesRich, int offers)
    {
        Begin("""{"switch":"account","userId":{0},"chips":1000}""");
        using (PopupManager.Instance.HoldQueue())
        {
            for (var i = 0; i < 2; i++) GamesControllerEvents.OnLeftForGood.Raise();
            if (becomesRich)
            {
                _ = FreeBonusManager.Instance.CollectBonus(FreeBonusChannel.Chips);
                Until(() => !FreeCurrencyManager.Instance.CanShowBailout, "the chips", 20);
            }
        }
        var shown = 0;
        for (var quiet = 0; quiet < 4; quiet++)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not BailoutPopup offer) continue;
            shown++;
            offer.Dismiss();
        }
        Assert.Equal(offers, shown);
    }

    [Fact]
    public void A_player_who_lacks_chips_is_led_to_those_of_the_house_as_soon_as_they_are_ready()
    {
        Begin("""{"switch":"account","userId":{0},"chips":1000}""");
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => Owned == 6_000, "the gift", 20);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":1000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, 2_000)));
        Until(() => ShowsKey("TO_THE_WELL"), "the way to the well", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":600}""");
        // Any answer brings the server's time.
        _ = ServerNotices.Instance.Fetch();
        Until(() => ShowsKey("BAILOUT_TITLE"), "the way to the house's chips", 10);
        Click("FreeChipsElsewhere");
        Click("ClaimButton");
        Until(() => Owned == 6_000, "the second gift", 20);
    }

    [Fact]
    public void A_letter_at_a_table_does_not_promise_the_chips_of_the_house_before_their_time()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        Begin("""{"switch":"account","userId":{0},"chips":1000}""");
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        Until(() => Owned == 6_000, "the gift", 20);
        PutNewsAway();
        TournamentManager.Instance.AutoTopOff = false;
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        // After the first blind, the player has too few chips at the table as well.
        Until(() =>
        {
            if (Reachable("FoldButton") is not null) Click("FoldButton");
            return SceneName == SceneNames.POKER_SCENE && FreeCurrencyManager.Instance.CanShowBailout;
        }, "a blind", 180);
        FreeCurrencyManager.Instance.OfferBailout();
        Until(() => ShowsKey("BAILOUT_COMES_SOON"), "the letter", 30);
    }

    private long Owned => Server.Ask(game => game.Purse.Of((int)User.UserID)).Chips;

    /// <param name="close">The button by which the player leaves before the answer; null if they can't.</param>
    /// <param name="change">The expected change of the player's chips; null if it depends on luck.</param>
    private void Spoil(string path, string button, string? close, long? change)
    {
        var before = Owned;
        Server.Switch($$"""{"switch":"error","path":"{{path}}","messageCode":4711,"times":1}""");
        Click(button);
        Click("OkButton");
        Assert.Equal(before, Owned);

        Server.Switch($$"""{"switch":"hold","path":"{{path}}","times":1}""");
        Click(button);
        Wait(1);
        if (close is not null)
        {
            Click(close);
            Assert.False(PopupManager.Instance.IsAPopupOpen);
        }
        Server.Switch($$"""{"switch":"release","path":"{{path}}"}""");
        Wait(2);
        PutNewsAway();
        if (change is { } right) Until(() => Owned == before + right, "what it costs or brings", 20);
        Until(() => Wallet.Instance.ShownChips == Owned, "the right chips on the counter", 20);
    }

    private void Begin(params string[] switches)
    {
        StartGame();
        SignIn();
        foreach (var order in switches) Server.Switch(order.Replace("{0}", $"{User.UserID}", StringComparison.Ordinal));
        StartGame();
        UntilLobby();
        PutNewsAway();
        DeleteLetters();
    }

    private void Open()
    {
        Click("SideGamesButton");
        Click("SideGame_tower/card_lit");
        // The window must have finished sliding in.
        Wait(1);
    }
}
