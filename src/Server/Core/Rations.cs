using Quillfern.Server.Storage;

namespace Quillfern.Server.Core;

/// <summary>What a player has once a day, or again after a while. Each such thing has a name of its own.</summary>
public sealed class Rations(Database database, ServerClock clock, PlayerDays days)
{
    /// <summary>Once on each of his days.</summary>
    public bool TryTake(int player, string what)
    {
        var today = days.Today(player);
        if (LastOf(player, what) >= today) return false;
        Note(player, what, today);
        return true;
    }

    /// <summary>Again after so many seconds.</summary>
    public bool TryTake(int player, string what, long pause)
    {
        if (!clock.HasCome(NextOf(player, what, pause))) return false;
        Note(player, what, clock.Seconds);
        return true;
    }

    /// <summary>The second from which on he can have it again.</summary>
    public long NextOf(int player, string what, long pause) => clock.Due(LastOf(player, what), pause);

    /// <summary>When he last had it: the day of what comes daily, otherwise the second. 0 for never.</summary>
    public long LastOf(int player, string what) => database.Number($"SELECT last FROM ration WHERE account = {player} AND what = {what}");

    public void Note(int player, string what, long last) => database.Execute($"INSERT OR REPLACE INTO ration (account, what, last) VALUES ({player}, {what}, {last})");

    /// <summary>Statements that take over what a feature has kept in a table of its own. The ration is named after it.</summary>
    public static IReadOnlyList<string> TakeOver(string table, string column) =>
        [$"INSERT INTO ration (account, what, last) SELECT account, '{table}', {column} FROM {table}", $"DROP TABLE {table}"];
}
