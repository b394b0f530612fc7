/*
 * Checks by repeated drawing that wheel spins and scratch cards bring roughly as many chips for
 * their price as the merchant's chip packs, at several levels and fortunes. The test reads
 * packages, items and promotions as a client gets them. ChipsFor turns a price into the merchant's
 * chips, WorthOf and CardsWorth find the average chips of a spin and of cards, and the ratio of
 * the two has to stay within a range.
 */
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.ScratchCards;
using Quillfern.Server.Shop;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Wheels;

namespace Quillfern.Server.Tests.Shop;

public sealed class WorthTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int DRAWS = 30_000;

    /// <summary>Cards and wheel spins are drawn many times to find out what they are worth on average.</summary>
    [Theory]
    [InlineData(3, 50_000)]
    [InlineData(14, 130_000)]
    [InlineData(25, 200_000)]
    [InlineData(5, 500_000)]
    [InlineData(14, 500_000)]
    [InlineData(10, 3_000_000)]
    [InlineData(14, 3_000_000)]
    [InlineData(25, 3_000_000)]
    [InlineData(10, 12_000_000)]
    [InlineData(14, 12_000_000)]
    [InlineData(30, 80_000_000)]
    public async Task Packs_of_chips_cards_and_spins_are_worth_about_the_same_for_the_same_price(int level, long chips)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{level}},"chips":{{chips}}}""");
        // The sale starts before the packages are read, because the loop over ScratchPlan.All
        // needs exactly one package for each coin.
        await server.Switch("""{"switch":"scratch","moonSeconds":7200}""");
        var packages = (await player.Ask("config/get-game-data")).Objects("packageList").Select(HttpRecord.Read<PackageData>)
            .ToDictionary(static package => package.PackageId);
        // ChipsFor looks up the contents of packs here. It picks the pack by the ratio of prices,
        // not their difference: for 200 cents a pack at 300 is nearer than one at 100. It then
        // counts 200/300 of that pack's chips.
        var things = (await player.Ask(new GetItems { FetchItemList = true })).ItemList!;
        // The chips that the merchant gives for this price, by the pack with the nearest price.
        double ChipsFor(int cents) => packages.Values.Where(static package => package.Name.StartsWith("SHOP_CHIPS", StringComparison.Ordinal))
            .MinBy(package => Math.Abs(Math.Log((double)package.PriceInCents / cents))) is { } near
                ? (double)cents / near.PriceInCents * near.Contents(id => things.First(thing => thing.ItemId == id), level)
                    .Sum(static prize => prize.Value) : 0;

        var turn = await WorthOf(player, 12);
        // Solves turn = chips + 0.08 × turn, so an average of 92,000 chips counts as 100,000. The
        // golden wheel below gets the same share of a turn added.
        turn /= 1 - 0.08;
        await server.Switch($$"""{"switch":"wheel","userId":{{player.Id}},"golden":true}""");
        var golden = (await player.Ask(new GetBonusSpinInfo())).ConversionWheel!;
        var turns = (await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.OUT_OF_SPINS })).Promotions
            .Where(static promotion => promotion.Trigger == PromotionTriggers.OUT_OF_SPINS).SelectMany(static promotion => promotion.Packages)
                .Select(id => packages[id]).ToArray();
        // Without this count an empty promotion would pass, as the loop and the comparison of
        // orders would have nothing to check.
        Assert.Equal(3, turns.Length);
        foreach (var package in turns) AssertFair(package, package.Items[0].Amount * turn);
        // Larger packs cost less per spin.
        Assert.Equal(turns.OrderBy(static package => package.Items[0].Amount),
            turns.OrderByDescending(static package => (double)package.PriceInCents / package.Items[0].Amount));
        AssertFair(packages[golden.PackageId], await WorthOf(player, golden.Config.Id) + 0.08 * turn);
        foreach (var (coin, plan) in ScratchPlan.All)
        {
            // The list pattern takes only packages with a single item, so bundles that contain the
            // coin among other things don't count.
            var package = packages.Values.Single(package => package.Items is [var only] && only.ItemId == coin);
            // Chips on cards grow with the level like those that the merchant sells.
            var worth = package.Items[0].Amount * CardsWorth(plan) * ShopFeature.ChipsForCent(level) / ShopFeature.ChipsForCent(1);
            Assert.InRange(worth / ChipsFor(package.PriceInCents), 0.9, 1.4);
        }

        void AssertFair(PackageData package, double worth) => Assert.InRange(worth / ChipsFor(package.PriceInCents), 0.4, 2.2);
    }

    /// <summary>
    /// Knows nothing of the player's level, so the caller has to scale the result.
    /// </summary>
    private static double CardsWorth(ScratchPlan plan)
    {
        // The fixed seed repeats the same draws in each run, so a failure comes from changed
        // prizes or prices and not from chance.
        var random = new Random(1);
        return Enumerable.Range(0, DRAWS).Average(_ => plan.BasePrize * (double)plan.Draw(random, 1).Numbers.Sum(static field => field.WinWeightValue));
    }

    /// <summary>Returns the chips that a spin brings on average.</summary>
    private static async Task<double> WorthOf(HttpPlayer player, int wheel)
    {
        var random = new Random(1);
        var slices = (await player.Ask(new GetSpinningWheelConfigs { Ids = [wheel] })).Configurations.Single().Slices;
        // The draw sees only the number of slices, so the odds depend on their position and the
        // list must keep its order. Slices with other prizes count as 0 chips.
        return Enumerable.Range(0, DRAWS).Average(_ => slices[WheelPlan.Draw(random, slices.Count)].Reward is { Type: Prize.CHIPS } won ? won.Value : 0);
    }
}
