using Quillfern.Protocol.Items;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Promotions;

public sealed class DealSaleTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>The second deal of a week, in which two packages take turns.</summary>
    private const int BESIDE = 3107, OTHER_BESIDE = 3108;

    private const int DOUBLE = 3101, WEEKEND = 3102, TABLE = 3103, ALL_THREE = 3106, EVENING = 3201, SMALL_EVENING = 3202, MONEY = 3203;

    [Fact]
    public async Task The_merchant_has_deals_by_the_calendar_and_sells_each_once_but_the_limited_one()
    {
        using var player = await server.NewGuest();
        foreach (var deal in (string[])["dealOfWeek", "dealOfWeekend", "dealOfMonth"]) await server.Switch($$"""{"switch":"plan","kind":"{{deal}}"}""");
        await server.ForwardTo(DayOfWeek.Monday);
        Assert.Empty(await Told(player));
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        Assert.Equal([DOUBLE, BESIDE], await Sold(player));
        Assert.False(await Order(player, WEEKEND));
        await Buy(player, DOUBLE);
        Assert.Equal([BESIDE], await Sold(player));
        Assert.False(await Order(player, DOUBLE));

        await server.ForwardTo(DayOfWeek.Saturday);
        Assert.Equal([WEEKEND], await Sold(player));
        await Buy(player, WEEKEND);
        Assert.True(await Order(player, WEEKEND));

        // One parcel or all together, in one of four weeks.
        List<int> parcels = [];
        for (var week = 0; week < 4; week++)
        {
            await server.ForwardTo(DayOfWeek.Thursday);
            if (!(await Sold(player)).Any()) continue;
            parcels.AddRange(await Sold(player));
            await Buy(player, ALL_THREE);
            Assert.False(await Order(player, TABLE));
        }
        Assert.Equal([TABLE], parcels);
    }

    [Fact]
    public async Task At_most_one_thing_opens_by_itself_each_day_and_nothing_on_the_first_three()
    {
        using var player = await server.NewGuest();
        foreach (var kind in (string[])["dealOfWeek", "dealOfWeekend", "dealOfMonth", "piggyBankMultiplierEvent", "specialTrain"])
            await server.Switch($$"""{"switch":"plan","kind":"{{kind}}"}""");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":100000}""");
        List<int> popups = [];
        for (var day = 0; day < 4 * 7; day++)
        {
            await player.LogIn();
            var opened = (await player.Ask(new GetCurrentPromotions())).Promotions
                .Where(promotion => promotion.StartTime <= server.Now.ToUnixTimeSeconds()).ToArray();
            popups.Add(opened.DistinctBy(static promotion => promotion.PanelType).Count()
                + (await player.Ask(new GetAnnouncements())).Announcements.Count(static news => news.HasPriority)
                + ((await player.Ask(new GetBonusSpinInfo())).ConversionWheel is null ? 0 : 1));
            foreach (var promotion in opened) await player.Ask(new MarkSeen { PromoId = promotion.MessageId });
            await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
        Assert.Equal([0, 0, 0], popups.Take(3));
        Assert.Equal(1, popups.Max());
        Assert.InRange(popups.Sum(), 15, 25);
    }

    /// <summary>The weekend deal costs 9.99. From Saturday noon until it ends, the purse gains 1.00.</summary>
    [Theory]
    [InlineData(8_99, "")]
    [InlineData(8_98, PromotionTriggers.CART)]
    public async Task Deal_waits_at_the_cart_for_players_who_can_not_pay_before_it_ends(int cents, string trigger)
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"dealOfWeekend"}""");
        await server.ForwardTo(DayOfWeek.Saturday);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":{{cents}} }""");
        await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"Deal"}""");
        await player.LogIn();
        foreach (var asked in (string[])["", PromotionTriggers.CART])
            Assert.Equal(asked == trigger, (await player.Ask(new GetCurrentPromotions { Trigger = asked })).Promotions
                .Any(promotion => promotion.PackageId == WEEKEND && promotion.StartTime <= server.Now.ToUnixTimeSeconds()));
        Assert.True(await Order(player, WEEKEND));
    }

    /// <summary>The weekend's deal ends for all players at the same time, and the week's deal two days after the player has seen it.</summary>
    [Theory]
    [InlineData(WEEKEND, 61, "")]
    [InlineData(WEEKEND, 59, PromotionTriggers.CART)]
    [InlineData(DOUBLE, 61, "")]
    [InlineData(DOUBLE, 59, PromotionTriggers.CART)]
    public async Task Deal_waits_at_the_cart_in_its_last_hour(int package, int minutes, string trigger)
    {
        using var player = await server.NewGuest();
        foreach (var kind in (string[])["dealOfWeek", "dealOfWeekend"]) await server.Switch($$"""{"switch":"plan","kind":"{{kind}}"}""");
        await server.ForwardTo(package == WEEKEND ? DayOfWeek.Saturday : DayOfWeek.Monday);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":5000}""");
        await LogIn();
        await player.Ask(new MarkSeen { PromoId = (await Deal()).MessageId });
        var left = (await Deal()).End - server.Now.ToUnixTimeSeconds();
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{left - 60 * minutes}}}""");
        await LogIn();
        Assert.Equal(trigger, (await Deal()).Trigger);

        async Task LogIn()
        {
            await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"Deal"}""");
            await player.LogIn();
        }

        async Task<PromotionMessageData> Deal() => (await Told(player)).First(deal => deal.PackageId == package);
    }

    /// <summary>In New York, Monday's deals begin on Sunday evening.</summary>
    [Fact]
    public async Task Deals_that_begin_in_the_evening_open_the_day_after_if_others_have_opened_before()
    {
        using var player = server.NewPlayer();
        player.UtcOffset = -5 * 60;
        await player.LogIn();
        foreach (var kind in (string[])["dealOfWeek", "dealOfWeekend"]) await server.Switch($$"""{"switch":"plan","kind":"{{kind}}"}""");
        await server.ForwardTo(DayOfWeek.Sunday);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":5000}""");
        List<string> opened = [];
        foreach (var hours in (int[])[13, 12, 0])
        {
            await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"Deal"}""");
            await player.LogIn();
            opened.Add(string.Join(' ', (await Told(player)).Where(static deal => deal.Trigger.Length == 0).Select(static deal => deal.Title)));
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{hours * 3600}}}""");
        }
        Assert.Equal(["DEAL_WEEKEND", "", "DEAL_DOUBLE"], opened.Select(static titles => titles.Split(' ')[0]));
    }

    [Fact]
    public async Task A_deal_opens_by_itself_after_the_days_first_log_in_and_then_waits_at_the_cart_until_the_end_that_the_player_has_read()
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"dealOfWeek"}""");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":5000}""");
        await server.ForwardTo(DayOfWeek.Monday);
        await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"Deal"}""");
        // A game that is open at midnight asks by itself, before the day's first log-in.
        Assert.Equal(PromotionTriggers.CART, (await Deal())?.Trigger);
        List<(string, long)> shown = [];
        for (var logIn = 0; logIn < 3; logIn++)
        {
            await player.LogIn();
            // The game asks again after each purchase.
            for (var question = 0; question < 2; question++)
            {
                var deal = (await Deal())!;
                await player.Ask(new MarkSeen { PromoId = deal.MessageId });
                shown.Add((deal.Trigger, (await Deal())!.End));
            }
            Assert.Equal(3, (await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.OUT_OF_SPINS })).Promotions
                .Count(static promotion => promotion.Trigger == PromotionTriggers.OUT_OF_SPINS));
            await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        }
        var end = shown[0].Item2;
        Assert.InRange(end, server.Now.ToUnixTimeSeconds() + 44 * 3600, server.Now.ToUnixTimeSeconds() + 45 * 3600);
        Assert.Equal([("", end), ("", end), .. Enumerable.Repeat((PromotionTriggers.CART, end), 4)], shown);

        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{end - server.Now.ToUnixTimeSeconds() + 1}}}""");
        Assert.Null(await Deal());
        Assert.True(await Order(player, DOUBLE));
        await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        Assert.False(await Order(player, DOUBLE));

        async Task<PromotionMessageData?> Deal() => (await Told(player)).SingleOrDefault(static deal => deal.PackageId == DOUBLE);
    }

    /// <summary>
    /// The player was in the game when Monday's deals began, and looked at them before the day's first log-in. The clocks of some games are a
    /// little ahead.
    /// </summary>
    /// <param name="seconds">How long after their beginning the player looked at the deals.</param>
    [Theory]
    [InlineData(12 * 3600)]
    [InlineData(-1)]
    public async Task A_deal_that_the_player_has_read_at_the_cart_keeps_its_end_when_it_opens_by_itself(int seconds)
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"dealOfWeek"}""");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":5000}""");
        await server.ForwardTo(DayOfWeek.Sunday);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{12 * 3600 + seconds}}}""");
        var atCart = await See();
        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"Deal"}""");
        await player.LogIn();
        Assert.Equal((PromotionTriggers.CART, "", atCart.End), (atCart.Trigger, (await See()).Trigger, (await See()).End));

        async Task<PromotionMessageData> See()
        {
            await player.Ask(new MarkSeen { PromoId = (await Deal()).MessageId });
            return await Deal();
        }

        async Task<PromotionMessageData> Deal() => (await Sent(player)).Where(static deal => deal.PackageId == DOUBLE).MinBy(static deal => deal.StartTime)!;
    }

    /// <summary>The player reaches the level for deals after the first log-in. In the east, Monday begins before Monday's deals do.</summary>
    [Fact]
    public async Task A_deal_opens_later_on_a_day_on_which_nothing_was_ready_at_first()
    {
        await server.ForwardTo(DayOfWeek.Sunday);
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"dealOfWeek"}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":5000}""");
        // The golden wheel has no turn after 8 days.
        await server.ForwardTo(DayOfWeek.Monday);
        List<int> opened = [];
        foreach (var level in (int[])[2, 5])
        {
            await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":{{level}}}""");
            await player.LogIn();
            Assert.Null((await player.Ask(new GetBonusSpinInfo())).ConversionWheel);
            Assert.DoesNotContain((await player.Ask(new GetAnnouncements())).Announcements, static news => news.HasPriority);
            opened.Add((await Told(player)).Count(static deal => deal.Trigger.Length == 0));
        }
        Assert.Equal([0, 2], opened);
    }

    [Fact]
    public async Task The_merchant_helps_out_once_a_day_for_two_hours()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":10000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":999}""");
        Assert.Null(await Offered(player));
        Assert.False(await Order(player, EVENING));
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":9999}""");
        var offer = await Offered(player);
        Assert.Equal(offer?.EndTime, (await Offered(player))?.EndTime);
        await Buy(player, EVENING);
        Assert.Equal(984_999, await server.Ask(game => game.Purse.Of(player.Id).Chips));
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        Assert.Null(await Offered(player));
        Assert.False(await Order(player, EVENING));

        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Assert.NotNull(await Offered(player));
        await server.Switch("""{"switch":"clock","forwardSeconds":7300}""");
        Assert.True(await Order(player, EVENING));
        await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        Assert.False(await Order(player, EVENING));

        // A player who can't afford this offer gets a cheaper one.
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":500}""");
        Assert.Equal(SMALL_EVENING, (await Offered(player))?.PackageId);
        Assert.False(await Order(player, EVENING));
        await Buy(player, SMALL_EVENING);
        Assert.Equal(75_000, await server.Ask(game => game.Purse.Of(player.Id).Chips));
    }

    [Fact]
    public async Task Board_money_is_offered_once_a_week_to_players_who_lack_only_that_for_a_house()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"gold":0,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":499}""");
        Assert.Null(await Offered(player));
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.CARDS}},"amount":50}""");
        Assert.Equal(MONEY, (await Offered(player))?.PackageId);
        await Buy(player, MONEY);
        Assert.Equal(900, await server.Ask(game => game.Purse.Of(player.Id).BoardMoney));

        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"gold":0}""");
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Assert.Null(await Offered(player));
        await server.Switch("""{"switch":"clock","forwardSeconds":518400}""");
        Assert.Equal(MONEY, (await Offered(player))?.PackageId);
    }

    [Fact]
    public async Task A_deal_that_is_sold_once_is_paid_for_and_delivered_once_however_often_it_was_ordered()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        await server.Switch($$"""
            {"switch":"promotion","promotions":[{"messageId":1,"endTime":{{server.Now.ToUnixTimeSeconds() + 86400}},"packages":["{{DOUBLE}}",
             "{{TABLE}}"]}]}
            """);
        Assert.Equal((true, true), (await Order(player, DOUBLE), await Order(player, TABLE)));
        var first = await player.Ask(new BuyProduct { Sku = SkuOf(DOUBLE), Reference = "first" });
        // The answer was lost, so the player tries again.
        Assert.True(await Order(player, DOUBLE));
        var second = await player.Ask(new BuyProduct { Sku = SkuOf(DOUBLE), Reference = "second" });
        Assert.Equal((StoreAnswer.BOUGHT, first!.Receipt!.Receipt, first.Purse.Cents), (second!.Outcome, second.Receipt?.Receipt, second.Purse.Cents));
        Assert.Equal(StoreAnswer.FAILED, (await player.Ask(new BuyProduct { Sku = SkuOf(TABLE), Reference = "third" }))!.Outcome);
        var delivery = new LogPayment { State = PaymentState.COMPLETED, Sku = SkuOf(DOUBLE), Reference = "first", Receipt = first.Receipt.Receipt };
        Assert.Equal((true, false), ((await player.Ask(delivery)).Credited, (await player.Ask(delivery)).Credited));
        await server.Switch("""{"switch":"promotion"}""");
    }

    [Fact]
    public async Task An_offer_that_a_player_does_not_have_can_not_be_bought()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":50000,"level":5}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":1000}""");
        var refused = await player.Ask(new BuyProduct { Sku = SkuOf(EVENING), Reference = "a" });
        Assert.Equal((StoreAnswer.FAILED, null, 10_00), (refused!.Outcome, refused.Receipt, refused.Purse.Cents));
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        Assert.NotNull(await Offered(player));
        Assert.True(await PayUnordered(player, EVENING));
    }

    [Fact]
    public async Task A_player_who_pays_the_bill_of_a_deal_that_has_just_ended_keeps_the_next_one()
    {
        using var player = await server.NewGuest();
        var now = server.Now.ToUnixTimeSeconds();
        await server.Switch($$"""
            {"switch":"promotion","promotions":[
             {"messageId":2,"endTime":{{now + 86400}},"packages":["{{DOUBLE}}"]},
             {"messageId":1,"endTime":{{now - 60}},"packages":["{{DOUBLE}}"]}]}
            """);
        await Buy(player, DOUBLE);
        Assert.Equal(2, Assert.Single(await Told(player)).MessageId);
        await Buy(player, DOUBLE);
        Assert.Empty(await Told(player));
        await server.Switch("""{"switch":"promotion"}""");
    }

    private static async Task<bool> PayUnordered(HttpPlayer player, int package)
    {
        var paid = await player.Ask(new BuyProduct { Sku = SkuOf(package), Reference = "b" });
        return (await player.Ask(
            new LogPayment { State = PaymentState.COMPLETED, Sku = SkuOf(package), Reference = "b", Receipt = paid!.Receipt!.Receipt })).Credited;
    }

    private static async Task<OfferData?> Offered(HttpPlayer player) => (await player.Ask(new CheckForOffers())).Offer;

    /// <summary>Returns the promotions that sell something and have begun.</summary>
    private async Task<PromotionMessageData[]> Told(HttpPlayer player) =>
        [.. (await Sent(player)).Where(promotion => promotion.StartTime <= server.Now.ToUnixTimeSeconds())];

    /// <summary>Returns the promotions that sell something, including those of the next week.</summary>
    private static async Task<IEnumerable<PromotionMessageData>> Sent(HttpPlayer player) =>
        (await player.Ask(new GetCurrentPromotions())).Promotions
            .Concat((await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.CART })).Promotions)
            .Where(static promotion => promotion.Trigger != PromotionTriggers.OUT_OF_SPINS && promotion.Packages.Count > 0);

    private async Task<IEnumerable<int>> Sold(HttpPlayer player) =>
        (await Told(player)).Select(static deal => deal.PackageId == OTHER_BESIDE ? BESIDE : deal.PackageId);

    private static string SkuOf(int package) => $"com.orvanesoft.quillfern.{(package >= EVENING ? "offer" : "deal")}{package}";

    private static async Task<bool> Order(HttpPlayer player, int package) =>
        (await player.Ask(
            new LogPayment { State = PaymentState.INITIATED, PackageId = package, Sku = SkuOf(package), Reference = $"{Guid.NewGuid()}" })).Status;

    private async Task Buy(HttpPlayer player, int package)
    {
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        var payment = new LogPayment { State = PaymentState.INITIATED, PackageId = package, Sku = SkuOf(package), Reference = $"{Guid.NewGuid()}" };
        Assert.True((await player.Ask(payment)).Status);
        var paid = await player.Ask(new BuyProduct { Sku = payment.Sku, Reference = payment.Reference });
        Assert.True((await player.Ask(
            new LogPayment { State = PaymentState.COMPLETED, Sku = payment.Sku, Reference = payment.Reference, Receipt = paid!.Receipt!.Receipt })).Credited);
    }
}
