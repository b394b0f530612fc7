using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Ui;

/// <summary>How a kind of prize is shown. A feature that brings a kind of its own adds it once, when it begins.</summary>
/// <param name="Pictures">What flies of it, in turn.</param>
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
        Name = Text.Key("BOARD_MONEY"),
        Counted = "X_BOARD_MONEY",
        Sign = "<sprite=\"hm_symbol_large_currency\" index=0 tint=1>",
    };

    private static readonly RewardType m_Experience = new("icons/star") { Name = Text.Key("EXPERIENCE"), Counted = "X_EXPERIENCE_WON" };

    private static readonly RewardType m_Gift = new("icons/gift") { IsThing = true };

    private static readonly Dictionary<string, Func<Prize, RewardType>> m_Kinds = new()
    {
        [Prize.CHIPS] = static _ => Chips,
        [Prize.BOARD_MONEY] = static _ => HalvestraMoney,
        [Prize.EXPERIENCE] = static _ => m_Experience,
        [Prize.RANDOM] = static _ => m_Gift with { Name = Text.Key("SURPRISE") },
    };

    public Text Name { get; init; }

    /// <summary>The text in which its name follows an AMOUNT, where that is a phrase of its own.</summary>
    public string? Counted { get; init; }

    /// <summary>How the prize is shown alone and large.</summary>
    public string Picture { get => field ?? Pictures[0]; init; }

    /// <summary>How the prize is shown small, beside its amount.</summary>
    public string Icon { get => field ?? Picture; init; }

    /// <summary>Marked text before the prize's amount.</summary>
    public string Sign { get; init; } = "";

    /// <summary>The prize's value tells which one it is, and not how much.</summary>
    public bool IsThing { get; init; }

    /// <summary>Finds what the prize flies to in the lobby. Chips and money know their counters.</summary>
    public Func<Node?>? Target { get; init; }

    /// <summary>Keeps so many of the prize out of its counter until what it gives back is disposed of. Chips and money are kept by the wallet.</summary>
    public Func<long, IDisposable>? Hold { get; init; }

    public static void Add(string kind, Func<Prize, RewardType> look) => m_Kinds[kind] = look;

    /// <summary>What nobody has added is shown as a gift.</summary>
    public static RewardType Of(Prize prize) => m_Kinds.GetValueOrDefault(prize.Type)?.Invoke(prize) ?? m_Gift;
}
