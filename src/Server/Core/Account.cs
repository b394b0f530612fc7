using Microsoft.Data.Sqlite;

namespace Quillfern.Server.Core;

/// <summary>The stored data of a player, as it was when it was read.</summary>
/// <param name="Chips">The player's bank, without their chips at tables.</param>
/// <param name="Xp">The experience gained since the player reached their level.</param>
/// <param name="ChipsAtTables">The player's stacks at cash and blackjack tables.</param>
public sealed record Account(
    int Id, string Nickname, long CreatedAt, int Level, long Xp, long Chips, long Gold, bool IsBanned, long ChipsAtTables)
{
    /// <summary>Reads a row whose columns are in the order of the record's parameters.</summary>
    internal static Account Read(SqliteDataReader row) => new(
        row.GetInt32(0), row.GetString(1), row.GetInt64(2), row.GetInt32(3), row.GetInt64(4), row.GetInt64(5), row.GetInt64(6), row.GetBoolean(7),
        row.GetInt64(8));
}
