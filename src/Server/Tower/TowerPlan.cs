using Quillfern.Protocol.Tower;

namespace Quillfern.Server.Tower;

/// <summary>
/// The difficulties of the tower, and what each floor pays. Payments match the risk, rounded down to a quarter of the bet, so that they are
/// whole chips.
/// </summary>
public static class TowerPlan
{
    public static IReadOnlyList<long> Bets { get; } = [200, 1_000, 5_000, 20_000, 100_000, 500_000];

    public static IReadOnlyList<TowerDifficultyConfiguration> Difficulties { get; } =
        [Of(1, "TOWER_EASY", tiles: 4, safe: 3, rows: 10), Of(2, "TOWER_MEDIUM", tiles: 3, safe: 2, rows: 8), Of(3, "TOWER_HARD", tiles: 2, safe: 1, rows: 6)];

    public static TowerDifficultyConfiguration? Find(int id) => Difficulties.FirstOrDefault(difficulty => difficulty.DifficultyId == id);

    /// <summary>Returns what a floor pays for a bet. The client calculates it in the same way.</summary>
    public static long Payout(TowerDifficultyConfiguration difficulty, int row, long bet) => (long)(bet * difficulty.Multipliers[row]);

    /// <summary>Draws the safe cards of every floor, each floor as a bit mask.</summary>
    public static int[] Draw(Random random, TowerDifficultyConfiguration difficulty) => [.. Enumerable.Range(0, difficulty.TotalRows).Select(_ =>
    {
        var tiles = Enumerable.Range(0, difficulty.TilesPerRow).ToArray();
        random.Shuffle(tiles);
        return tiles.Take(difficulty.SafeTilesPerRow).Sum(static tile => 1 << tile);
    })];

    private static TowerDifficultyConfiguration Of(int id, string name, int tiles, int safe, int rows) => new()
    {
        DifficultyId = id,
        DifficultyIndex = id - 1,
        DifficultyName = name,
        InformationLanguageKey = safe == 1 ? "TOWER_ONE_SAFE" : "TOWER_SAFE_OF_TOTAL",
        TilesPerRow = tiles,
        SafeTilesPerRow = safe,
        TotalRows = rows,
        Multipliers = [.. Enumerable.Range(1, rows).Select(row => 4 * Power(tiles, row) / Power(safe, row) / 4.0)],
    };

    private static long Power(int number, int times) => Enumerable.Repeat((long)number, times).Aggregate(static (a, b) => a * b);
}
