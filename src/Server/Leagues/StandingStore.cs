using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leagues;

/// <summary>Stores the standings of players, and calculates those of villagers.</summary>
public sealed class StandingStore(Database database, ServerClock clock)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE league (
            account INTEGER PRIMARY KEY REFERENCES account (id), rank INTEGER NOT NULL, points INTEGER NOT NULL, since INTEGER NOT NULL,
            falls INTEGER NOT NULL, highest INTEGER NOT NULL, is_unranked INTEGER NOT NULL, hands INTEGER NOT NULL) STRICT
        """,
    ];

    /// <summary>Stores the standing from each player's previous week, in case a wrong clock has begun a new week too early.</summary>
    public const string LAST_WEEKS = """
        CREATE TABLE league_before (
            account INTEGER PRIMARY KEY REFERENCES account (id), rank INTEGER NOT NULL, points INTEGER NOT NULL, since INTEGER NOT NULL,
            falls INTEGER NOT NULL, highest INTEGER NOT NULL, is_unranked INTEGER NOT NULL, hands INTEGER NOT NULL) STRICT
        """;

    public Standing Of(int player) =>
        Villager.Find(player) is { } villager
            ? VillagerStanding.At(villager, clock.Seconds) : (Stored(player) ?? Standing.New(clock.Seconds)).At(clock.Seconds);

    /// <summary>
    /// Returns the standing as it was last stored, or null if there is none. If a clock that was wrong for a moment has ended the previous
    /// week by mistake, the standing from that week is returned instead.
    /// </summary>
    public Standing? Stored(int player)
    {
        var weeks = database.Query(
            $"""
            SELECT rank, points, since, falls, highest, is_unranked, hands, 1 AS is_last FROM league WHERE account = {player}
            UNION ALL SELECT rank, points, since, falls, highest, is_unranked, hands, 0 FROM league_before WHERE account = {player}
            ORDER BY is_last DESC
            """,
            static row =>
                new Standing(row.GetInt32(0), row.GetInt64(1), row.GetInt64(2), row.GetInt32(3), row.GetInt32(4), row.GetBoolean(5), row.GetInt32(6)));
        return weeks is [var last, var previous] && HasEndedByMistake(previous, last) ? previous : weeks.FirstOrDefault();
    }

    /// <summary>
    /// Whether the clock was wrong when the previous week ended: more than a week behind, or so far ahead that the week seemed to be over. A
    /// week that ended earlier with a new rank has ended rightly, even if the clock was some hours ahead.
    /// </summary>
    private bool HasEndedByMistake(Standing previous, Standing last) =>
        previous.Since <= clock.Seconds && (previous.Since >= last.Deadline || last.Since > clock.Seconds && last.Since >= previous.Deadline);

    public void Save(int player, Standing standing)
    {
        database.Execute($"INSERT OR REPLACE INTO league_before SELECT * FROM league WHERE account = {player} AND since <> {standing.Since}");
        database.Execute($"""
            INSERT OR REPLACE INTO league (account, rank, points, since, falls, highest, is_unranked, hands)
            VALUES ({player}, {standing.Rank}, {standing.Points}, {standing.Since},
                {standing.Falls}, {standing.Highest}, {standing.IsUnranked}, {standing.Hands})
            """);
    }

    /// <summary>Returns the current standing and stores it, so that a new week begins now and not again with each request.</summary>
    public Standing Settle(int player)
    {
        var standing = Of(player);
        if (standing != Stored(player)) Save(player, standing);
        return standing;
    }
}
