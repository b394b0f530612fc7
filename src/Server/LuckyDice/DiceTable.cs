using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Server.LuckyDice;

/// <summary>The rules of the lucky dice. Payments are made elsewhere.</summary>
public static class DiceTable
{
    public const int SIGNS = 6, DICE = 3;

    public static IReadOnlyList<long> Bets { get; } = [200, 1_000, 5_000, 20_000, 100_000, 500_000];

    /// <summary>The free chips for each range of player levels, from the highest level down.</summary>
    public static IReadOnlyList<FreeRollLevel> FreeRolls { get; } =
    [
        new() { level = 20, chipsAmount = 3, chipsValue = 20_000 },
        new() { level = 10, chipsAmount = 3, chipsValue = 5_000 },
        new() { level = 5, chipsAmount = 3, chipsValue = 1_000 },
        new() { level = 1, chipsAmount = 3, chipsValue = 200 },
    ];

    public static List<int> Throw(Random random) => [.. Enumerable.Range(0, DICE).Select(_ => random.Next(SIGNS))];

    /// <summary>
    /// Returns what the bets win. Each side of a die has one of six signs, and players bet on signs. A bet wins twice its stake for each
    /// die that shows its sign, so that in the long run players get back what they bet.
    /// </summary>
    public static List<LuckyDiceWinning> Winnings(IEnumerable<LuckyDiceBet> bets, IReadOnlyList<int> rolls) =>
    [
        .. bets
            .Select(bet => new LuckyDiceWinning { index = bet.index, winAmount = 2 * rolls.Count(sign => sign == bet.index) * bet.Total })
            .Where(static won => won.winAmount > 0),
    ];

    /// <summary>
    /// Whether the bets are valid: at most one on each sign, made up of the table's chips, and none above the highest stake.
    /// </summary>
    public static bool IsValid(IReadOnlyList<LuckyDiceBet> bets) =>
        bets.DistinctBy(static bet => bet.index).Count() == bets.Count
        && bets.All(static bet => bet.index is >= 0 and < SIGNS && bet.chips.Count > 0
            && bet.chips.All(static chip => Bets.Contains(chip.value) && chip.amount is > 0 and <= 10_000) && bet.Total <= Bets[^1]);
}
