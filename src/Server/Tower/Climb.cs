using System.Globalization;
using Quillfern.Protocol.Tower;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tower;

/// <summary>A player's climb. The cards of all floors are fixed from the start.</summary>
/// <param name="Safe">The safe cards of each floor, as a bit mask.</param>
/// <param name="Picks">The card that the player has turned on each floor so far.</param>
internal sealed record Climb(TowerDifficultyConfiguration Difficulty, long Bet, IReadOnlyList<int> Safe, IReadOnlyList<int> Picks)
{
    public int Row => Picks.Count;

    /// <summary>The chips that the player can take now; 0 before the first floor.</summary>
    public long Payout => Row == 0 ? 0 : TowerPlan.Payout(Difficulty, Row - 1, Bet);

    /// <summary>The chips that the player has in the tower: the payout, or the bet before the first floor.</summary>
    public long Worth => Row == 0 ? Bet : Payout;

    public IReadOnlyList<TowerRow> Path =>
        [.. Safe.Select(row => new TowerRow { Tiles = [.. Enumerable.Range(0, Difficulty.TilesPerRow).Select(tile => (row >> tile & 1) == 1)] })];

    public bool IsSafe(int tile) => (Safe[Row] >> tile & 1) == 1;
}

internal sealed class ClimbStore(Database database)
{
    public const string STORAGE =
        """
        CREATE TABLE tower_round (
            account INTEGER PRIMARY KEY REFERENCES account (id), difficulty INTEGER NOT NULL, bet INTEGER NOT NULL, safe TEXT NOT NULL, picks TEXT NOT NULL) STRICT
        """;

    public Climb? Find(int player) => database.Query($"SELECT difficulty, bet, safe, picks FROM tower_round WHERE account = {player}", static row =>
        TowerPlan.Find(row.GetInt32(0)) is { } difficulty
            ? new Climb(difficulty, row.GetInt64(1), Numbers(row.GetString(2)), Numbers(row.GetString(3)))
            : null).SingleOrDefault();

    public void Save(int player, Climb climb) => database.Execute($"""
        INSERT OR REPLACE INTO tower_round (account, difficulty, bet, safe, picks)
        VALUES ({player}, {climb.Difficulty.DifficultyId}, {climb.Bet}, {Text(climb.Safe)}, {Text(climb.Picks)})
        """);

    public void Remove(int player) => database.Execute($"DELETE FROM tower_round WHERE account = {player}");

    private static string Text(IEnumerable<int> numbers) => string.Join(' ', numbers);
    private static int[] Numbers(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static one => int.Parse(one, CultureInfo.InvariantCulture))];
}
