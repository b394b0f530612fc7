using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Poker.Tables;

namespace Quillfern.Server.Tests.Accounts;

public sealed class LevelTests
{
    [Fact]
    public void Chips_for_a_level_are_worth_two_big_blinds_of_the_best_open_table()
    {
        var paid = Levels.All.Where(static level => Levels.Reward(level.Level).Type == Prize.CHIPS).ToArray();
        Assert.NotEmpty(paid);
        Assert.All(paid, static level =>
            Assert.True(Levels.Reward(level.Level).Value >= 2 * CashKind.All.Last(table => table.Level <= level.Level).BigBlind, $"Level {level.Level}"));
    }
}
