using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Tower;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Tower;

namespace Quillfern.Server.Tests.Tower;

public sealed class TowerTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(1, 10, 200, 3_550)]
    [InlineData(3, 6, 1_000, 64_000)]
    public async Task The_top_pays_its_factor_once(int difficulty, int rows, long bet, long prize)
    {
        using var player = await NewPlayer([.. Enumerable.Repeat("[1]", rows)]);
        Assert.True((await player.Ask(new StartTowerRound { DifficultyId = difficulty, BetAmount = bet })).Success);
        Assert.Equal(50_000 - bet, await Chips(player));
        for (var row = 0; row < rows; row++)
        {
            // The first of these cards is on the wrong floor, and the second doesn't exist.
            Assert.False((await Select(player, row + 1, 1)).Success);
            Assert.False((await Select(player, row, 4)).Success);
            var turned = await Select(player, row, 1);
            Assert.Equal((true, true, row == rows - 1), (turned.Success, turned.CorrectTileGuessed, turned.ReachedEnd));
            Assert.Equal(row == rows - 1 ? rows : 0, turned.CorrectPath.Count);
        }
        Assert.Equal(50_000 - bet + prize, await Chips(player));
        Assert.False((await player.Ask(new CashOutTower())).Success);
        Assert.False((await Select(player, rows - 1, 1)).Success);
        Assert.Equal(50_000 - bet + prize, await Chips(player));
    }

    [Fact]
    public async Task Leaving_the_tower_pays_for_the_last_floor_and_a_wrong_card_loses_the_bet()
    {
        using var player = await NewPlayer("[0]", "[1]");
        await player.Ask(new StartTowerRound { DifficultyId = 2, BetAmount = 1_000 });
        Assert.False((await player.Ask(new CashOutTower())).Success);
        Assert.Equal(TowerAnswer.ROUND_ALREADY_STARTED, (await player.Ask(new StartTowerRound { DifficultyId = 2, BetAmount = 1_000 })).Message);
        await Select(player, 0, 0);
        var state = (await player.Ask(new GetTowerConfig())).Config.UserState;
        Assert.Equal((true, 2, 1_000, 1, 0),
            (state.HasActiveRound, state.DifficultyId, state.BetAmount, state.CurrentRowIndex, Assert.Single(state.PreviousRowTileIndexes)));
        Assert.Equal(1_500, (await player.Ask(new CashOutTower())).Payout);
        Assert.Equal(50_500, await Chips(player));

        await server.Switch($$"""{"switch":"tower","userId":{{player.Id}},"safe":[[0,1]]}""");
        await player.Ask(new StartTowerRound { DifficultyId = 2, BetAmount = 1_000 });
        var lost = await Select(player, 0, 2);
        Assert.Equal((true, false, 0, 8), (lost.Success, lost.CorrectTileGuessed, lost.Payout, lost.CorrectPath.Count));
        Assert.Equal([true, true, false], lost.CorrectPath[0].Tiles);
        Assert.Equal(49_500, await Chips(player));
        Assert.False((await player.Ask(new GetTowerConfig())).Config.UserState.HasActiveRound);
    }

    [Theory]
    [InlineData(3, 1, 700)]
    [InlineData(3, 9, 200)]
    [InlineData(3, 1, 100_000)]
    [InlineData(2, 1, 200)]
    public async Task An_invalid_bet_costs_nothing(int level, int difficulty, long bet)
    {
        using var player = await NewPlayer();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{level}}}""");
        Assert.False((await player.Ask(new StartTowerRound { DifficultyId = difficulty, BetAmount = bet })).Success);
        Assert.Equal(50_000, await Chips(player));
    }

    [Theory]
    [InlineData(5_000, 0, 0)]
    [InlineData(1_000, 2, 5_000)]
    [InlineData(1_000, 3, 0)]
    public async Task The_house_helps_only_players_with_few_chips_in_the_tower(long bet, int floors, long helped)
    {
        using var player = await NewPlayer("[0]", "[0]", "[0]");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":{{bet}}}""");
        await player.Ask(new StartTowerRound { DifficultyId = 3, BetAmount = bet });
        for (var row = 0; row < floors; row++) await Select(player, row, 0);
        Assert.Equal(helped, (await player.Ask(new ClaimBailoutChips())).ChipsReceived);
    }

    [Fact]
    public async Task The_merchant_helps_out_only_when_the_chips_in_the_tower_are_lost()
    {
        using var player = await NewPlayer("[0]");
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":20000}""");
        await player.Ask(new StartTowerRound { DifficultyId = 3, BetAmount = 20_000 });
        Assert.Null((await player.Ask(new CheckForOffers())).Offer);
        await Select(player, 0, 1);
        Assert.NotNull((await player.Ask(new CheckForOffers())).Offer);
    }

    /// <summary>
    /// A player who always leaves at the same floor wins, on average, this floor's factor times the chance of reaching it.
    /// </summary>
    [Fact]
    public void A_hundred_thousand_climbs_pay_what_is_planned()
    {
        const int CLIMBS = 100_000;
        var random = new Random(26);
        foreach (var difficulty in TowerPlan.Difficulties)
        {
            var passed = new int[difficulty.TotalRows];
            for (var climb = 0; climb < CLIMBS; climb++)
                foreach (var (row, safe) in TowerPlan.Draw(random, difficulty).Index())
                {
                    if ((safe >> random.Next(difficulty.TilesPerRow) & 1) == 0) break;
                    passed[row]++;
                }
            for (var row = 0; row < passed.Length; row++)
            {
                var chance = Math.Pow((double)difficulty.SafeTilesPerRow / difficulty.TilesPerRow, row + 1);
                var (factor, error) = (difficulty.Multipliers[row], Math.Sqrt(chance * (1 - chance) / CLIMBS));
                Assert.InRange(factor * passed[row] / CLIMBS, factor * (chance - 3 * error), factor * (chance + 3 * error));
                Assert.InRange(factor * chance, 0.93, 1);
            }
        }
    }

    private async Task<HttpPlayer> NewPlayer(params string[] safe)
    {
        var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":3,"chips":50000}""");
        await server.Switch($$"""{"switch":"tower","userId":{{player.Id}},"safe":[{{string.Join(',', safe)}}]}""");
        return player;
    }

    private static Task<TowerTileSelected> Select(HttpPlayer player, int row, int tile) => player.Ask(new SelectTowerTile { RowIndex = row, TileIndex = tile });

    private async Task<long> Chips(HttpPlayer player) => (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
}
