using Quillfern.Engine.Ui;
using Quillfern.Game.Adverts;
using Quillfern.Game.Cheats;
using Quillfern.Game.GiftTrain;
using Quillfern.Game.Items;
using Quillfern.Game.Promotions;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.GiftTrain;

[AlsoOtherServer]
public sealed class GiftTrainPopupTests : GameTest
{
    private const string CLAIM = "rolling-offer/claim";

    private int m_FirstGift = ItemIds.GOLDEN_CARD_PACK;

    [Fact]
    public void Eight_wagons_are_emptied_by_eight_claims_however_fast_they_are_pressed()
    {
        Begin([.. Enumerable.Range(0, 8).Select(static i => Wagon(i, """ "bonusMeterTokenAmount":1,"""))]);
        var before = Wallet.Instance.Chips;
        for (var i = 0; i < 8; i++)
        {
            var wagon = $"TakeWagon{i}";
            Until(() => Reachable(wagon) is not null, wagon, 20);
            for (var k = 0; k < 4; k++) Reachable(wagon)?.Press();
        }
        Until(() => Shows("That was the last one."), "the end of the train", 30);
        Assert.Equal(before + 8_000, Wallet.Instance.Chips);
        Until(() => Wallet.Instance.ShownChips == before + 8_000, "the chips on the counter", 10);
    }

    /// <summary>At level 2, the merchant sells nothing but the train.</summary>
    [Fact]
    public void The_days_train_is_reached_with_the_second_level()
    {
        StartGame();
        SignIn();
        Assert.Null(Reachable("CartButton"));
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("CartButton");
        Until(() => PopupManager.Instance.IsPopupOpen<RollingOffersPopup>(), "the train", 10);
    }

    [Fact]
    public void On_Sundays_a_second_train_follows_the_empty_first_one_even_after_a_restart()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":2}""");
        Server.Switch("""{"switch":"event","kind":"specialTrain","day":"Sunday","startsIn":-86400,"seconds":259200}""");
        Enter();
        // The cart lists both trains.
        Assert.Equal(2, Stage.Root.Find<Pressable>().Count(static tile => tile is { Name: "DealTile", IsActiveInTree: true }));
        Stage.Root.Find<Pressable>().First(static tile => tile is { Name: "DealTile", IsActiveInTree: true }).Press();
        Until(() => Shows("First train"), "the first train", 20);
        for (var i = 0; i < 4; i++) Click($"TakeWagon{i}");
        Until(() => Shows("Second train"), "the second train", 20);
        Enter();
        Until(() => Shows("Second train") && Reachable("TakeWagon0") is not null, "the second train after a restart", 20);

        void Enter()
        {
            StartGame();
            UntilLobby();
            PutNewsAway();
            Click("CartButton");
        }
    }

    [Fact]
    public void The_cart_is_beside_a_table_while_there_is_a_deal()
    {
        Begin(Wagon(0));
        PopupManager.Instance.Top!.Dismiss();
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => Stage.Root.Find<TablePlaces>().Any() && Reachable("CartButton") is not null, "the cart", 30);
        Click("CartButton");
        Until(() => PopupManager.Instance.IsPopupOpen<RollingOffersPopup>(), "the train", 10);
        PopupManager.Instance.Top!.Dismiss();
        var train = RollingOffersManager.Instance.GetActiveController()!;
        _ = train.ClaimOffer(train.Offer.FirstUnclaimed!, withAdvert: false);
        Until(() => Reachable("CartButton") is null, "the empty place", 10);
    }

    [Fact]
    public void Developers_see_each_wagon_and_take_the_one_whose_turn_it_is()
    {
        Begin(Wagon(0), Wagon(1));
        var before = Wallet.Instance.Chips;
        User.Developer = true;
        PopupManager.Instance.Show<RollingOffersDebug>();
        var text = (Label)Stage.Root.Find("DebugText")!;
        Wait(1);
        ClickLink(text, "claim_");
        Until(() => text.Shown.Contains("[CLAIMED]", StringComparison.Ordinal), "the empty wagon", 20);
        Wait(2);
        Assert.Equal((before + 1_000, 1), (Wallet.Instance.Chips, Train.Offer.Unclaimed));
        Until(() => Wallet.Instance.ShownChips == before + 1_000, "the chips on the counter", 10);
    }

    [Fact]
    public void A_wagon_is_claimed_once_though_its_answer_takes_long_and_stays_when_it_is_refused()
    {
        Begin(Wagon(0), Wagon(1), Wagon(2));
        var before = Wallet.Instance.Chips;
        Server.Switch($$"""{"switch":"error","path":"{{CLAIM}}","messageCode":4711,"times":1}""");
        Click("TakeWagon0");
        Click("OkButton");
        Server.Switch($$"""{"switch":"hold","path":"{{CLAIM}}","times":1}""");
        Click("TakeWagon0");
        for (var i = 0; i < 10; i++)
        {
            Wait(0.5f);
            Stage.Root.Find<Button>().First(static button => button.Name == "TakeWagon0").Press();
        }
        Server.Switch($$"""{"switch":"release","path":"{{CLAIM}}"}""");
        Until(() => Reachable("TakeWagon1") is not null, "the second wagon", 20);
        Wait(2);
        Assert.Equal((before + 1_000, 2), (Wallet.Instance.Chips, Train.Offer.Unclaimed));
    }

    [Fact]
    public void A_press_on_a_wagon_tells_what_is_in_it_and_leads_to_a_page_that_tells_more()
    {
        Begin(Wagon(0), Wagon(1));
        Until(() => Reachable("TakeWagon0") is not null, "the train", 20);
        ClickAt(Stage.Screen.ToPixels(Stage.Root.Find("TakeWagon0")!.Parent!.ToWorld(new(0, 200))));
        Click("MoreInfoButton");
        using var browser = new HttpClient();
        Assert.Contains("wagon", Neighbour.Finish(() => browser.GetStringAsync(Host.Opened.Single())), StringComparison.Ordinal);
    }

    [Fact]
    public void The_names_of_five_kinds_of_goods_stay_on_their_wagon()
    {
        int[] things = [ItemIds.SPIN_TOKEN, ItemIds.GOLDEN_CARD_PACK, ItemIds.DIAMOND_CARD_PACK, ItemIds.CLASSIC_CHEST];
        var goods = things.Select(static item => $$"""{"type":"item","value":{{item}},"amount":1}""");
        Begin($$"""{"id":1,"index":0,"rewards":[{"type":"chips","value":10000,"amount":1},{{string.Join(',', goods)}}]}""");
        Until(() => Reachable("TakeWagon0") is not null, "the train", 20);
        var names = (Label)Stage.Root.Find("WagonAmount")!;
        Assert.Contains("10,000 + 1×", names.Shown, StringComparison.Ordinal);
        Assert.False(names.IsCut);
        Assert.InRange(names.PreferredSize.Y, 1, 120);
    }

    [Fact]
    public void Twelve_tickets_pay_both_gifts_in_order_also_when_the_game_ends_between_them()
    {
        Begin(Wagon(0, """ "bonusMeterTokenAmount":12,"""), Wagon(1));
        // The game is restarted while the server holds back the second gift.
        Click("TakeWagon0");
        Until(() => Shown(ItemIds.GOLDEN_CARD_PACK) == 1, "the first gift", 20);
        Server.Switch("""{"switch":"hold","path":"bonus-meter/bonus-meter-target-claim","times":1}""");
        Assert.Equal(0, Shown(ItemIds.DIAMOND_CARD_PACK));
        StartGame();
        UntilLobby();
        PutNewsAway();
        Server.Switch("""{"switch":"release","path":"bonus-meter/bonus-meter-target-claim"}""");
        Open();
        Until(() => Shown(ItemIds.DIAMOND_CARD_PACK) == 1, "the second gift", 20);
        Until(() => ShowsKey("TRAIN_ALL_GIFTS"), "the end of the meter", 20);
        Assert.Equal(1, Shown(ItemIds.GOLDEN_CARD_PACK));
    }

    /// <summary>The game asks for all this by itself, some seconds after the last press.</summary>
    [Theory]
    [InlineData("bonus-meter/bonus-meter-target-claim")]
    [InlineData("item/open-chest")]
    [InlineData("PromotionMessage/get-current-promotions")]
    public void A_waiting_sign_is_shown_while_what_follows_the_last_wagon_is_late(string late)
    {
        m_FirstGift = ItemIds.CLASSIC_CHEST;
        Begin(Wagon(0, """ "bonusMeterTokenAmount":4,"""));
        Until(() => Reachable("TakeWagon0") is not null, "the train", 20);
        Server.Switch($$"""{"switch":"hold","path":"{{late}}"}""");
        Click("TakeWagon0");
        Until(IsWaitingShown, "the sign", 20);
        Server.Switch($$"""{"switch":"release","path":"{{late}}"}""");
        Until(() => !IsWaitingShown(), "the answer", 5);

        bool IsWaitingShown() => Stage.Root.Find<Loader>().Any(static loader => loader.IsActiveInTree);
    }

    [Fact]
    public void An_empty_train_with_too_few_tickets_lets_the_player_go_and_stays_at_the_station()
    {
        Begin(Wagon(0, """ "bonusMeterTokenAmount":1,"""));
        Click("TakeWagon0");
        Until(() => Shows("That was the last one."), "the end of the train", 20);
        Click("CloseButton");
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 10);
        Assert.Equal(0, RollingOffersManager.Instance.GetActiveController()?.Offer.Unclaimed);
    }

    [Fact]
    public void The_merchant_sells_a_wagon_when_it_is_its_turn()
    {
        Begin(Wagon(0), Wagon(1, """ "packageId":1002,"bonusMeterTokenAmount":4,"""), Wagon(2));
        var before = Wallet.Instance.Chips;
        Click("TakeWagon0");
        Click("TakeWagon1");
        Click("PayButton");
        Until(() => Reachable("TakeWagon2") is not null, "the last wagon", 40);
        Assert.Equal(before + 1_000 + 110_000, Wallet.Instance.Chips);
        Until(() => Shown(ItemIds.GOLDEN_CARD_PACK) == 1, "the gift for its tickets in the inventory", 20);
    }

    [Fact]
    public void A_sold_wagon_makes_way_even_if_the_server_crashes_between_the_payment_and_the_goods()
    {
        Begin(Wagon(0, """ "packageId":1002,"bonusMeterTokenAmount":4,"""), Wagon(1));
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"store","answer":"late","times":1}""");
        Click("TakeWagon0");
        Click("PayButton");
        Until(() => (long)Server.Ledger(User.UserID)["payments"]! == 1, "the payment", 20);
        Server.Stop();
        Server.Start();
        Until(() => Wallet.Instance.Chips == before + 110_000, "the goods", 40);
        Until(() => Reachable("TakeWagon1") is not null, "the next wagon", 40);
        Until(() => Shown(ItemIds.GOLDEN_CARD_PACK) == 1, "the gift for the tickets", 20);
    }

    [Fact]
    public void A_wagon_can_be_bought_even_if_the_store_was_not_available_at_the_start()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        Begin(Wagon(0, """ "packageId":1002,"""));
        Click("TakeWagon0");
        Until(() => Shows("The cart is closed"), "why", 20);
        Click("OkButton");
        Server.Switch("""{"switch":"reset"}""");
        Click("TakeWagon0");
        Until(() => Reachable("PayButton") is not null, "the bill", 20);
    }

    [Fact]
    public void Each_advert_that_is_watched_to_its_end_opens_one_wagon()
    {
        var service = new Adverts();
        AdsController.Service = service;
        Begin([.. Enumerable.Range(0, 5).Select(static i => Wagon(i, """ "claimWithAds":true,"""))]);
        var before = Wallet.Instance.Chips;
        service.IsWatched = false;
        Click("TakeWagon0");
        Wait(2);
        Assert.Equal((1, 5, before), (service.Shown, Train.Offer.Unclaimed, Wallet.Instance.Chips));
        service.IsWatched = true;
        for (var i = 0; i < 5; i++) Click($"TakeWagon{i}");
        Until(() => Wallet.Instance.Chips == before + 5_000, "five loads", 20);
        Assert.Equal(6, service.Shown);
    }

    [Fact]
    public void Without_adverts_a_wagon_that_asks_for_one_is_free_and_a_train_of_such_wagons_does_not_come()
    {
        Begin(Wagon(0, """ "claimWithAds":true,"""), Wagon(1));
        Assert.True(Shows("Free"));
        Assert.False(Shows("Watch"));
        Click("TakeWagon0");
        Until(() => Reachable("TakeWagon1") is not null, "the second wagon", 20);
        Click("CloseButton");
        Order(Of(62, 9_000, Wagon(0, """ "claimWithAds":true,""")));
        var isTold = PromotionMessageManager.Instance.Refresh();
        Until(() => isTold.IsCompleted, "the other train", 20);
        Assert.Equal(61, Train.Offer.RollingOfferId);
    }

    [Fact]
    public void When_a_train_leaves_the_next_one_takes_its_place()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Order(Of(71, 1_000, Wagon(0)));
        Open();
        Order(Of(72, 2_000, Wagon(0), Wagon(1)));
        Assert.Equal(71, Train.Offer.RollingOfferId);
        // The game's clock runs ahead until the next answer corrects it.
        var wrong = TimeManager.Instance.ServerTime += 1_010_000;
        Until(() => TimeManager.Instance.ServerTime < wrong, "the right time", 10);
        Forward();
        Until(() => Stage.Root.Find<Button>().Any(static button => button.Name == "TakeWagon1"), "the second train", 20);
        Forward();
        Until(() => Shows("This train has left."), "the end of the second one", 20);
        Click("CloseButton");

        void Forward() => Server.Switch("""{"switch":"clock","forwardSeconds":1000}""");
    }

    [Fact]
    public void A_train_that_the_server_lists_early_comes_at_its_time()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Order(Of(81, 2_000, Wagon(0)));
        var start = Server.Now.ToUnixTimeSeconds() + 1_000;
        Server.Switch($$$"""
            {"switch":"answer","path":"PromotionMessage/get-current-promotions","times":1,"set":{"/promotions/0/startTime":{{{start}}}}}
            """);
        var isTold = PromotionMessageManager.Instance.Refresh();
        Until(() => isTold.IsCompleted, "the list", 20);
        Assert.Null(RollingOffersManager.Instance.GetActiveController());
        PassTime(1_001);
        Until(() => RollingOffersManager.Instance.GetActiveController() is not null, "the train", 5);
    }

    public override void Dispose()
    {
        AdsController.Service = null;
        base.Dispose();
    }

    private static RollingOfferController Train => RollingOffersManager.Instance.GetActiveController()!;
    private static long Shown(int item) => InventoryManager.Instance.GetShownAmount(item);

    /// <param name="own">Additional members of the wagon, as JSON.</param>
    private static string Wagon(int index, string own = "") => $$"""
        {"id":{{index + 1}},"index":{{index}},{{own}}"rewards":[{"type":"chips","value":1000,"amount":1}]}
        """;

    private string Of(int id, int seconds, params string[] wagons) => $$$"""
        {"messageId":{{{id + 500}}},"panelType":"ROLLING_OFFER","startTime":0,"endTime":{{{Server.Now.ToUnixTimeSeconds() + seconds}}},
         "rollingOfferId":{{{id}}},
        "rollingOfferTiles":[{{{string.Join(',', wagons)}}}],"bonusMeter":{"bonusMeterTargets":[
        {"target":4,"index":0,"bonusMeterTargetRewards":[{"type":"item","value":{{{m_FirstGift}}},"amount":1}]},
        {"target":8,"index":1,"bonusMeterTargetRewards":[{"type":"item","value":{{{ItemIds.DIAMOND_CARD_PACK}}},"amount":1}]}]}}
        """;

    private void Order(params string[] trains) => Server.Switch($$"""{"switch":"promotion","promotions":[{{string.Join(',', trains)}}]}""");

    private void Begin(params string[] wagons)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Order(Of(61, 10_000, wagons));
        Open();
    }

    private void Open()
    {
        _ = PromotionMessageManager.Instance.Refresh();
        Until(() => RollingOffersManager.Instance.GetActiveController() is not null, "the train", 20);
        RollingOffersManager.Instance.OpenPopup();
    }

    private sealed class Adverts : IAdsSdk
    {
        public bool IsWatched { get; set; }
        public int Shown { get; private set; }

        public Task Start() => Task.CompletedTask;
        public void SetUserId(string id) { }
        public void SetHasUserConsent(bool hasConsent) { }
        public Task<LoadedAd?> Load(AdUnit unit) => Task.FromResult<LoadedAd?>(new(1, "network"));

        public Task<bool> Show(AdUnit unit, string placement)
        {
            Shown++;
            return Task.FromResult(IsWatched);
        }
    }
}
