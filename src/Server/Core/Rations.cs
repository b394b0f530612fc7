using Quillfern.Server.Storage;

namespace Quillfern.Server.Core;

/// <summary>
/// What a player has once a day, or again after a while. Each such thing has a name of its own. What was taken is given back only when its
/// request is refused by a <see cref="Refusal"/>, as all else that the request has stored.
/// </summary>
public sealed class Rations(Database database, ServerClock clock, PlayerDays days)
{
    /// <summary>Once on each of the player's days.</summary>
    public bool TryTake(int player, string what)
    {
        if (IsTaken(player, what)) return false;
        Record(player, what, days.Today(player));
        return true;
    }

    /// <summary>Whether the player has had it today.</summary>
    public bool IsTaken(int player, string what) => DayOf(player, what) >= days.Today(player);

    /// <summary>Again after so many seconds.</summary>
    public bool TryTake(int player, string what, long pause)
    {
        if (!clock.HasCome(NextOf(player, what, pause))) return false;
        Record(player, what, clock.Seconds);
        return true;
    }

    /// <summary>The second from which on the player can have it again.</summary>
    public long NextOf(int player, string what, long pause) => clock.Due(LastOf(player, what), pause);

    /// <summary>The second at which the player last had what comes after a pause. 0 for never.</summary>
    public long LastOf(int player, string what) => Noted(player, what);

    /// <summary>The day on which the player last had what comes daily. 0 for never.</summary>
    public long DayOf(int player, string what) => Noted(player, what);

    private long Noted(int player, string what) => database.Number($"SELECT last FROM ration WHERE account = {player} AND what = {what}");

    public void Record(int player, string what, long last) =>
        database.Execute($"INSERT OR REPLACE INTO ration (account, what, last) VALUES ({player}, {what}, {last})");

    /// <summary>Statements that take over what a feature has kept in a table of its own. The ration is named after it.</summary>
    public static IReadOnlyList<string> TakeOver(string table, string column) =>
        [$"INSERT INTO ration (account, what, last) SELECT account, '{table}', {column} FROM {table}", $"DROP TABLE {table}"];
}
