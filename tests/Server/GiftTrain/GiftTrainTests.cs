using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.GiftTrain;

public sealed class GiftTrainTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int DAY = 86_400;

    [Fact]
    public async Task The_gift_train_gives_each_free_load_once_and_both_gifts_and_sells_the_other_wagons()
    {
        using var player = await NewPlayer(level: 3);
        var before = (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
        var train = await TrainOf(player);
        Assert.Equal([4, 8], train.RollingOffer!.BonusMeter.Targets.Select(static target => target.Target));
        foreach (var wagon in train.RollingOffer.Offers.TakeWhile(static wagon => wagon.IsFree))
        {
            var claimed = await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer.RollingOfferId });
            Assert.Equal((true, wagon.Index), (claimed.Success, claimed.Index));
        }
        var refused = await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer.RollingOfferId });
        Assert.Equal((false, 8), (refused.Success, refused.Index));
        Assert.Equal(before + 7_000, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);

        Assert.Equal([(true, 8, 1), (true, 0, 2), (false, 0, 2)], await ClaimGifts(player, train, 3));
        var sold = train.RollingOffer.Offers[8].PackageId;
        Assert.False(await Buy(player, sold + 1));
        Assert.True(await Buy(player, sold));
        Assert.Equal(1, (await TrainOf(player)).RollingOffer!.Unclaimed);
        // The same wagon can't be bought twice.
        Assert.False(await Buy(player, sold));
    }

    [Fact]
    public async Task Twelve_tickets_bring_both_gifts_in_their_order_also_when_they_come_back_for_the_second()
    {
        using var player = await NewPlayer(level: 1);
        await Order(61, """{"id":1,"index":0,"bonusMeterTokenAmount":8,"rewards":[{"type":"gold","value":5,"amount":1}]}""", multiplier: "1.5");
        var train = await TrainOf(player);
        Assert.True((await player.Ask(new ClaimOffer { RollingOfferId = 61 })).Success);
        Assert.Equal([(true, 8, 1)], await ClaimGifts(player, train, 1));
        await server.Switch("""{"switch":"promotion"}""");
        // The train is no longer offered, but the player who has seen it keeps it.
        Assert.Equal((8, 1), (await TrainOf(player)).RollingOffer!.BonusMeter is var meter ? (meter.CurrentProgress, meter.CurrentBonusMeterLevel) : default);
        Assert.Equal([(true, 0, 2), (false, 0, 2)], await ClaimGifts(player, train, 2));
        var items = (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]!;
        Assert.Equal((1, 1), ((long)items[$"{ItemIds.GOLDEN_CARD_PACK}"]!, (long)items[$"{ItemIds.GOLDEN_CHEST}"]!));
    }

    [Fact]
    public async Task A_train_that_is_over_gives_nothing_and_tomorrow_there_is_another()
    {
        using var newcomer = await NewPlayer(level: 1);
        Assert.Empty(await TrainsOf(newcomer));
        using var player = await NewPlayer(level: 3);
        var today = (await TrainOf(player)).RollingOffer!.RollingOfferId;
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{DAY}}}""");
        Assert.False((await player.Ask(new ClaimOffer { RollingOfferId = today })).Success);
        Assert.Equal(today + 1, (await TrainOf(player)).RollingOffer!.RollingOfferId);
    }

    [Fact]
    public async Task A_player_who_travels_west_has_the_days_train_until_their_later_midnight_and_no_second_one()
    {
        using var player = await NewPlayer(level: 3);
        var train = await TrainOf(player);
        Assert.True((await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer!.RollingOfferId })).Success);
        // In the west it may still be Sunday, which has two trains.
        await Stage(DayOfWeek.Sunday);
        await server.Ask(game => game.Database.Execute($"UPDATE account SET utc_offset = utc_offset - 21600 WHERE id = {player.Id}"));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{train.EndTime - server.Now.ToUnixTimeSeconds() + 7_200}}}""");
        // The request is sent twice, since the first one removes a train that is over.
        for (var i = 0; i < 2; i++)
        {
            var later = await TrainOf(player);
            Assert.Equal((train.MessageId, true, train.EndTime + 21_600), (later.MessageId, later.RollingOffer!.Offers[0].Claimed, later.EndTime));
        }
        await Stage(DayOfWeek.Monday);
    }

    [Fact]
    public async Task A_player_who_reads_a_wagons_bill_when_the_train_leaves_can_pay_for_another_hour()
    {
        using var player = await NewPlayer(level: 3);
        var train = await TrainOf(player);
        foreach (var _ in train.RollingOffer!.Offers.TakeWhile(static wagon => wagon.IsFree))
            await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer.RollingOfferId });
        var first = train.RollingOffer.Offers[8].PackageId;
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{train.EndTime - server.Now.ToUnixTimeSeconds() + 1_800}}}""");
        // The next train has come already.
        Assert.Equal(0, (await TrainOf(player)).RollingOffer!.Offers.Count(static wagon => wagon.Claimed));
        Assert.True(await Buy(player, first));
        Assert.False(await Buy(player, first));
        await server.Switch("""{"switch":"clock","forwardSeconds":1801}""");
        Assert.False(await Buy(player, first + 1));
    }

    [Fact]
    public async Task A_train_gift_that_was_earned_but_not_claimed_comes_by_letter()
    {
        using var player = await NewPlayer(level: 3);
        var train = await TrainOf(player);
        for (var i = 0; i < 4; i++) Assert.True((await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer!.RollingOfferId })).Success);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{train.EndTime - server.Now.ToUnixTimeSeconds() + 60}}}""");
        for (var i = 0; i < 2; i++) await TrainOf(player);
        var letter = (await player.Ask(new GetNotifications())).Notifications.Single(static letter => letter.User.Title == "GIFT_TRAIN");
        Assert.True((await player.Ask(new AcceptRequest { Id = letter.Id })).IsDone);
        Assert.Equal(1, (long)(await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]![$"{ItemIds.GOLDEN_CARD_PACK}"]!);
    }

    [Theory]
    [InlineData(DayOfWeek.Monday, 1, PromotionTriggers.CART, "")]
    [InlineData(DayOfWeek.Wednesday, 1, "", "3001 ")]
    [InlineData(DayOfWeek.Saturday, 1, PromotionTriggers.CART, "")]
    [InlineData(DayOfWeek.Sunday, 2, PromotionTriggers.CART, "")]
    public async Task Each_weekday_brings_the_same_gifts_in_another_way(DayOfWeek day, int trains, string trigger, string more)
    {
        await Stage(day);
        using var player = await NewPlayer(level: 3);
        var before = (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
        var told = await TrainsOf(player);
        Assert.Equal(Enumerable.Repeat(trigger, trains), told.Select(static train => train.Trigger));
        List<Prize> gifts = [];
        foreach (var train in told)
        {
            while (await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer!.RollingOfferId }) is { Success: true } claimed)
                gifts.AddRange(claimed.Rewards);
            while (await player.Ask(new ClaimBonusMeterTarget { PromotionId = train.MessageId }) is { Success: true } reached) gifts.AddRange(reached.Rewards);
        }
        Assert.Equal((7_000, 15), (gifts.Where(static prize => prize.Type == Prize.CHIPS).Sum(static prize => prize.Value),
            gifts.Where(static prize => prize.Type == Prize.BOARD_MONEY).Sum(static prize => prize.Value)));
        Assert.Equal(
            $"{ItemIds.CLASSIC_CHEST} {ItemIds.GOLDEN_CHEST} {more}{ItemIds.GOLDEN_CARD_PACK} {ItemIds.SPIN_TOKEN}",
            string.Join(" ", gifts.Where(static prize => prize.Type == Prize.ITEM).Select(static prize => prize.Value).Order()));
        Assert.Equal(before + 7_000, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);
        // Everything that is left is for sale, and the first of two trains has nothing left.
        Assert.Equal(trains, (await TrainsOf(player)).Count);
        await Stage(DayOfWeek.Monday);
    }

    [Fact]
    public async Task Wednesdays_train_waits_at_the_cart_while_there_is_a_poster()
    {
        await Stage(DayOfWeek.Wednesday);
        using var player = await NewPlayer(level: 3);
        // On their fourth day, players find the poster of the first coupon.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * DAY}}}""");
        await player.LogIn();
        Assert.Equal(PromotionTriggers.CART, Assert.Single(await TrainsOf(player)).Trigger);
        await Stage(DayOfWeek.Monday);
    }

    /// <summary>Lets the trains of a weekday come. Those of Monday are the usual ones.</summary>
    private Task Stage(DayOfWeek day) =>
        server.Switch($$"""{"switch":"event","kind":"specialTrain","day":"{{day}}","startsIn":{{-DAY}},"seconds":{{3 * DAY}}}""");

    private async Task<HttpPlayer> NewPlayer(int level)
    {
        await server.Switch("""{"switch":"promotion"}""");
        var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"opening","userId":{{player.Id}},"thing":"GiftTrain"}""");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":1000,"level":{{level}}}""");
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        await player.LogIn();
        return player;
    }

    private Task Order(int id, string wagons, string multiplier) => server.Switch($$$"""
        {"switch":"promotion","promotions":[{"messageId":501,"panelType":"ROLLING_OFFER","startTime":0,"endTime":4102444800,"rollingOfferId":{{{id}}},
         "rollingOfferTiles":[{{{wagons}}}],
        "bonusMeter":{"progressMultiplier":{{{multiplier}}},"bonusMeterTargets":[
        {"target":4,"index":0,"bonusMeterTargetRewards":[{"type":"item","value":{{{ItemIds.GOLDEN_CARD_PACK}}},"amount":1}]},
        {"target":8,"index":1,"bonusMeterTargetRewards":[{"type":"item","value":{{{ItemIds.GOLDEN_CHEST}}},"amount":1}]}]}}]}
        """);

    private static async Task<PromotionMessageData> TrainOf(HttpPlayer player) => (await TrainsOf(player)).Single();

    /// <summary>Returns the trains that open by themselves, and those that wait at the cart.</summary>
    private static async Task<IReadOnlyList<PromotionMessageData>> TrainsOf(HttpPlayer player)
    {
        var (open, waiting) = (await player.Ask(new GetCurrentPromotions()), await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.CART }));
        return [.. open.Promotions.Concat(waiting.Promotions).Where(static promotion => promotion.RollingOffer is not null)];
    }

    private static async Task<IReadOnlyList<(bool Success, int Progress, int Level)>> ClaimGifts(HttpPlayer player, PromotionMessageData train, int times)
    {
        List<(bool, int, int)> told = [];
        for (var i = 0; i < times; i++)
        {
            var claimed = await player.Ask(new ClaimBonusMeterTarget { PromotionId = train.MessageId });
            told.Add((claimed.Success, claimed.CurrentProgress, claimed.CurrentBonusMeterLevel));
        }
        return told;
    }

    private static async Task<bool> Buy(HttpPlayer player, int package)
    {
        var (sku, reference) = ($"com.orvanesoft.quillfern.deal{package}", Guid.NewGuid().ToString());
        if (!(await player.Ask(new LogPayment { State = PaymentState.INITIATED, PackageId = package, Sku = sku, Reference = reference })).Status) return false;
        var paid = await player.Ask(new BuyProduct { Sku = sku, Reference = reference });
        return (await player.Ask(
            new LogPayment { State = PaymentState.COMPLETED, Sku = sku, Reference = reference, Receipt = paid!.Receipt!.Receipt })).Credited;
    }
}
