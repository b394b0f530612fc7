using Quillfern.Server.Storage;

namespace Quillfern.Server.Missions;

/// <summary>How far a player is with a mission.</summary>
internal readonly record struct MissionState(long Progress, bool IsClaimed);

/// <summary>What a player has reached on one sheet.</summary>
/// <param name="Chests">
/// How many chests the player has opened. For a hunt, which gives only one chest, the position of this chest, counted from 1; 0 until the
/// player opens it.
/// </param>
/// <param name="Replays">How often the player has started the hunt again.</param>
/// <param name="Draw">The pool from which the missions are drawn; see <see cref="MissionPlan.Of"/>.</param>
internal readonly record struct SheetScore(string Type, long Period, long Points, int Chests, int Replays, int Draw);

/// <summary>Stores how far players are with their missions. A sheet is stored until its period is over and it has been paid.</summary>
internal sealed class MissionStore(Database database)
{
    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE mission (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, progress INTEGER NOT NULL, is_claimed INTEGER NOT NULL,
            PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID
        """,
        """
        CREATE TABLE mission_sheet (
            account INTEGER NOT NULL REFERENCES account (id), type TEXT NOT NULL, period INTEGER NOT NULL, points INTEGER NOT NULL, chests INTEGER NOT NULL,
            PRIMARY KEY (account, type, period)) STRICT, WITHOUT ROWID
        """,
        "CREATE TABLE mission_untold (account INTEGER PRIMARY KEY REFERENCES account (id), xp INTEGER NOT NULL) STRICT",
        "ALTER TABLE mission_sheet ADD COLUMN replays INTEGER NOT NULL DEFAULT 0",
        "DROP TABLE mission_untold",
        "ALTER TABLE mission_sheet ADD COLUMN draw INTEGER NOT NULL DEFAULT 0",
    ];

    public Dictionary<int, MissionState> Missions(int player) => database.Query($"SELECT id, progress, is_claimed FROM mission WHERE account = {player}",
        static row => KeyValuePair.Create(row.GetInt32(0), new MissionState(row.GetInt64(1), row.GetBoolean(2)))).ToDictionary();

    public void Save(int player, int mission, MissionState state) => database.Execute($"""
        INSERT OR REPLACE INTO mission (account, id, progress, is_claimed) VALUES ({player}, {mission}, {state.Progress}, {state.IsClaimed})
        """);

    /// <summary>Returns the player's stored sheets. Days come before weeks, because closing a day adds its points to the week.</summary>
    public IReadOnlyList<SheetScore> Sheets(int player) => database.Query(
        $"SELECT type, period, points, chests, replays, draw FROM mission_sheet WHERE account = {player} ORDER BY type, period",
        static row => new SheetScore(row.GetString(0), row.GetInt64(1), row.GetInt64(2), row.GetInt32(3), row.GetInt32(4), row.GetInt32(5)));

    public SheetScore Score(int player, MissionSheet sheet) =>
        Sheets(player).FirstOrDefault(score => score.Type == sheet.Plan.Type && score.Period == sheet.Period);

    /// <summary>Stores a new sheet, and from which pool its missions are drawn.</summary>
    public void Begin(int player, string type, long period, int draw) => database.Execute(
        $"INSERT INTO mission_sheet (account, type, period, points, chests, draw) VALUES ({player}, {type}, {period}, 0, 0, {draw})");

    /// <summary>Adds points and chests to a sheet, and creates the sheet if it isn't stored yet.</summary>
    public void Add(int player, string type, long period, long points, int chests = 0) => database.Execute($"""
        INSERT INTO mission_sheet (account, type, period, points, chests) VALUES ({player}, {type}, {period}, {points}, {chests})
        ON CONFLICT DO UPDATE SET points = points + {points}, chests = chests + {chests}
        """);

    /// <summary>Deletes the progress on a sheet, and records that the player has started it again.</summary>
    public void Restart(int player, MissionSheet sheet)
    {
        Delete(player, sheet);
        database.Execute($"""
            UPDATE mission_sheet SET points = 0, chests = 0, replays = replays + 1
            WHERE account = {player} AND type = {sheet.Plan.Type} AND period = {sheet.Period}
            """);
    }

    public void Close(int player, MissionSheet sheet)
    {
        Delete(player, sheet);
        database.Execute($"DELETE FROM mission_sheet WHERE account = {player} AND type = {sheet.Plan.Type} AND period = {sheet.Period}");
    }

    private void Delete(int player, MissionSheet sheet) =>
        database.Execute($"DELETE FROM mission WHERE account = {player} AND id BETWEEN {sheet.IdOf(0)} AND {sheet.IdOf(sheet.Plan.Tasks.Count - 1)}");
}
