namespace Quillfern.Game.ChipStatus;

/// <summary>How heavy a purse is, told by the largest chip that it could hold.</summary>
/// <param name="MinimumChipAmount">What that chip is worth.</param>
public sealed record ChipStatusTier(long MinimumChipAmount, string Badge)
{
    public static IReadOnlyList<ChipStatusTier> All { get; } =
    [
        new(100_000, "chips/chip_06_100k"), new(500_000, "chips/chip_07_500k"), new(2_000_000, "chips/chip_08_2m"), new(10_000_000, "chips/chip_09_10m"),
        new(50_000_000, "chips/chip_10_50m"), new(200_000_000, "chips/plaque_11_200m"), new(1_000_000_000, "chips/plaque_12_1b"), new(5_000_000_000, "chips/plaque_13_5b"),
        new(20_000_000_000, "chips/plaque_14_20b"),
    ];

    /// <summary>Null for a light purse.</summary>
    public static ChipStatusTier? Of(long chips) => All.LastOrDefault(tier => tier.MinimumChipAmount <= chips);
}
