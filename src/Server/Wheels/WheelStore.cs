using Quillfern.Protocol.Http;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Wheels;

/// <summary>Stores each player's wheels as they were last shown, so that a wheel pays exactly what the player has seen.</summary>
internal sealed class WheelStore(Database database)
{
    public static readonly IReadOnlyList<string> Storage =
    [
        """
        CREATE TABLE wheel (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, slices TEXT NOT NULL, PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID
        """,
        "CREATE TABLE daily_spin (account INTEGER PRIMARY KEY REFERENCES account (id), spun_at INTEGER NOT NULL) STRICT",
    ];

    /// <summary>Returns the player's wheel, or null if they have never been shown it.</summary>
    public SpinningWheelConfigData? Find(int player, int id) =>
        database.Query($"SELECT slices FROM wheel WHERE account = {player} AND id = {id}", static row => JsonText.Parse(row.GetString(0)))
            .Select(HttpRecord.Read<SpinningWheelConfigData>).SingleOrDefault();

    public void Save(int player, SpinningWheelConfigData wheel) =>
        database.Execute($"INSERT OR REPLACE INTO wheel (account, id, slices) VALUES ({player}, {wheel.Id}, {wheel.ToJson().ToJsonString()})");
}
