using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Server.ScratchCards;

/// <summary>What is printed on scratch cards. Every card wins something.</summary>
public static class ScratchPlan
{
    public const int SIGNS = 10;
    private const int LUCKY = 3, FIELDS = 9;

    /// <summary>
    /// What a card can win, with the chance in percent. There is one number for each winning field: how many base prizes it brings.
    /// </summary>
    private static readonly (int[] Fields, int Weight)[] m_Wins = [([1], 50), ([1, 1], 25), ([5], 14), ([10], 7), ([25], 3), ([100], 1)];

    private static readonly int[] m_Printed = [1, 1, 2, 5, 10, 25, 50, 100];

    public static IReadOnlyList<int> Thresholds { get; } = [10, 25, 100];

    /// <summary>The base prize in chips, by the item number of the coin that the card costs.</summary>
    public static IReadOnlyDictionary<int, long> BasePrizes { get; } = new Dictionary<int, long>
    {
        [ItemIds.CLASSIC_SCRATCH_COIN] = 1_000,
        [ItemIds.GOLD_SCRATCH_COIN] = 5_000,
        [ItemIds.DIAMOND_SCRATCH_COIN] = 25_000,
        [ItemIds.RUBY_SCRATCH_COIN] = 100_000,
        [ItemIds.MOON_SCRATCH_COIN] = 10_000,
    };

    public static Prize JackpotOf(int coin) => Prize.Chips(m_Wins[^1].Fields[0] * BasePrizes[coin]);

    public static ScratchedCard Draw(Random random, long basePrize)
    {
        var left = random.Next(m_Wins.Sum(static win => win.Weight));
        var won = m_Wins.First(win => (left -= win.Weight) < 0).Fields;
        var signs = Enumerable.Range(0, SIGNS).ToArray();
        random.Shuffle(signs);
        ScratchNumber[] numbers =
        [
            .. won.Select(times => Field(signs[0], times, basePrize, times)),
            .. Enumerable.Range(0, FIELDS - won.Length)
                .Select(_ => Field(signs[random.Next(LUCKY, SIGNS)], m_Printed[random.Next(m_Printed.Length)], basePrize, 0)),
        ];
        ScratchNumber[] lucky =
        [
            new() { Id = signs[0], Prize = Prize.Chips(won.Sum() * basePrize), WinWeightValue = 1 },
            .. signs[1..LUCKY].Select(static sign => new ScratchNumber { Id = sign }),
        ];
        random.Shuffle(numbers);
        random.Shuffle(lucky);
        return new() { LuckyNumbers = lucky, Numbers = numbers };
    }

    private static ScratchNumber Field(int sign, int times, long basePrize, int weight) =>
        new() { Id = sign, Prize = Prize.Chips(times * basePrize), WinWeightValue = weight };
}
