/*
 * Runs purchases against a server that the tests of the class share. The usual path logs a payment
 * as INITIATED, buys with play money to get a receipt, logs COMPLETED with that receipt to have
 * the goods credited, and then confirms the receipt. Log and Pay do this for one pack under one
 * reference, and Owned reads the balance inside the game. Tests make their own players, but a
 * changed clock, sale or shop handler concerns the whole server.
 */
using System.Net;
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Shop;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Shop;

public sealed class PurchaseTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// PACKAGE and SKU have to name the same pack. The tests count on its price of 4.99 and its
    /// 300,000 chips.
    /// </summary>
    private const int PACKAGE = 1003;
    private const string SKU = "com.orvanesoft.quillfern.chipspack03";

    [Fact]
    public async Task A_payment_delivers_the_announced_goods_once_whatever_changes_meanwhile()
    {
        using var player = await NewBuyer();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":1000,"level":10}""");
        Assert.True((await Log(player, PaymentState.INITIATED, level: 10)).Status);
        // Neither the higher level that the client claims here nor the one that the player reaches afterwards changes the goods.
        Assert.True((await Log(player, PaymentState.INITIATED, level: 30)).Status);
        // Also sets the chips to 1,000 again, from which the 301,000 below are counted.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":1000,"level":11}""");
        var receipt = await Pay(player);
        // A second purchase under the same reference returns the first receipt. It costs nothing
        // either: the purse ends at 5.01, which is 10.00 less a single 4.99.
        Assert.Equal(receipt, await Pay(player));

        var delivery = await Log(player, PaymentState.COMPLETED, receipt);
        Assert.Equal((true, true, "4.99"), (delivery.Status, delivery.Credited, delivery.Goods.HighestPricePoint));
        Assert.Equal([(Prize.CHIPS, 300_000)], delivery.Goods.Rewards.Select(static prize => (prize.Type, prize.Value)));
        // Until it is confirmed, a receipt may be sent again; it is accepted but credits nothing.
        // The var pattern matches whatever comes and only names the answer, so that one request
        // serves both members.
        Assert.Equal((true, false), await Log(player, PaymentState.COMPLETED, receipt) is var again ? (again.Status, again.Credited) : default);
        Assert.Single((await player.Ask(new GetPending()))!.Receipts);
        // Confirming closes the receipt: it leaves the pending ones, and a further log with it is
        // refused instead of accepted without credit.
        Assert.True((await player.Ask(new ConfirmReceipt { Receipt = receipt }))!.IsDone);
        Assert.False((await Log(player, PaymentState.COMPLETED, receipt)).Status);
        Assert.Empty((await player.Ask(new GetPending()))!.Receipts);
        Assert.Equal(301_000, (await Owned(player)).Chips);
        var bill = (await player.Ask(new GetNotifications()))!.Notifications.Single(static letter => letter.Type == ShopNotices.PAYMENT);
        Assert.Equal((1, 4_99, "", 300_000), (bill.User.OrderId, bill.User.Cents, bill.User.Title, bill.Request.RewardValue));
        Assert.Equal(5_01, (await player.Ask(new GetProducts()))!.Purse.Cents);

        var page = bill.User.ReceiptUrl.Replace("{[LANGUAGE]}", "en", StringComparison.Ordinal);
        var text = await player.Http.GetStringAsync(page);
        Assert.All((string[])["Order 1", "300,000 × Chips", "4.99"], words => Assert.Contains(words, text, StringComparison.Ordinal));
        // With a wrong receipt in its address the page still has to answer, as GetStringAsync
        // throws on an error status, but it must not show the order.
        text = await player.Http.GetStringAsync(page.Replace(receipt, "guessed", StringComparison.Ordinal));
        Assert.DoesNotContain("Order 1", text, StringComparison.Ordinal);
    }

    [Fact]
    public async Task Paid_goods_are_delivered_even_if_the_server_knows_no_order()
    {
        using var player = await NewBuyer();
        var before = (await Owned(player)).Chips;
        // Other clients announce a payment without a reference.
        var begun = await player.Ask("PaymentLog/log-payment", new() { ["state"] = PaymentState.INITIATED, ["package_id"] = $"{PACKAGE}", ["sku"] = SKU });
        Assert.True(begun.Bool("status"));
        // The announcement above had no reference, so the one sent here matches no order. The
        // receipt alone has to be enough.
        Assert.True((await Log(player, PaymentState.COMPLETED, await Pay(player))).Credited);
        Assert.Equal(before + 300_000, (await Owned(player)).Chips);
    }

    [Fact]
    public async Task A_receipt_stays_among_the_letters_until_the_player_has_had_it_for_a_day()
    {
        using var player = await NewBuyer();
        await Log(player, PaymentState.COMPLETED, await Pay(player));
        // The steps add up to 25, 48 and 50 hours after the purchase. The day counts from the
        // player's first visit, at 25 hours, so the letter is still there 23 hours later and gone
        // after 25.
        foreach (var (hours, isThere) in ((int, bool)[])[(25, true), (23, true), (2, false)])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3_600}} }""");
            await player.Ask("config/get-game-data");
            Assert.Equal(isThere, (await player.Ask(new GetNotifications())).Notifications.Any(static letter => letter.Type == ShopNotices.PAYMENT));
        }
    }

    [Theory]
    [InlineData(1007, "chipspack07", "chipspack01", 50_000)]
    [InlineData(1053, "halvestramoney03", "chipspack03", 300_000)]
    public async Task A_player_who_orders_one_thing_and_pays_for_another_gets_what_they_have_paid_for(int ordered, string its, string bought, long chips)
    {
        using var player = await NewBuyer();
        var before = (await Owned(player)).Chips;
        (its, bought) = (SKU.Replace("chipspack03", its), SKU.Replace("chipspack03", bought));
        // Order and payment share a reference but not a product, so the credit shows which of the
        // two the server goes by.
        Assert.True((await player.Ask(new LogPayment { State = PaymentState.INITIATED, PackageId = ordered, Sku = its, Reference = "a" })).Status);
        var paid = await player.Ask(new BuyProduct { Sku = bought, Reference = "a" });
        Assert.True(
            (await player.Ask(new LogPayment { State = PaymentState.COMPLETED, Sku = bought, Reference = "a", Receipt = paid!.Receipt!.Receipt })).Credited);
        Assert.Equal(before + chips, (await Owned(player)).Chips);
    }

    [Theory]
    [InlineData("made up")]
    [InlineData("another player's")]
    [InlineData("for something else")]
    public async Task A_receipt_that_does_not_hold_gives_nothing_and_is_noted(string kind)
    {
        using var player = await NewBuyer();
        using var other = await NewBuyer();
        var before = await Owned(player);
        // The second case takes a receipt that the other player has paid for. The third takes the
        // player's own receipt for chipspack03, which is then sent under the name of chipspack07.
        var receipt = kind == "made up" ? "0123456789abcdef0123456789abcdef" : await Pay(kind == "another player's" ? other : player);
        var answer = await player.Ask(new LogPayment
        {
            State = PaymentState.COMPLETED,
            Receipt = receipt,
            Reference = "a",
            Sku = kind == "for something else" ? SKU.Replace("03", "07") : SKU
        });
        Assert.False(answer.Status);
        Assert.Equal(before, await Owned(player));
        await server.WaitForLog($"{player.Id} has sent an invalid receipt");
    }

    [Fact]
    public async Task Play_money_comes_with_the_days_and_is_kept_up_to_a_hundred()
    {
        // NewBuyer would overwrite the amount that a new player starts with.
        using var player = await server.NewGuest();
        Assert.Equal(1_00, await Purse());
        var dear = await player.Ask(new BuyProduct { Sku = SKU.Replace("03", "07"), Reference = "dear" });
        // The refusal takes nothing: two days later the purse holds 1.00 + 2 × 1.00 = 3.00.
        Assert.Equal((StoreAnswer.TOO_LITTLE, null), (dear!.Outcome, dear.Receipt));
        await Forward(2);
        Assert.Equal(3_00, await Purse());
        // Another hundred days would make 103.00, but the purse stops at 100.00.
        await Forward(100);
        Assert.Equal(100_00, await Purse());

        async Task<int> Purse() => (await player.Ask(new GetProducts()))!.Purse.Cents;
        Task Forward(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 24 * 60 * 60}}}""");
    }

    [Fact]
    public async Task Five_purchases_fill_a_card_that_is_worth_one_golden_scratch_coin()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        // The numbers are the stamps after each purchase. The sixth purchase makes six, the claim
        // uses up five, and the one left over becomes two with the seventh.
        foreach (var (i, stamps) in ((int[])[1, 2, 3, 4, 5, 6, 2, 3, 4, 5]).Index())
        {
            // Before the purchase that brings the fifth stamp the card has only four, so a claim
            // has to be refused. This happens once for each card.
            if (stamps == 5) Assert.Equal(ClaimAchievement.REFUSED, (await ClaimTooEarly()).Int("messageCode"));
            var paid = await player.Ask(new BuyProduct { Sku = SKU, Reference = $"{i}" });
            var delivery = await player.Ask(new LogPayment { State = PaymentState.COMPLETED, Sku = SKU, Receipt = paid!.Receipt!.Receipt });
            var card = StampCardData.Of(delivery.Goods.StampCard);
            Assert.Equal((stamps, stamps >= 5), (card.StampsEarned, card.IsClaimable));
            Assert.Equal(card.StampsEarned, (await Card()).StampsEarned);
            // The first card is claimed with six stamps, the second with five, which is just enough.
            if (i is not (5 or 9)) continue;
            var claimed = await player.Ask(new ClaimAchievement { AchievementId = card.AchievementId });
            // The next card starts with the surplus: 6 - 5 = 1 stamp after the first claim, 5 - 5
            // = 0 after the second.
            Assert.Equal((ItemIds.GOLD_SCRATCH_COIN, stamps - 5), (claimed.Rewards[0].Value, StampCardData.Of(claimed.NextAchievement).StampsEarned));
        }

        async Task<JsonElement> ClaimTooEarly() =>
            await player.Ask("achievement/claim-achievement", new() { ["achievementId"] = (await Card()).AchievementId });
        async Task<StampCardData> Card() => StampCardData.Of((await player.Ask("config/get-game-data")).Objects("achievementList")
            .Select(HttpRecord.Read<AchievementData>).Single(static one => one.Type == StampCardData.TYPE));
    }

    [Theory]
    [InlineData("""{"switch":"event","kind":"boardwalkDiceSale","startsIn":0,"seconds":7200}""", "deal2241")]
    [InlineData("""{"switch":"scratch","moonSeconds":7200}""", "scratchcoin05")]
    public async Task A_player_who_reads_the_bill_when_a_sale_ends_can_still_pay_and_nobody_after_them(string sale, string sku)
    {
        await server.Switch(sale);
        // Both sales last 7,200 seconds. The first buyer is made while the sale runs and pays one
        // second after its end. The second is made after the end and pays another hour later.
        // NewBuyer therefore has to come before the clock moves.
        foreach (var (seconds, outcome) in ((int, string)[])[(7_201, StoreAnswer.BOUGHT), (3_600, StoreAnswer.FAILED)])
        {
            using var player = await NewBuyer();
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
            Assert.Equal(outcome, (await player.Ask(new BuyProduct { Sku = SKU.Replace("chipspack03", sku), Reference = outcome }))!.Outcome);
        }
    }

    [Fact]
    public async Task A_player_who_pays_in_their_browser_keeps_their_play_money_when_the_sale_can_not_be_noted()
    {
        using var player = await NewBuyer();
        var page = (await player.Ask(new InitMobileWebPayment { PackageId = $"{PACKAGE}" })).Url;
        // A handler that throws breaks the payment off, so the page answers with status 500 and
        // the purse must still hold its 10.00.
        await Change(static shop => shop.Sold += Fail);
        var failed = await Pay();
        // The handler has to go before the second attempt, and because other tests use the same
        // server. Fail is static, so both uses of its name make equal delegates and the removal
        // finds the added one.
        await Change(static shop => shop.Sold -= Fail);
        Assert.Equal((HttpStatusCode.InternalServerError, 10_00), (failed, (await player.Ask(new GetProducts()))!.Purse.Cents));
        // The same page can be paid after the failure, and two attempts cost 4.99 only once.
        Assert.Equal(HttpStatusCode.OK, await Pay());
        Assert.Equal(5_01, (await player.Ask(new GetProducts()))!.Purse.Cents);

        async Task<HttpStatusCode> Pay()
        {
            using var browser = new HttpClient();
            using var form = new FormUrlEncodedContent([new("answer", "pay")]);
            using var answer = await browser.PostAsync(page, form);
            return answer.StatusCode;
        }
        Task Change(Action<ShopFeature> change) => server.Ask(game =>
        {
            change(game.Features.Get<ShopFeature>()!);
            return true;
        });
        static void Fail(int player, PackageData package) => throw new InvalidOperationException("Nobody can write this down.");
    }

    [Fact]
    public async Task The_store_refuses_players_who_are_not_logged_in()
    {
        // Unlike NewGuest, NewPlayer leaves the player without a login, and the store's answer is
        // then null.
        using var player = server.NewPlayer();
        Assert.Null(await player.Ask(new BuyProduct { Sku = SKU, Reference = "a" }));
    }

    /// <summary>Makes a player with enough play money for everything in these tests.</summary>
    private async Task<HttpPlayer> NewBuyer()
    {
        var player = await server.NewGuest();
        // Assertions such as 5_01 are counted from these 10.00.
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":1000}""");
        return player;
    }

    private Task<Balance> Owned(HttpPlayer player) => server.Ask(game => game.Purse.Of(player.Id));

    private static Task<PaymentLogged> Log(HttpPlayer player, int state, string receipt = "", int level = 0) =>
        player.Ask(new LogPayment { State = state, PackageId = PACKAGE, Sku = SKU, Reference = "a", Level = level, Receipt = receipt });

    /// <summary>
    /// Returns the same receipt when it is called again for a player, because the reference stays
    /// the same. Tests that need several purchases have to choose their own references. A refused
    /// purchase has no receipt and ends in an exception here.
    /// </summary>
    private static async Task<string> Pay(HttpPlayer player) =>
        (await player.Ask(new BuyProduct { Sku = SKU, Reference = "a", Payload = $"{PACKAGE}" }))!.Receipt!.Receipt;
}
