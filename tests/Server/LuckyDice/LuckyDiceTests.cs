using Quillfern.Protocol.LuckyDice;
using Quillfern.Server.LuckyDice;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.LuckyDice;

public sealed class LuckyDiceTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Each_die_pays_twice_the_stake_and_a_free_roll_comes_once_an_hour()
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2,"chips":10000}""");

        var won = await Roll(line, false, [2, 2, 5], Bet(2, 1_000), Bet(0, 200, 2));
        Assert.Equal((true, 2, 4_000, 12_600), (won.success, Assert.Single(won.winnings).index, won.winnings[0].winAmount, won.bank!.Value.Chips));
        var free = await Roll(line, true, [1, 1, 1], Bet(1, 200, 3));
        Assert.Equal((true, 3_600, 16_200), (free.success, free.winnings[0].winAmount, free.bank!.Value.Chips));
        var again = await Roll(line, true, [1, 1, 1], Bet(1, 200, 3));
        Assert.Equal((LuckyDiceErrors.FREE_ROLL_COOLDOWN_ACTIVE, 16_200), (again.message, again.bank!.Value.Chips));
        await server.Switch("""{"switch":"clock","forwardSeconds":3600}""");
        Assert.Equal(LuckyDiceErrors.INVALID_BET, (await Roll(line, true, [1, 1, 1], Bet(1, 1_000))).message);
        Assert.True((await Roll(line, true, [0, 0, 0], Bet(1, 200))).success);
    }

    [Theory]
    [InlineData(4, 200)]
    [InlineData(5, 1_000)]
    [InlineData(10, 5_000)]
    [InlineData(20, 20_000)]
    public async Task Free_stake_grows_at_these_levels(int level, long chip)
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{level}}}""");
        Assert.Equal(LuckyDiceErrors.INVALID_BET, (await Roll(line, true, [0, 0, 0], Bet(1, chip, 4))).message);
        Assert.True((await Roll(line, true, [0, 0, 0], Bet(1, chip, 3))).success);
    }

    [Fact]
    public async Task An_invalid_bet_costs_nothing()
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":1,"chips":10000}""");
        Assert.Equal(LuckyDiceErrors.LEVEL_TOO_LOW, (await Roll(line, false, [0, 0, 0], Bet(0, 200))).message);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2}""");
        (string Reason, LuckyDiceBet[] Bets)[] cases =
        [
            (LuckyDiceErrors.BETS_LIST_EMPTY, []),
            (LuckyDiceErrors.INVALID_BET, [Bet(6, 200)]),
            (LuckyDiceErrors.INVALID_BET, [Bet(0, 300)]),
            (LuckyDiceErrors.INVALID_BET, [Bet(0, 200), Bet(0, 200)]),
            (LuckyDiceErrors.INVALID_BET, [Bet(0, 200, -1)]),
            (LuckyDiceErrors.INVALID_BET, [Bet(0, 500_000, 2)]),
            (LuckyDiceErrors.NOT_ENOUGH_CHIPS, [Bet(0, 500_000)]),
        ];
        foreach (var (reason, bets) in cases)
        {
            var roll = await Roll(line, false, [0, 0, 0], bets);
            Assert.Equal((reason, 10_000), (roll.message, roll.bank!.Value.Chips));
        }
    }

    [Fact]
    public void A_million_dice_rolls_pay_back_the_sum_of_the_bets()
    {
        const int ROLLS = 1_000_000;
        var random = new Random(27);
        LuckyDiceBet[] bets = [Bet(3, 1_000)];
        var won = 0L;
        for (var i = 0; i < ROLLS; i++) won += DiceTable.Winnings(bets, DiceTable.Throw(random)).Sum(static one => one.winAmount);
        Assert.InRange(won / 1_000.0 / ROLLS, 0.996, 1.004);
    }

    private static LuckyDiceBet Bet(int sign, long value, int amount = 1) => new() { index = sign, chips = [new() { value = value, amount = amount }] };

    private async Task<LuckyDiceRoll> Roll(SocialPlayer line, bool isFree, int[] next, params LuckyDiceBet[] bets)
    {
        await server.Switch($$"""{"switch":"luckyDice","userId":{{line.Player.Id}},"rolls":[{{string.Join(',', next)}}]}""");
        await line.Ask(LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [.. bets], freeRoll = isFree });
        return await line.Wait<LuckyDiceRoll>(LuckyDiceCommands.ROLLED);
    }
}
