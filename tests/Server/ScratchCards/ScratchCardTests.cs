using System.Text;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.Http;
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
        var printed = card.Numbers.Where(field => field.Field!.Type == Prize.CHIPS && card.LuckyNumbers.Any(lucky => lucky.Id == field.Id))
            .Sum(static field => field.Field!.Value);
        Assert.True(used.Success && printed >= 5_000);
        Assert.Equal(before + printed, await Chips());
        Assert.False((await player.Ask(new UseScratchCoin { ItemId = ItemIds.GOLD_SCRATCH_COIN })).Success);
        Assert.False((await player.Ask(new UseScratchCoin { ItemId = ItemIds.SPIN_TOKEN })).Success);
        Assert.Equal(before + printed, await Chips());

        async Task<long> Chips() => (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
    }

    [Fact]
    public async Task The_top_prize_is_the_one_that_the_catalogue_shows_for_the_players_level()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":25,"chips":0}""");
        var coin = (await player.Ask(new GetItems { FetchItemList = true })).ItemList!.Single(static item => item.ItemId == ItemIds.CLASSIC_SCRATCH_COIN);
        Assert.Equal(400_000, coin.JackpotAt(25)!.Value);
        var used = await Scratch(player, times: 4, static card => card.Numbers.Any(static field => field.WinWeightValue == 100));
        Assert.Equal((400_000, 400_000), (used.Jackpot!.Prize!.Value, (await server.Ask(game => game.Purse.Of(player.Id))).Chips));
    }

    [Theory]
    [InlineData(Prize.BOARD_MONEY, 10, 0)]
    [InlineData(Prize.ITEM, 0, 1)]
    public async Task A_card_with_two_prizes_pays_both(string kind, int boardMoney, int packs)
    {
        using var player = await server.NewGuest();
        var before = await server.Ask(game => game.Purse.Of(player.Id));
        var used = await Scratch(player, times: 1, card => card.LuckyNumbers.Any(lucky => lucky.Reward?.Type == kind));
        var chips = Assert.Single(used.ScratchedCards).LuckyNumbers.Sum(static lucky => lucky.Reward is { Type: Prize.CHIPS } prize ? prize.Value : 0);
        var after = await server.Ask(game => game.Purse.Of(player.Id));
        Assert.Equal((before.Chips + chips, before.BoardMoney + boardMoney), (after.Chips, after.BoardMoney));
        var items = (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]!;
        Assert.Equal(packs, items[$"{ItemIds.CLASSIC_CARD_PACK}"]?.GetValue<long>() ?? 0);
    }

    [Fact]
    public async Task The_server_has_the_pictures_for_which_other_clients_wait()
    {
        using var player = await server.NewGuest();
        var used = await Scratch(player, times: 1, static _ => true);
        Assert.NotEqual(used.BackgroundGraphic, used.ScratchTexture);
        foreach (var address in (string[])[used.BackgroundGraphic, used.ScratchTexture])
        {
            using var answer = await player.Http.GetAsync(address);
            Assert.Equal("image/png", $"{answer.Content.Headers.ContentType}");
            Assert.Equal("\x89PNG", Encoding.Latin1.GetString(await answer.Content.ReadAsByteArrayAsync(), 0, 4));
        }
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

    /// <summary>Lets the player scratch a classic card that meets a condition.</summary>
    /// <param name="times">The factor of the chips at the player's level.</param>
    private async Task<ScratchCoinUsed> Scratch(HttpPlayer player, int times, Func<ScratchedCard, bool> isRight)
    {
        var seed = 0;
        while (!isRight(ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Draw(new Random(seed), times))) seed++;
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.CLASSIC_SCRATCH_COIN}},"amount":1}""");
        await server.Switch($$"""{"switch":"scratch","userId":{{player.Id}},"seed":{{seed}}}""");
        return await player.Ask(new UseScratchCoin { ItemId = ItemIds.CLASSIC_SCRATCH_COIN });
    }

    [Fact]
    public void A_million_cards_bring_what_is_planned()
    {
        const int CARDS = 1_000_000;
        var (random, won, most, worth) = (new Random(27), 0L, 0L, 0L);
        for (var i = 0; i < CARDS; i++)
        {
            var card = ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Draw(random, 1);
            var paid = card.LuckyNumbers.Sum(static lucky => lucky.Reward is { Type: Prize.CHIPS } prize ? prize.Value : 0);
            (won, most, worth) = (won + paid, Math.Max(most, paid), worth + card.Numbers.Sum(static field => field.WinWeightValue));
        }
        Assert.Equal(ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Jackpot(1).Value, most);
        Assert.InRange(won / 1_000.0 / CARDS, 3.2, 3.28);
        Assert.InRange((double)worth / CARDS, 4.1, 4.18);
    }

    [Fact]
    public void The_page_about_the_games_names_the_chances_of_scratch_cards()
    {
        const int CARDS = 100_000;
        var random = new Random(28);
        Prize[][] cards = [.. Enumerable.Range(0, CARDS).Select(_ => ScratchPlan.All[ItemIds.CLASSIC_SCRATCH_COIN].Draw(random, 1).LuckyNumbers
            .Select(static lucky => lucky.Reward).OfType<Prize>().ToArray())];
        var byChips = cards.GroupBy(static won => won.Single(static prize => prize.Type == Prize.CHIPS).Value).OrderBy(static equal => equal.Key);
        // The text writes all numbers except 1 in digits. The last one is about cards with a second prize.
        var chances = string.Join(".+", byChips.Select(static equal => equal.Count()).Append(cards.Count(static won => won.Length == 2))
            .Select(static count => Math.Round(100.0 * count / CARDS)).Where(static percent => percent > 1).Select(static percent => $@"\b{percent}\b"));
        Assert.All(Language.All, language => Assert.Matches(chances, PageWords.In(language.Code)["PAGE_GAMES_TEXT"]));
    }
}
