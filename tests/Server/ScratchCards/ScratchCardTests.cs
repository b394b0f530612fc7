using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.ScratchCards;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.ScratchCards;

public sealed class ScratchCardTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_coin_pays_for_one_scratch_card_which_pays_the_printed_prize()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.GOLD_SCRATCH_COIN}},"amount":1}""");
        var before = await Chips();
        var used = await player.Ask(new UseScratchCoin { ItemId = ItemIds.GOLD_SCRATCH_COIN });
        var card = Assert.Single(used.ScratchedCards);
        var printed = card.Numbers.Where(field => field.Prize!.Type == Prize.CHIPS && card.LuckyNumbers.Any(lucky => lucky.Id == field.Id))
            .Sum(static field => field.Prize!.Value);
        Assert.True(used.Success && printed >= 5_000);
        Assert.Equal(before + printed, await Chips());
        Assert.False((await player.Ask(new UseScratchCoin { ItemId = ItemIds.GOLD_SCRATCH_COIN })).Success);
        Assert.False((await player.Ask(new UseScratchCoin { ItemId = ItemIds.SPIN_TOKEN })).Success);
        Assert.Equal(before + printed, await Chips());

        async Task<long> Chips() => (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
    }

    [Fact]
    public async Task Each_day_brings_one_coin_until_there_are_three()
    {
        using var player = await server.NewGuest();
        foreach (var coins in (int[])[1, 2, 3, 3])
        {
            for (var i = 0; i < 2; i++) await player.Ask("config/get-game-data");
            Assert.Equal(coins, (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))
                ["items"]![$"{ItemIds.CLASSIC_SCRATCH_COIN}"]!.GetValue<long>());
            await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
    }

    [Fact]
    public void A_million_cards_bring_what_is_planned()
    {
        const int CARDS = 1_000_000;
        var (random, won, most, worth) = (new Random(27), 0L, 0L, 0L);
        for (var i = 0; i < CARDS; i++)
        {
            var card = ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Draw(random, 1);
            var paid = card.LuckyNumbers.Sum(static lucky => lucky.Prize is { Type: Prize.CHIPS } prize ? prize.Value : 0);
            (won, most, worth) = (won + paid, Math.Max(most, paid), worth + card.Numbers.Sum(static field => field.WinWeightValue));
        }
        Assert.Equal(ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Jackpot(1).Value, most);
        Assert.InRange(won / 1_000.0 / CARDS, 3.2, 3.28);
        Assert.InRange((double)worth / CARDS, 4.1, 4.18);
    }
}
