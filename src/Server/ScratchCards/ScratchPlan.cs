using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.Shop;

namespace Quillfern.Server.ScratchCards;

/// <summary>A kind of scratch card. Every card wins chips, and some win board money or an item, too.</summary>
/// <param name="BasePrize">The base prize in chips for players at low levels.</param>
/// <param name="Item">An item that is worth about as much as the board money.</param>
public sealed record ScratchPlan(long BasePrize, Prize Item)
{
    public const int SIGNS = 10;
    private const int LUCKY = 3, FIELDS = 9;

    /// <summary>What board money and items on a card are worth, in base prizes.</summary>
    private const int WORTH_OF_OTHERS = 5;

    /// <summary>The chips for which the merchant would sell a note of board money to players at low levels.</summary>
    private const int CHIPS_FOR_A_NOTE = 500;

    /// <summary>
    /// What a card can win, with the chance in percent. There is one number for each winning field with chips: how many base prizes it brings.
    /// </summary>
    private static readonly (int[] Chips, bool HasOther, int Weight)[] m_Wins =
    [
        ([1], false, 54), ([1, 1], false, 18), ([1], true, 14), ([5], false, 4), ([5], true, 4), ([10], false, 3), ([25], false, 2), ([100], false, 1),
    ];

    private static readonly int[] m_Printed = [1, 1, 2, 5, 10, 25, 50, 100];

    private static readonly string[] m_Effects = ["", "big", "mega", "ultra"];

    public static IReadOnlyList<int> Thresholds { get; } = [10, 25, 100];

    /// <summary>The kinds of cards, by the item number of the coin that a card costs.</summary>
    public static IReadOnlyDictionary<int, ScratchPlan> All { get; } = new Dictionary<int, ScratchPlan>
    {
        [ItemIds.CLASSIC_SCRATCH_COIN] = new(1_000, Prize.Item(ItemIds.CLASSIC_CARD_PACK)),
        [ItemIds.GOLD_SCRATCH_COIN] = new(5_000, Prize.Item(ItemIds.JADE_DICE)),
        [ItemIds.DIAMOND_SCRATCH_COIN] = new(25_000, Prize.Item(ItemIds.RUBY_DICE, 2)),
        [ItemIds.RUBY_SCRATCH_COIN] = new(100_000, Prize.Item(ItemIds.RUBY_DICE, 8)),
        [ItemIds.MOON_SCRATCH_COIN] = new(10_000, Prize.Item(ItemIds.AMBER_DICE)),
    };

    private Prize BoardMoney => Prize.BoardMoney(WORTH_OF_OTHERS * BasePrize / CHIPS_FOR_A_NOTE);

    /// <summary>The highest prizes, for each level from which on they grow.</summary>
    public IReadOnlyList<ItemJackpot> Jackpots =>
        [.. Packs.Times.Select((times, i) => new ItemJackpot { LevelFrom = Packs.LEVELS_FOR_EACH * i + 1, Prize = Jackpot(times) })];

    /// <param name="times">The factor by which the chips are multiplied at the player's level.</param>
    public Prize Jackpot(int times) => Prize.Chips(m_Wins[^1].Chips[0] * times * BasePrize);

    /// <inheritdoc cref="Jackpot"/>
    public ScratchedCard Draw(Random random, int times)
    {
        var left = random.Next(m_Wins.Sum(static win => win.Weight));
        var (won, hasOther, _) = m_Wins.First(win => (left -= win.Weight) < 0);
        var signs = Enumerable.Range(0, SIGNS).ToArray();
        random.Shuffle(signs);
        var other = random.Next(2) == 0 ? BoardMoney : Item;
        ScratchNumber[] winning = [.. won.Select(size => Field(signs[0], Chips(size), size))];
        if (hasOther) winning = [.. winning, Field(signs[1], other, WORTH_OF_OTHERS)];
        // Each card shows what can be won besides chips.
        Prize[] printed =
        [
            BoardMoney, Item,
            .. Enumerable.Range(0, FIELDS - winning.Length - 2).Select(_ => Chips(m_Printed[random.Next(m_Printed.Length)])),
        ];
        ScratchNumber[] numbers = [.. winning, .. printed.Select(prize => Field(signs[random.Next(LUCKY, SIGNS)], prize, 0))];
        ScratchNumber[] lucky =
        [
            new() { Id = signs[0], Reward = Chips(won.Sum()), WinWeightValue = 1, EffectsType = EffectOf(won.Max()) },
            hasOther ? new() { Id = signs[1], Reward = other, WinWeightValue = 1 } : new() { Id = signs[1] },
            new() { Id = signs[2] },
        ];
        random.Shuffle(numbers);
        random.Shuffle(lucky);
        return new() { LuckyNumbers = lucky, Numbers = numbers };

        Prize Chips(int size) => Prize.Chips(size * times * BasePrize);
    }

    private static string EffectOf(int weight) => m_Effects[Thresholds.Count(needed => weight >= needed)];

    private static ScratchNumber Field(int sign, Prize prize, int weight) =>
        new() { Id = sign, Field = prize, WinWeightValue = weight, EffectsType = EffectOf(weight) };
}
