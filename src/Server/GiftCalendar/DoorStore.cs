using System.Globalization;
using Quillfern.Server.Storage;

namespace Quillfern.Server.GiftCalendar;

/// <summary>A player's calendar: a lane with a house for each day.</summary>
/// <param name="FirstDay">The number of the first day in the player's time zone. It is also the calendar's number.</param>
internal sealed record Lane(int FirstDay, int Days, bool IsBonusClaimed)
{
    public int AfterLast => FirstDay + Days;
}

/// <summary>The door of one house, with the progress of its task.</summary>
/// <param name="Day">The number of the day in the player's time zone. Clients use it as the door's number.</param>
/// <param name="Tables">
/// For a task that counts only once at each kind of table: the templates of the tables that have counted, separated by spaces. Otherwise
/// empty.
/// </param>
internal sealed record Door(int Day, long Progress, long Target, bool IsClaimed, string Tables)
{
    public IEnumerable<int> Counted =>
        Tables.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static table => int.Parse(table, CultureInfo.InvariantCulture));
}

internal sealed class DoorStore(Database database)
{
    public static readonly IReadOnlyList<string> Storage =
    [
        "CREATE TABLE gift_lane (account INTEGER PRIMARY KEY REFERENCES account (id), first_day INTEGER NOT NULL, "
            + "days INTEGER NOT NULL, bonus_claimed INTEGER NOT NULL) STRICT",
        """
        CREATE TABLE gift_door (
            account INTEGER NOT NULL REFERENCES account (id), day INTEGER NOT NULL, progress INTEGER NOT NULL, target INTEGER NOT NULL, claimed INTEGER NOT NULL,
            tables TEXT NOT NULL, PRIMARY KEY (account, day)) STRICT, WITHOUT ROWID
        """,
    ];

    public Lane? Lane(int player) => database.Query($"SELECT first_day, days, bonus_claimed FROM gift_lane WHERE account = {player}",
        static row => new Lane(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2) != 0)).SingleOrDefault();

    public IReadOnlyList<Door> Doors(int player) =>
        database.Query($"SELECT day, progress, target, claimed, tables FROM gift_door WHERE account = {player} ORDER BY day",
        static row => new Door(row.GetInt32(0), row.GetInt64(1), row.GetInt64(2), row.GetInt32(3) != 0, row.GetString(4)));

    public void Save(int player, Lane lane) => database.Execute(
        $"""
        INSERT OR REPLACE INTO gift_lane (account, first_day, days, bonus_claimed)
        VALUES ({player}, {lane.FirstDay}, {lane.Days}, {(lane.IsBonusClaimed ? 1 : 0)})
        """);

    public void Save(int player, Door door) => database.Execute($"""
        INSERT OR REPLACE INTO gift_door (account, day, progress, target, claimed, tables)
        VALUES ({player}, {door.Day}, {door.Progress}, {door.Target}, {(door.IsClaimed ? 1 : 0)}, {door.Tables})
        """);

    public void Clear(int player) => database.Execute($"DELETE FROM gift_door WHERE account = {player}");
}
