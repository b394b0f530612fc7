using Quillfern.Cards;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>What players have done at the tables, by the names of the wire.</summary>
public sealed class Statistics(Database database)
{
    private const string BEST_HAND = "bestHand";

    public void Add(int account, string name, long value = 1) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = value + excluded.value
        """);

    public void Raise(int account, string name, long value) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = max(value, excluded.value)
        """);

    public void RaiseBestHand(int account, HandCategory hand) => Raise(account, BEST_HAND, (long)hand);

    /// <summary>What players see of it.</summary>
    public UserStatistics Of(int account)
    {
        var values = database.Query($"SELECT name, value FROM statistic WHERE account = {account}", row => (row.GetString(0), row.GetInt64(1)))
            .ToDictionary(entry => entry.Item1, entry => entry.Item2);
        return new()
        {
            TotalHandsPlayed = (int)values.GetValueOrDefault("totalHandsPlayed"),
            BestHand = values.TryGetValue(BEST_HAND, out var hand) ? WinningPlayerData.HAND_NAMES[(int)hand] : "",
            TotalHandsWon = (int)values.GetValueOrDefault("winHand"),
            BiggestPotWon = values.GetValueOrDefault("biggestHandWon"),
            TotalSitAndGoWon = (int)values.GetValueOrDefault("sitngowon"),
            TotalPlayersBusted = (int)values.GetValueOrDefault("bustPlayer"),
        };
    }
}
