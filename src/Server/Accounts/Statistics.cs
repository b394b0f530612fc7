using System.Text.Json.Nodes;
using Quillfern.Cards;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>What players have done at the tables, by the names of the wire.</summary>
public sealed class Statistics(Database database)
{
    private const string BEST_HAND = "bestHand";

    private static readonly string[] m_Names =
    [
        "winChips", "biggestHandWon", "winHand", "totalHandsPlayed", "winWithFullhouse", "winWithFlush", "winWithStraight", "winWithTwopairs",
        "winWith72", "onFire", "sitngowon", "spinandplaywon", "bustPlayer", "rebuy", "getRoyalFlush", "foldwithaa",
    ];

    public void Add(int account, string name, long value = 1) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = value + excluded.value
        """);

    public void Raise(int account, string name, long value) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = max(value, excluded.value)
        """);

    public void RaiseBestHand(int account, HandCategory hand) => Raise(account, BEST_HAND, (long)hand);

    public JsonObject ToJson(int account)
    {
        var values = database.Query($"SELECT name, value FROM statistic WHERE account = {account}", row => (row.GetString(0), row.GetInt64(1)))
            .ToDictionary(entry => entry.Item1, entry => entry.Item2);
        var json = new JsonObject();
        foreach (var name in m_Names) json[name] = values.GetValueOrDefault(name);
        json[BEST_HAND] = values.TryGetValue(BEST_HAND, out var hand) ? WinningPlayerData.HAND_NAMES[(int)hand] : "";
        return json;
    }
}
