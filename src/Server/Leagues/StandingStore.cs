using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leagues;

/// <summary>Knows how everybody stands right now.</summary>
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

    public Standing Of(int player) =>
        Villager.Find(player) is { } villager ? VillagerStanding.At(villager, clock.Seconds) : (Stored(player) ?? Standing.New(clock.Seconds)).At(clock.Seconds);

    /// <summary>As it was when he last played or asked.</summary>
    public Standing? Stored(int player) => database.Query(
        $"SELECT rank, points, since, falls, highest, is_unranked, hands FROM league WHERE account = {player}",
        static row => new Standing(row.GetInt32(0), row.GetInt64(1), row.GetInt64(2), row.GetInt32(3), row.GetInt32(4), row.GetBoolean(5), row.GetInt32(6)))
        .SingleOrDefault();

    public void Keep(int player, Standing standing) => database.Execute($"""
        INSERT OR REPLACE INTO league (account, rank, points, since, falls, highest, is_unranked, hands)
        VALUES ({player}, {standing.Rank}, {standing.Points}, {standing.Since}, {standing.Falls}, {standing.Highest}, {standing.IsUnranked}, {standing.Hands})
        """);

    /// <summary>Stores what time has brought, so that a new week begins now and not at each question.</summary>
    public Standing Settle(int player)
    {
        var standing = Of(player);
        if (standing != Stored(player)) Keep(player, standing);
        return standing;
    }
}
