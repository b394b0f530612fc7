using Quillfern.Server.Storage;

namespace Quillfern.Server.Core;

/// <summary>
/// Limits what players can get once a day, or again after a pause. Each ration has a name. If a command throws, for example a
/// <see cref="Refusal"/>, the ration that the command took is given back, just as the command's other changes are undone. A command that
/// returns an answer never gives a ration back.
/// </summary>
public sealed class Rations(Database database, ServerClock clock, PlayerDays days)
{
    /// <summary>
    /// Takes a ration that the player can have once a day, by <see cref="PlayerDays"/>. Returns false if they have had it today.
    /// </summary>
    public bool TryTake(int player, string what)
    {
        if (IsTaken(player, what)) return false;
        Record(player, what, days.Today(player));
        return true;
    }

    /// <summary>Whether the player has taken this ration today.</summary>
    public bool IsTaken(int player, string what) => DayOf(player, what) >= days.Today(player);

    /// <summary>Takes a ration that the player can have again after a pause in seconds. Returns false if the pause isn't over.</summary>
    public bool TryTake(int player, string what, long pause)
    {
        if (!clock.HasCome(NextOf(player, what, pause))) return false;
        Record(player, what, clock.Seconds);
        return true;
    }

    /// <summary>Returns the server second from which the player can take the ration again.</summary>
    public long NextOf(int player, string what, long pause) => clock.Due(LastOf(player, what), pause);

    /// <summary>Returns the server second at which the player last took a ration that has a pause. 0 for never.</summary>
    public long LastOf(int player, string what) => Noted(player, what);

    /// <summary>Returns the day on which the player last took a daily ration. 0 for never.</summary>
    public long DayOf(int player, string what) => Noted(player, what);

    private long Noted(int player, string what) => database.Number($"SELECT last FROM ration WHERE account = {player} AND what = {what}");

    public void Record(int player, string what, long last) =>
        database.Execute($"INSERT OR REPLACE INTO ration (account, what, last) VALUES ({player}, {what}, {last})");

    /// <summary>
    /// Returns the SQL statements that move a feature's own table into the rations. The ration gets the name of the table.
    /// </summary>
    public static IReadOnlyList<string> TakeOver(string table, string column) =>
        [$"INSERT INTO ration (account, what, last) SELECT account, '{table}', {column} FROM {table}", $"DROP TABLE {table}"];
}
