/*
 * Checks that what began while the clock was days ahead does not last days longer once the clock
 * is right again. The test moves the clock forward, starts a rest, an offer train and an
 * experience booster, moves the clock back by the same amount and logs in again before it looks at
 * their ends.
 */
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Breaks;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Core;

public sealed class WrongClockTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int DAY = 24 * 60 * 60;

    [Theory]
    [InlineData(3)]
    [InlineData(365)]
    public async Task Timed_things_that_began_while_the_clock_was_ahead_last_no_longer_than_usual(int days)
    {
        await Forward(days);
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0,"level":5}""");
        await server.Switch($$"""{"switch":"rest","userId":{{player.Id}},"seconds":{{DAY}}}""");
        Assert.NotNull((await player.Ask(new CheckForOffers())).Offer);
        Assert.NotNull(await Train());
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.XP_BOOSTER}}}""");
        Assert.True((await player.Ask(new UseItem { ItemIds = [ItemIds.XP_BOOSTER] })).Result);
        await Forward(-days);
        await player.LogIn();

        var now = server.Now.ToUnixTimeSeconds();
        // An end that kept its old date would lie 3 or 365 days later. The few seconds of
        // tolerance allow for the time that the test itself takes.
        Assert.InRange(await server.Ask(game => game.Features.Get<BreaksFeature>()!.EndOf(player.Id)), now + DAY - 1, now + DAY + 10);
        Assert.Null((await player.Ask(new CheckForOffers())).Offer);
        var train = await Train();
        Assert.InRange(train!.EndTime, now, now + 7 * DAY);
        Assert.True((await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOffer!.RollingOfferId })).Success);
        Assert.Equal(2, await Factor());
        // One second more than half an hour: the booster that still doubled the experience must
        // have run out by then.
        await server.Switch("""{"switch":"clock","forwardSeconds":1801}""");
        Assert.Equal(1, await Factor());

        Task<int> Factor() => server.Ask(game => game.Purse.ExperienceFactor(player.Id));
        // SingleOrDefault gives null without a train and throws if there are two.
        async Task<PromotionMessageData?> Train() =>
            (await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.CART })).Promotions
            .SingleOrDefault(static promotion => promotion.RollingOffer is not null);
    }

    private Task Forward(int days) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * DAY}}}""");
}
