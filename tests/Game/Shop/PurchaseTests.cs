using System.Text.Json.Nodes;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Notices;
using Quillfern.Game.ScratchCards;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Accounts;
using Quillfern.Server.Purchases;

namespace Quillfern.Game.Tests.Shop;

public sealed class PurchaseTests : GameTest
{
    private const string PACK = "Buy1003";
    private const long PAID = 300_000;

    [Fact, AlsoOtherServer]
    public void Three_fast_clicks_and_many_log_ins_make_one_payment_each()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        for (var i = 0; i < 5; i++)
        {
            StartGame();
            UntilLobby();
        }
        OpenCart();
        Click(PACK);
        Until(() => Reachable("PayButton") is not null, "the bill", 10);
        var pay = Reachable("PayButton")!;
        for (var i = 0; i < 3; i++) pay.Press();
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 20);
        Assert.Equal((before + PAID, 1, 5_01), Owned());
    }

    [Fact]
    public void A_late_press_neither_pays_nor_opens_the_next_bill()
    {
        StartGame();
        SignIn();
        OpenCart();
        Click(PACK);
        Until(static () => PopupManager.Instance.Top is BillPopup { Active: true }, "the bill", 10);
        // The second half of a slow double click on the price tag.
        Wait(0.9f);
        PressAt("PayButton");
        Wait(1);
        Assert.Equal((0, 10_00), Owned() is var (_, payments, cents) ? (payments, cents) : default);

        Click("PayButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
        Until(static () => !PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the end of the thanks", 10);
        // The player wanted to go on, and hasn't seen yet that the thanks are over.
        Wait(0.5f);
        PressAt("Buy1001");
        Wait(1);
        Assert.IsType<ShopPopup>(PopupManager.Instance.Top);

        void PressAt(string button)
        {
            var pressed = Stage.Root.Find<Pressable>().Single(one => one.Name == button && one.IsActiveInTree);
            ClickAt(Stage.Screen.ToPixels(pressed.ToWorld(pressed.Box.Centre)));
        }
    }

    /// <summary>By its name in the store, the package could also be one of the usual packs of chips.</summary>
    [Fact]
    public void An_offer_stands_once_on_the_shelf_and_goes_when_its_time_is_over()
    {
        BeginWithOffer();
        OpenCart();
        Until(() => Shelved() == 1, "the offer", 10);
        Assert.DoesNotContain(ShopManager.Instance.GetProductList(ShopProductCurrencyType.Chips), static pack => pack.PackageId == 9001);
        Server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        CatchUpManager.Instance.Ask();
        Until(() => Shelved() == 0 && ShopManager.Instance.GetProductByPackageId(9001) is null, "the end of the offer", 10);

        int Shelved() => Stage.Root.Find<Pressable>().Count(static tag => tag is { Name: "Buy9001", IsActiveInTree: true });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_is_seen_only_if_the_server_sells_something_to_the_player(bool isBlocked)
    {
        if (isBlocked) Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/gameConfig/paymentBlocked":true}}""");
        BeginWithOffer();
        Assert.Equal(!isBlocked, Reachable("ChipsOfferLabel") is not null);
        OpenCart();
        Assert.Equal(!isBlocked, Reachable("Buy9001") is not null);
    }

    [Fact, AlsoOtherServer]
    public void A_receipt_is_announced_once_and_stays_among_the_letters()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        OpenCart();
        Click(PACK);
        Click("PayButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        // With so many chips, the player's purse has grown.
        Click("OnwardButton");
        Until(() => Receipt is { Shown: true } && !NotificationManager.Instance.IsLetterOpen, "the end of the letter", 40);
        Step();
        StartGame();
        UntilLobby();
        Until(() => Receipt is not null, "the letters", 10);
        Assert.True(Receipt!.Shown);
    }

    private static Notification? Receipt =>
        NotificationManager.Instance.GetNotifications().FirstOrDefault(static letter => letter.Title.Value == "Order 1 is paid");

    /// <summary>The server says only once that it has no store, so that a second request would open it.</summary>
    [Theory]
    [InlineData(404, false)]
    [InlineData(503, true)]
    public void Popups_ask_again_for_a_store_that_is_away_but_not_for_one_that_does_not_exist(int status, bool opens)
    {
        Server.Switch($$"""{"switch":"error","path":"store/products","times":1,"status":{{status}}}""");
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Poster" });
        Wait(2);
        Assert.Equal(opens, ShopManager.Instance.IsShopReady);
        Click("OkButton");
        OpenCart();
        Until(() => ShopManager.Instance.IsShopReady, "the store, for a player who wants to buy something", 10);
    }

    [Fact]
    public void The_bill_for_a_large_pack_of_chips_also_lists_what_else_is_in_it()
    {
        string[] packs =
        [
            Pack(1001, "0.99", ItemIds.CHIP_PACKS),
            Pack(1003, "4.99", ItemIds.CHIP_PACKS + 2, ItemIds.CLASSIC_CARD_PACK),
        ];
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/packageList":[{{string.Join(',', packs)}}]} }""");
        StartGame();
        SignIn();
        OpenCart();
        Click(PACK);
        Until(() => Reachable("PayButton") is not null, "the bill", 10);
        var lines = Stage.Root.Find<BillPopup>().Single().Find<Label>().Select(static label => label.Shown).ToArray();
        Assert.Contains(lines, static line => line.EndsWith(" extra", StringComparison.Ordinal));
        Assert.Contains(Reward.Preview(Prize.Item(ItemIds.CLASSIC_CARD_PACK)).Words.Value, lines);

        static string Pack(int id, string price, params int[] items) => new PackageData
        {
            PackageId = id,
            Sku = $"chipspack{id}",
            DollarPrice = price,
            Items = [.. items.Select(static item => new ItemWithAmount { ItemId = item })],
        }.ToJson().ToJsonString();
    }

    [Theory]
    [InlineData("cancel", "ShopTabs")]
    [InlineData("fail", "NotNowButton")]
    [InlineData("silent", "NotNowButton")]
    public void After_any_refusal_of_the_store_the_next_purchase_works(string answer, string next)
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Server.Switch($$"""{"switch":"store","answer":"{{answer}}","times":1}""");
        OpenCart();
        Click(PACK);
        Click("PayButton");
        Until(() => !PopupManager.Instance.IsPopupOpen<BillPopup>(), "the end of the payment", 140);
        if (answer == "cancel") Assert.IsType<ShopPopup>(PopupManager.Instance.Top);
        else Click(next);
        Assert.Equal((before, 0, 10_00), Owned());

        Click(PACK);
        Click("PayButton");
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 20);
        Assert.Equal((before + PAID, 1, 5_01), Owned());
    }

    [Fact]
    public void The_merchant_thanks_and_stamps_although_a_server_says_only_that_the_payment_counts()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        OpenCart();
        Buy(1);
        Server.Switch("""
            {"switch":"answer","path":"PaymentLog/log-payment",
             "remove":["/credited","/packageId","/rewards","/stampCard","/comfortPrice","/highestPricePoint"]}
            """);
        Buy(2);
        Assert.Equal(4_99, ShopManager.Instance.ComfortPrice);

        void Buy(int stamps)
        {
            Click(PACK);
            Click("PayButton");
            Until(static () => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
            Until(() => Wallet.Instance.ShownChips == before + stamps * PAID, "the chips on the counter", 20);
            Assert.Equal(stamps, StampCardManager.Instance.StampCardData.StampsEarned);
        }
    }

    [Fact]
    public void A_bill_that_cannot_be_written_closes_no_shop()
    {
        StartGame();
        SignIn();
        OpenCart();
        var bought = ShopManager.Instance.PurchaseProduct(new ShopProduct(new PackageData { Name = "EMPTY" }, null, 1));
        Until(() => bought is { IsCompleted: true, Result: false }, "the end of the purchase", 5);
        Expect(errors: 1);
        Click(PACK);
        Until(() => Reachable("PayButton") is not null, "the next bill", 5);
    }

    [Theory, AlsoOtherServer]
    [InlineData("""{"switch":"hold","path":"PaymentLog/log-payment"}""", """{"switch":"release","path":"PaymentLog/log-payment"}""")]
    [InlineData("""{"switch":"store","answer":"late","times":1}""", """{"switch":"reset"}""")]
    public void Goods_paid_for_before_the_game_was_killed_arrive_once_at_the_next_start(string trouble, string end)
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Server.Switch(trouble);
        OpenCart();
        Click(PACK);
        Click("PayButton");
        Until(() => Owned().Payments == 1, "the payment", 30);
        StartGame();
        Server.Switch(end);
        UntilLobby();
        Until(static () => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 30);
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 30);
        StartGame();
        UntilLobby();
        Wait(2);
        Assert.Equal((before + PAID, 1, 5_01), Owned());
        Assert.Equal(before + PAID, Wallet.Instance.Chips);
    }

    [Fact]
    public void Goods_arrive_by_themselves_if_the_store_answers_late()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"store","answer":"late","times":1}""");
        OpenCart();
        Click(PACK);
        Click("PayButton");
        Until(() => Reachable("OkButton") is not null, "the end of patience", 140);
        Server.Switch("""{"switch":"hold","path":"PaymentLog/log-payment"}""");
        // The next bill uses the remaining play money, though the goods are still on their way.
        Until(() => ShopManager.Instance.Purse!.Cents == 5_01, "what is left in the purse", 5);
        Assert.Equal(before, Wallet.Instance.Chips);
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, before + 1_000)));
        Click("Buy1001");
        Until(() => PopupManager.Instance.IsPopupOpen<BillPopup>(), "the second bill", 10);
        Server.Switch("""{"switch":"release","path":"PaymentLog/log-payment"}""");
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 60);
        Assert.False(PopupManager.Instance.IsPopupOpen<StillCountingPopup>());
        // With the chips that have arrived, the player no longer needs what is on the second bill.
        Assert.False(PopupManager.Instance.IsPopupOpen<BillPopup>());
        Assert.False(PopupManager.Instance.IsPopupOpen<OutOfCurrencyPopup>());
        Assert.Equal((before + PAID, 1, 5_01), Owned());
    }

    [Fact]
    public void A_purchase_whose_beginning_the_server_does_not_confirm_goes_on_without_a_warning()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"hold","path":"PaymentLog/log-payment","times":1}""");
        OpenCart();
        Click(PACK);
        Click("PayButton");
        Until(() =>
        {
            Assert.False(PopupManager.Instance.IsPopupOpen<ConnectionPopup>());
            return Wallet.Instance.ShownChips == before + PAID;
        }, "the chips on the counter", 60);
        Assert.Equal((before + PAID, 1, 5_01), Owned());
    }

    [Fact]
    public void The_shelves_fill_after_a_late_start_of_the_store_though_the_player_has_reached_a_new_level()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        StartGame();
        SignIn();
        Server.Ask(server => server.Purse.GainExperience((int)User.UserID, Levels.XpNeeded(1)));
        CatchUpManager.Instance.Ask();
        Until(static () => User.Level == 2, "the new level", 10);
        PutNewsAway();
        Server.Switch("""{"switch":"reset"}""");
        OpenCart();
    }

    [Theory]
    [InlineData("Scratch_ruby")]
    [InlineData("BuyKeyButton")]
    [InlineData("CalendarMain")]
    public void After_a_late_start_of_the_store_all_places_that_sell_something_have_their_prices(string button)
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":3,"progress":{} }""");
        // The player needs another key for the vault and for the door of a missed day.
        foreach (var key in (ReadOnlySpan<int>)[ItemIds.VAULT_KEY, ItemIds.HOUSE_KEY])
            Assert.True(Server.Ask(server => server.Purse.TryTake((int)User.UserID, Prize.Item(key))));
        StartGame();
        UntilLobby();
        PutNewsAway();
        Server.Switch("""{"switch":"reset"}""");
        if (button == "Scratch_ruby") ScratchCardManager.OpenKiosk();
        else if (button == "BuyKeyButton") PopupManager.Instance.Show<VaultPopup>();
        else
        {
            Click("CalendarButton");
            Click("CalendarDay1");
        }
        Until(() => Stage.Root.Find(button) is Button { Icon: not null }, "the price", 20);
    }

    /// <summary>The store has never answered, or it has just taken money and its answer was lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void While_nobody_knows_what_is_in_the_purse_a_failed_purchase_names_no_amount(bool hasPaid)
    {
        const string away = """{"switch":"error","path":"store/products","status":503}""";
        if (!hasPaid) Server.Switch(away);
        StartGame();
        SignIn();
        if (hasPaid)
        {
            OpenCart();
            Server.Switch("""{"switch":"store","answer":"late","times":1}""");
            Click(PACK);
            Server.Switch(away);
            Click("PayButton");
            Click("OkButton");
        }
        _ = ShopManager.Instance.PurchaseProduct(new ShopProduct(new PackageData { Name = "SHOP_CHIPS_1", DollarPrice = "0.99" }, null, 1));
        Until(() => ShowsKey("SHOP_INITIALIZATION_FAILED_MESSAGE"), "that the merchant doesn't answer", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<PurchaseFailedPopup>());
    }

    [Fact]
    public void A_purchase_that_got_no_answer_does_not_claim_the_next_payment()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        OpenCart();
        foreach (var answer in (ReadOnlySpan<string>)["silent", "late"])
        {
            Server.Switch($$"""{"switch":"store","answer":"{{answer}}","times":1}""");
            Click(PACK);
            Click("PayButton");
            Until(() => !PopupManager.Instance.IsPopupOpen<BillPopup>(), "the end of the payment", 140);
            Assert.Equal(answer == "silent", PopupManager.Instance.IsPopupOpen<PurchaseFailedPopup>());
            if (answer == "silent") Click("NotNowButton");
        }
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 30);
        Assert.Equal((before + PAID, 1, 5_01), Owned());
    }

    [Fact]
    public void A_player_with_too_few_chips_is_offered_two_sufficient_packs()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":20000}""");
        StartGame();
        UntilLobby();
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        Assert.False(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, 20_000)));
        var need = new OutOfCurrency(ShopProductCurrencyType.Chips, 50_000);
        Assert.True(ShopManager.Instance.HelpOut(need));
        PopupManager.Instance.Top!.Dismiss();
        Assert.IsType<ShopPopup>(PopupManager.Instance.Top);
        PopupManager.Instance.Top.Dismiss();
        // A press on a counter leads to its own currency, and not to the one that is missing.
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, 1_000_000)));
        Until(() => Reachable("Buy1055") is not null, "a pack of board money", 10);
        var counter = Stage.Root.Find("ChipCounter")!;
        ClickAt(Stage.Screen.ToPixels(counter.ToWorld(counter.Box.Centre)));
        Until(() => PopupManager.Instance.Top is ShopPopup && Reachable("Buy1001") is not null, "the packs of chips", 10);
        PopupManager.Instance.Top!.Dismiss();
        // The counter doesn't show the latest winnings yet, so the text mustn't count them either.
        var won = Wallet.Instance.Hold(1_000);
        Assert.True(ShopManager.Instance.HelpOut(need));
        Until(() => Shows("31,000"), "what is missing by the counter", 10);
        won.Dispose();
        Until(() => Shows("30,000") && Reachable("Buy1002") is not null, "two packs", 10);
        // Free chips are offered, too.
        Assert.NotNull(Reachable("FreeChipsElsewhere"));
        Click("Buy1001");
        Click("PayButton");
        Until(() => Wallet.Instance.ShownChips == 70_000, "the chips on the counter", 20);
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 10);
        // No pack holds as many chips as this, so none may be called "Just enough".
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, 90_000_000)));
        Until(() => Shows("Best value"), "the largest pack", 10);
        Assert.False(Shows("Just enough"));
        // The player has too little play money for this pack. The bill says how much is missing.
        Click("Buy1007");
        Until(() => Shows("Still needed"), "the missing play money", 10);
        Assert.Null(Reachable("PayButton"));
    }

    [Fact]
    public void The_cart_opens_at_its_last_tab_even_if_it_is_still_open()
    {
        StartGame();
        SignIn();
        OpenCart();
        PopupManager.Instance.Show(new ShopVisit(ShopProductCurrencyType.HalvestraMoney));
        for (var i = 0; i < 2; i++)
        {
            PopupManager.Instance.Show(new ShopVisit());
            Until(() => Reachable("Buy1051") is not null, "the packs of board money", 10);
            PopupManager.Instance.Hide<ShopPopup>();
        }
    }

    [Fact, AlsoOtherServer]
    public void A_player_who_buys_chips_while_they_choose_their_buy_in_sees_that_they_have_enough()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":9000}""");
        StartGame();
        UntilLobby();
        Until(() => ShopManager.Instance.IsShopReady, "the shelves", 20);
        Click("PlayButton");
        Click("SelectButton");
        Until(() => Stage.Root.Find("SelectedBuyIn") is not null, "the buy-in", 10);
        while (Stage.Root.Find("SelectedBuyIn")!.Grey == 0) Click("PlusButton");
        Click("PlayButton");
        Click("Buy1001");
        Click("PayButton");
        Until(() => Stage.Root.Find("SelectedBuyIn")!.Grey == 0, "a buy-in that they can afford", 30);
    }

    [Fact]
    public void A_player_who_plays_over_midnight_can_spend_the_play_money_of_the_new_day()
    {
        BeginWithPlayMoney(450);
        OpenCart();
        Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Click(PACK);
        Click("PayButton");
        Until(() => Owned() is (_, 1, 51), "the payment", 20);
    }

    [Fact]
    public void A_player_who_runs_out_of_chips_after_midnight_is_offered_what_they_can_afford_on_the_new_day()
    {
        BeginWithPlayMoney(50);
        Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, Wallet.Instance.Chips + 1_000)));
        Click("Buy1001");
        Until(() => Reachable("PayButton") is not null, "a bill that they can pay", 10);
    }

    [Fact]
    public void Play_money_grows_at_midnight_while_the_player_stays()
    {
        BeginWithPlayMoney(50);
        PassTime(86_400);
        Until(() => ShopManager.Instance.Purse?.Cents == 150, "the play money of the new day", 10);
    }

    [Fact]
    public void The_servers_note_under_prices_is_shown_in_full()
    {
        const string line = "Nothing here costs real money, and nothing can be turned into it.";
        Server.Switch("""
            {"switch":"answer","path":"config/get-config","set":{
            "/gameConfig/showPurchaseWindowDisclaimer":true,"/gameConfig/purchaseWindowDisclaimerLanguageKey":"PLAY_MONEY_ONLY"}}
            """);
        StartGame();
        SignIn();
        OpenCart();
        Click(PACK);
        Until(() => PopupManager.Instance.Top is BillPopup, "the bill", 20);
        AssertWhole();
        Click("LeaveItButton");
        Until(() => Reachable(PACK) is not null, "the shelves again", 10);
        PopupManager.Instance.Show<ScratchCardShopPopup>();
        Until(() => PopupManager.Instance.Top is ScratchCardShopPopup, "the kiosk", 20);
        AssertWhole();

        void AssertWhole()
        {
            Until(() => PopupManager.Instance.Top!.Find<Label>().Any(static label => label.Shown.Contains(line, StringComparison.Ordinal)), "the line", 10);
            Assert.All(PopupManager.Instance.Top!.Find<Label>().Where(static label => label.Text.ToString().Contains(line, StringComparison.Ordinal)),
                static label => Assert.False(label.IsCut));
        }
    }

    /// <summary>Starts the game with a new player who has this many cents of play money.</summary>
    private void BeginWithPlayMoney(int cents)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"store","userId":{{User.UserID}},"cents":{{cents}}}""");
        StartGame();
        UntilLobby();
        Until(() => ShopManager.Instance.Purse?.Cents == cents, "the play money", 20);
    }

    /// <summary>Starts the game with a server that has an offer for the player at the log-in.</summary>
    private void BeginWithOffer()
    {
        var package = new PackageData { PackageId = 9001, Sku = "chipsoffer", DollarPrice = "1.99", Items = [new() { ItemId = ItemIds.CHIP_PACKS + 2 }] };
        var offer = new OfferData { Package = package, ShopTab = [OfferData.CHIPS_TAB], Duration = 3_600, DurationStartTime = Server.Now.ToUnixTimeSeconds() };
        Server.Switch($$"""{"switch":"answer","path":"config/get-game-data","set":{"/offer":{{offer.ToJson()}}} }""");
        StartGame();
        SignIn();
        PutNewsAway();
    }

    private void OpenCart()
    {
        Click("MoreButton");
        Until(() => Reachable(PACK) is not null, "the shelves", 20);
    }

    private (long Chips, long Payments, int PlayMoney) Owned()
    {
        var player = (int)User.UserID;
        return Server.Ask(game =>
        {
            var ledger = new JsonObject();
            game.Features.Get<PurchasesFeature>()!.Audit(player, ledger);
            return (game.Purse.Of(player).Chips, (long)ledger["payments"]!, (int)ledger["playMoney"]!);
        });
    }
}
