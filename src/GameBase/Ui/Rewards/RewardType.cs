using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Ui;

/// <summary>Describes how a kind of prize is shown. Features with prizes of their own register them once, when they begin.</summary>
/// <param name="Pictures">The pictures that fly to the counter, used in turn.</param>
public sealed record RewardType(params IReadOnlyList<string> Pictures)
{
    public static RewardType Chips { get; } = new("chips/chip_05_20k", "chips/chip_04_5k", "chips/chip_03_1k", "chips/chip_06_100k")
    {
        Name = Text.Key("CHIPS"),
        Counted = "X_CHIPS",
        Picture = "lobby/pile_1",
        Icon = "icons/chips",
    };

    public static RewardType HalvestraMoney { get; } = new("icons/board_money")
    {
        Name = Text.Key("HALVESTRA_MONEY"),
        Counted = "X_BOARD_MONEY",
        Sign = "<sprite=\"hm_symbol_large_currency\" index=0 tint=1>",
    };

    private static readonly RewardType m_Experience = new("icons/star") { Name = Text.Key("EXPERIENCE"), Counted = "X_EXPERIENCE_WON" };

    /// <summary>A prize that is drawn at random, or that this version of the game doesn't know.</summary>
    public static RewardType Surprise { get; } = new("icons/gift") { IsThing = true, Name = Text.Key("RANDOM_ITEM") };

    private static readonly Dictionary<string, Func<Prize, RewardType>> m_Kinds = new()
    {
        [Prize.CHIPS] = static _ => Chips,
        [Prize.BOARD_MONEY] = static _ => HalvestraMoney,
        [Prize.EXPERIENCE] = static _ => m_Experience,
        [Prize.RANDOM] = static _ => Surprise,
    };

    public Text Name { get; init; }

    /// <summary>
    /// The key of a text that contains the AMOUNT together with the name. Needed because in some languages the name has another form beside
    /// a number. If null, amount and <see cref="Name"/> are written side by side.
    /// </summary>
    public string? Counted { get; init; }

    /// <summary>The picture of the prize when it is shown alone and large.</summary>
    public string Picture { get => field ?? Pictures[0]; init; }

    /// <summary>The small picture beside the prize's amount.</summary>
    public string Icon { get => field ?? Picture; init; }

    /// <summary>A text with markup that goes before the amount, such as a currency symbol. Empty for none.</summary>
    public string Sign { get; init; } = "";

    /// <summary>Whether the prize is an item. <see cref="Prize.Value"/> is then the item's id and not an amount.</summary>
    public bool IsThing { get; init; }

    /// <summary>
    /// Finds the node in the lobby to which the prize flies. Null for chips and money, which fly to their own counters, and for prizes that
    /// don't fly.
    /// </summary>
    public Func<Node?>? Target { get; init; }

    /// <summary>Called with the target when the whole prize has landed there.</summary>
    public Action<Node>? Landed { get; init; }

    /// <summary>
    /// Keeps an amount of the prize out of its counter until the result is disposed of. Null for chips and money, which the wallet holds
    /// back, and for prizes without a counter.
    /// </summary>
    public Func<long, IDisposable>? Hold { get; init; }

    public static void Add(string kind, Func<Prize, RewardType> look) => m_Kinds[kind] = look;

    /// <summary>Returns how a prize is shown. Unknown kinds are shown as a surprise.</summary>
    public static RewardType Of(Prize prize) => m_Kinds.GetValueOrDefault(prize.Type)?.Invoke(prize) ?? Surprise;
}
