using Quillfern.Engine.Ui;
using Quillfern.Game.News;
using Quillfern.Game.Notices;
using Quillfern.Game.Promotions;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Promotions;

public sealed class DealTests : GameTest
{
    private const int DOUBLE = 3101, WEEKEND = 3102, EVENING = 3201, HOUR = 60 * 60;

    [Fact, AlsoOtherServer]
    public void A_deals_time_goes_on_during_restarts_and_an_open_bill_can_still_be_paid_afterwards()
    {
        Begin($$"""
            {"messageId":1,"endTime":9999999999,"duration":{{HOUR}},"title":"DEAL_DOUBLE","languageKeyLabel":"DEAL_DOUBLE_TEXT",
             "packages":["{{DOUBLE}}"]}
            """);
        Until(() => Reachable($"BuyDeal{DOUBLE}") is not null, "the deal", 10);
        Assert.True(Shows("00:5") || Shows("01:0"));
        Click("DealInfo");
        Click("MoreInfoButton");
        using (var browser = new HttpClient())
            Assert.Contains("cards", Neighbour.Finish(() => browser.GetStringAsync(Host.Opened.Single())), StringComparison.Ordinal);
        Key(Engine.Input.Key.Escape);
        Assert.Null(Reachable("MoreInfoButton"));
        Assert.NotNull(Reachable($"BuyDeal{DOUBLE}"));
        var end = DealManager.Instance.Bargains.Single().EndsAt;
        Until(() => !IsAsking, "the server to hear that they have seen it", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":1800}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("CartButton");
        // In tests, the game's clock is some seconds ahead of the server's.
        Assert.InRange(DealManager.Instance.Bargains.Single().EndsAt, end - 60, end + 60);

        var before = Wallet.Instance.Chips;
        Click($"BuyDeal{DOUBLE}");
        Until(() => Reachable("PayButton") is not null, "the bill", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":1900}""");
        Click("PayButton");
        Until(() => Wallet.Instance.ShownChips == before + 600_000, "the chips on the counter", 20);
        Until(() => !PopupManager.Instance.IsPopupOpen<DealPopup>(), "the end of the deal", 10);
        Assert.Empty(DealManager.Instance.Deals);
    }

    [Fact, AlsoOtherServer]
    public void A_deal_goes_when_its_goods_arrive_after_a_lost_answer()
    {
        Begin($$"""{"messageId":1,"endTime":9999999999,"title":"DEAL_DOUBLE","languageKeyLabel":"DEAL_DOUBLE_TEXT","packages":["{{DOUBLE}}"]}""");
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"store","answer":"late","times":1}""");
        Click($"BuyDeal{DOUBLE}");
        Click("PayButton");
        Until(() => Reachable("OkButton") is not null, "the end of patience", 140);
        Assert.True(PopupManager.Instance.IsPopupOpen<DealPopup>());
        Until(() => Wallet.Instance.Chips == before + 600_000, "the goods", 60);
        Until(() => !PopupManager.Instance.IsPopupOpen<DealPopup>(), "the end of the deal", 10);
    }

    [Fact]
    public void A_player_who_has_bought_one_of_150_finds_149_now_and_after_the_next_start_and_sees_the_other_deals()
    {
        var now = Server.Now.ToUnixTimeSeconds();
        Begin($$"""
            {"messageId":1,"panelType":"LIMITED_AMOUNT","startTime":{{now - 1}},"endTime":{{now + 1000 * HOUR}},"label":"DEAL_WEEKEND",
             "languageKeyLabel":"DEAL_WEEKEND_TEXT","packages":["{{WEEKEND}}"],"limitedTimeScheduleId":7,"limitedAmount":{} },
            {"messageId":2,"panelType":"MESSAGE_PROMO","endTime":9999999999,"title":"MERCHANTS_CART","languageKeyLabel":"PLAY_MONEY_ONLY"}
            """);
        Click("BuyLimited");
        Assert.Equal(150, PromotionMessageManager.Instance.CountOf(1));
        Click("PayButton");
        Until(() => PromotionMessageManager.Instance.CountOf(1) == 149, "one fewer", 20);
        Until(() =>
        {
            if (PopupManager.Instance.Top is PurchaseThanksPopup or LimitedOffersPopup) PopupManager.Instance.Top.Dismiss();
            return PopupManager.Instance.IsPopupOpen<MessagePopup>();
        }, "the merchant's message", 20);
        StartGame();
        UntilLobby();
        Assert.Equal(149, PromotionMessageManager.Instance.CountOf(1));

        // The server's number comes before the game's own, which may be too low: goods that arrive late are counted twice.
        Server.Ask(static game => game.Database.Execute($"UPDATE promotion_left SET amount = 150"));
        _ = PromotionMessageManager.Instance.Refresh();
        Until(() => PromotionMessageManager.Instance.CountOf(1) == 150, "the server's number", 5);

        // Some servers don't count what a player has bought. The game then does.
        Server.Ask(static game => game.Database.Execute($"DELETE FROM promotion_left"));
        StartGame();
        UntilLobby();
        Assert.Equal(149, PromotionMessageManager.Instance.CountOf(1));
    }

    [Fact]
    public void A_message_that_says_the_same_as_an_article_leaves_no_letter_about_it()
    {
        Server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.VAULT_MULTIPLIER}}","startsIn":0,"seconds":{{24 * HOUR}}}""");
        Begin("""{"messageId":1,"panelType":"MESSAGE_PROMO","endTime":9999999999,"title":"NEWS_VAULT_TITLE","languageKeyLabel":"NEWS_VAULT_BODY"}""");
        Until(static () => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the message", 20);
        Assert.Contains(AnnouncementManager.Instance.Announcements, static news => news.Body == "NEWS_VAULT_BODY");
        Assert.DoesNotContain(NotificationManager.Instance.GetNotifications(), static letter => letter.Title == Text.Key("NEWS_VAULT"));
    }

    [Fact]
    public void Two_deals_of_the_same_kind_can_both_be_opened_until_they_end()
    {
        var now = Server.Now.ToUnixTimeSeconds();
        Begin($$"""
            {"messageId":1,"panelType":"LIMITED_AMOUNT","startTime":{{now - 1}},"endTime":{{now + 2 * HOUR}},"label":"DEAL_WEEKEND",
             "packages":["{{WEEKEND}}"],"limitedTimeScheduleId":7,"limitedAmount":{} },
            {"messageId":2,"panelType":"LIMITED_AMOUNT","startTime":{{now - 1}},"endTime":{{now + HOUR}},"label":"DEAL_DOUBLE",
             "trigger":"CART","packages":["{{DOUBLE}}"],"limitedTimeScheduleId":7,"limitedAmount":{} }
            """);
        PutNewsAway();
        foreach (var title in (string[])["Twice the chips", "Diamond weekend"])
        {
            Click("CartButton");
            Until(() => TileOf(title) is not null, title, 10);
            TileOf(title)!.Press();
            Until(() => PopupManager.Instance.IsPopupOpen<LimitedOffersPopup>() && Shows(title), "the deal", 10);
            PutNewsAway();
        }

        // Deals of a log-in may wait for other popups until they are over.
        var waiting = DealManager.Instance.Deals;
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * HOUR}}}""");
        _ = GameEventsManager.Instance.GetGameEvents();
        Until(() => DealManager.Instance.Deals.Count == 0, "the end of the deals", 10);
        foreach (var deal in waiting) deal.Open();
        Assert.False(PopupManager.Instance.IsAPopupOpen);

        Pressable? TileOf(string title) => Stage.Root.Find<Pressable>()
            .FirstOrDefault(tile => tile is { Name: "DealTile", IsActiveInTree: true } && tile.Find<Label>().Any(label => label.Shown == title));
    }

    [Fact]
    public void Deals_at_the_cart_open_only_there_and_are_counted_even_if_the_server_does_not()
    {
        var now = Server.Now.ToUnixTimeSeconds();
        var deals = $$"""
            {"messageId":1,"panelType":"LIMITED_AMOUNT","startTime":{{now - 1}},"endTime":{{now + 1000 * HOUR}},"label":"DEAL_WEEKEND",
             "trigger":"CART","packages":["{{WEEKEND}}"],"limitedTimeScheduleId":7,"limitedAmount":{} },
            {"messageId":2,"endTime":9999999999,"title":"","trigger":"CART","packages":["{{DOUBLE}}"]}
            """;
        Begin(deals);
        PutNewsAway();
        Assert.False(DealManager.Instance.HasDeals(DealPass.Start));
        Assert.Equal(["Twice the chips", "Diamond weekend"], DealManager.Instance.Deals.Select(static deal => deal.Name.Value));

        Server.Switch($$"""{"switch":"answer","path":"PromotionMessage/get-current-promotions","set":{"/promotions":[{{deals}}]} }""");
        DealManager.Instance.Deals[1].Open();
        Click("BuyLimited");
        Click("PayButton");
        Until(() => PromotionMessageManager.Instance.CountOf(1) == 149, "one fewer", 20);
        _ = PromotionMessageManager.Instance.Refresh();
        Until(() => !IsAsking, "the server's list", 10);
        Assert.Equal(149, PromotionMessageManager.Instance.CountOf(1));
    }

    [Fact, AlsoOtherServer]
    public void A_player_with_few_chips_gets_an_offer_with_a_bonus_until_they_have_bought_it()
    {
        Server.Switch("""{"switch":"bots","break":true}""");
        Begin("", chips: 9_000);
        // The game first asks for an offer when the player is back from a table.
        Wait(2);
        Assert.Empty(ShopManager.Instance.Offers);
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
        Click("LeaveButton");
        Click("YesButton");
        Until(() =>
        {
            // Other windows that this level opens are closed first.
            if (PopupManager.Instance.Top is { } top and not DealPopup) top.Dismiss();
            return Reachable($"BuyDeal{EVENING}") is not null;
        }, "the offer", 30);
        Assert.Equal(EVENING, ShopManager.Instance.OffersOf(ShopProductCurrencyType.Chips).Single().PackageId);
        // The closed deal flies to its tab under the counter of chips, where the player can find it again.
        Stage.Keyboard.Escape();
        Wait(0.4f);
        Assert.True(PopupManager.Instance.IsPopupOpen<DealPopup>());
        Assert.Null(Reachable($"BuyDeal{EVENING}"));
        Wait(1);
        PutNewsAway();
        // The offer's tab hangs beside that of the free chips, and Tab reaches both.
        Assert.NotNull(Reachable("FreeChips"));
        Until(() =>
        {
            Key(Engine.Input.Key.Tab);
            return Stage.Keyboard.Focused is CurrencyOfferLabel;
        }, "the focus on the offer's tab", 5);
        Click("CartButton");
        Click($"BuyDeal{EVENING}");
        Click("PayButton");
        Until(() => Wallet.Instance.ShownChips == 984_000, "the chips on the counter", 20);
        Assert.Empty(ShopManager.Instance.Offers);
        PutNewsAway();
        Click("CartButton");
        Until(() => PopupManager.Instance.IsPopupOpen<ShopPopup>(), "the cart, where there is no deal", 5);
    }

    /// <summary>The server doesn't name the goods, so the game has to know what was in the offer.</summary>
    [Fact]
    public void The_merchant_hands_over_an_offer_that_has_ended_while_the_player_was_paying()
    {
        Begin("", chips: 9_000);
        PutNewsAway();
        PopupManager.Instance.Show(new OutOfCurrency(ShopProductCurrencyType.Chips, 10_000));
        Until(() => Reachable($"Buy{EVENING}") is not null, "the offer on the tray", 10);
        Click($"Buy{EVENING}");
        Until(() => Reachable("PayButton") is not null, "the bill", 10);
        Server.Switch("""{"switch":"answer","path":"PaymentLog/log-payment","remove":["/rewards","/stampCard"]}""");
        PassTime(2 * HOUR + 60);
        Wait(1.5f);
        Assert.NotEmpty(ShopManager.Instance.Offers);
        Click("PayButton");
        Until(() => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>() && Shows("975,000"), "the merchant's thanks", 20);
        Until(() => ShopManager.Instance.Offers.Count == 0, "the end of the offer", 5);
    }

    [Fact]
    public void An_offer_that_comes_while_the_player_lacks_something_is_on_the_merchants_tray_and_opens_at_the_cart()
    {
        // The package is in no list that the game has, and names its items without amounts.
        const int MONEY = 9;
        Server.Switch($$"""
            {"switch":"answer","path":"Offer/check-for-offers","set":{"/offer/packageData":{
                "packageId":{{MONEY}},"sku":"offer9","dollarPrice":"4.99","itemList":[{{ItemIds.DEAL_PACKS + 5}}]} } }
            """);
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":5,"gold":0}""");
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.CARDS}},"amount":50}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.True(ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, 100)));
        Until(() => Reachable($"Buy{MONEY}") is not null, "the offer on the tray", 10);
        PutNewsAway();
        Click("CartButton");
        if (DealManager.Instance.Deals.Count > 1)
            Stage.Root.Find<Pressable>().First(static tile => tile is { Name: "DealTile", IsActiveInTree: true }).Press();
        Until(() => Reachable($"BuyDeal{MONEY}") is not null, "the offer's board", 10);
    }

    [Fact]
    public void The_shop_opens_after_a_deal_only_if_it_was_bought()
    {
        Begin($$"""
            {"messageId":1,"endTime":9999999999,"title":"DEAL_DOUBLE","languageKeyLabel":"DEAL_DOUBLE_TEXT","action":"OPEN_SHOP",
             "packages":["{{DOUBLE}}"]}
            """);
        PutNewsAway();
        Click("CartButton");
        Until(() => Reachable($"BuyDeal{DOUBLE}") is not null, "the deal", 10);
        Key(Engine.Input.Key.Escape);
        Wait(1);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Click("CartButton");
        Click($"BuyDeal{DOUBLE}");
        Click("PayButton");
        Until(() => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<ShopPopup>());
        PopupManager.Instance.Top!.Dismiss();
        Until(() => PopupManager.Instance.IsPopupOpen<ShopPopup>(), "the shop", 10);
    }

    [Fact, AlsoOtherServer]
    public void A_player_who_has_bought_one_parcel_can_buy_no_other_until_the_next_such_deal_takes_its_place()
    {
        Begin(OneOrAll(1));
        Click("BuyParcel3104");
        Click("PayButton");
        Until(() => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
        Until(() => PopupManager.Instance.Top is BuyOneOrAllPopup, "the parcels", 20);
        Assert.Null(Reachable("BuyParcel3103") ?? Reachable("BuyAll"));
        Server.Switch($$"""{"switch":"promotion","promotions":[{{OneOrAll(2)}}]}""");
        _ = PromotionMessageManager.Instance.Refresh();
        Until(() => Reachable("BuyParcel3103") is not null, "the next deal", 10);

        static string OneOrAll(int id) => $$"""
            {"messageId":{{id}},"panelType":"BUY_1_OR_BUY_ALL","endTime":9999999999,"packages":["3103","3104","3105","3106"],
             "buy1OrAll":{"firstPackage":3103,"secondPackage":3104,"thirdPackage":3105,"allPackage":3106} }
            """;
    }

    [Fact]
    public void A_deal_that_begins_while_the_game_is_open_hangs_at_the_cart_from_then_on()
    {
        var now = Server.Now.ToUnixTimeSeconds();
        Begin($$"""
            {"messageId":1,"startTime":{{now + HOUR}},"endTime":{{now + 2 * HOUR}},"title":"DEAL_DOUBLE","languageKeyLabel":"DEAL_DOUBLE_TEXT",
             "packages":["{{DOUBLE}}"]}
            """);
        PutNewsAway();
        foreach (var deals in (int[])[0, 1, 0])
        {
            Until(() => DealManager.Instance.Deals.Count == deals, $"{deals} deals", 10);
            Server.Switch($$"""{"switch":"clock","forwardSeconds":{{HOUR}}}""");
            // Any answer carries the new time to the game.
            _ = GameEventsManager.Instance.GetGameEvents();
        }
    }

    /// <summary>The player sees nothing of the deals but the time on the cart's plate, before they open by themselves.</summary>
    [Fact]
    public void Deals_that_open_by_themselves_end_when_the_cart_has_said()
    {
        Server.Switch("""{"switch":"plan","kind":"dealOfWeek"}""");
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{ServerDay.SecondsTo(DayOfWeek.Monday, Server.Now)}}}""");
        Begin(null);
        Server.Switch($$"""{"switch":"store","userId":{{User.UserID}},"cents":5000}""");
        PutNewsAway();
        Until(() => Reachable("CartButton") is not null, "the cart", 20);
        var end = DealManager.Instance.Bargains[0].EndsAt;
        Wait(2);
        Until(() => !IsAsking, "the server to hear that the cart has shown it", 10);
        Server.Switch($$"""{"switch":"opening","userId":{{User.UserID}},"thing":"Deal"}""");
        StartGame();
        UntilLobby();
        Until(() => Reachable($"BuyDeal{DOUBLE}") is not null, "the deals", 20);
        Assert.Equal(end, DealManager.Instance.Bargains[0].EndsAt);
    }

    [Fact]
    public void Price_tags_never_cover_the_note_below_while_the_boards_come_down()
    {
        ShowExhibit("DealPopup", "Three");
        Step();
        var note = Stage.Root.Find<Label>().Single(static label => label.Shown.StartsWith("Play money", StringComparison.Ordinal));
        for (var frame = 0; frame < 90; frame++)
        {
            Step();
            var tags = Stage.Root.Find<Pressable>().Where(static button => button.Name.StartsWith("BuyDeal", StringComparison.Ordinal));
            Assert.All(tags, tag => Assert.True(tag.Box.In(tag.World).Bottom > note.Box.In(note.World).Top));
        }
    }

    /// <param name="promotion">The merchant's only promotions. Null for those of the calendar.</param>
    private void Begin(string? promotion, long chips = 50_000)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        // The gift calendar would open by itself.
        SaveAndLoadProxy.Instance.SaveBool("eventCalendarShownOnStartSaveKey", true);
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":{{chips}},"level":4}""");
        if (promotion is not null)
            Server.Switch($$"""{"switch":"promotion","promotions":[{{promotion}}],"limitedTimeSchedules":[{"id":7,"startingCount":150,"minimalCount":5}]}""");
        StartGame();
        UntilLobby();
    }
}
