using Quillfern.Engine.Drawing;

namespace Quillfern.Game.ChipStatus;

/// <summary>A player's rank by the chips in their purse. The picture of a chip stands for each rank.</summary>
/// <param name="MinimumChipAmount">The chips that the rank needs, which are also the value of the pictured chip.</param>
/// <param name="Badge">The name of the picture.</param>
/// <param name="Colour">The colour of the pictured chip.</param>
public sealed record ChipStatusTier(long MinimumChipAmount, string Badge, Colour Colour)
{
    public static IReadOnlyList<ChipStatusTier> All { get; } =
    [
        new(100_000, "chips/chip_06_100k", "#E85A60"), new(500_000, "chips/chip_07_500k", "#4A5A7C"), new(2_000_000, "chips/chip_08_2m", "#2FB6B8"),
        new(10_000_000, "chips/chip_09_10m", "#EE78AA"), new(50_000_000, "chips/chip_10_50m", "#FFF3D8"), new(200_000_000, "chips/plaque_11_200m", "#3DB583"),
        new(1_000_000_000, "chips/plaque_12_1b", "#E2505A"), new(5_000_000_000, "chips/plaque_13_5b", "#4A90DE"),
            new(20_000_000_000, "chips/plaque_14_20b", "#35436C"),
    ];

    /// <summary>Returns the rank of a player with this many chips. Null if they have too few for any.</summary>
    public static ChipStatusTier? Of(long chips) => All.LastOrDefault(tier => tier.MinimumChipAmount <= chips);
}
