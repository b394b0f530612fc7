using Quillfern.Cards;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>Counts what players have done, mostly at the tables. The names of the counters are stored, so they must never change.</summary>
public sealed class Statistics(Database database)
{
    public const string LOGINS = "loginCount", ACHIEVEMENTS = "achievementsCompleted";

    private const string BEST_HAND = "bestHand", BEST_CARDS = "bestHandCards";

    public void Add(int account, string name, long value = 1) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = value + excluded.value
        """);

    public void Raise(int account, string name, long value) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = max(value, excluded.value)
        """);

    /// <summary>
    /// Stores a player's hand if it's better than the best hand stored so far. If only the category of that hand is known, a hand of the
    /// same category replaces it.
    /// </summary>
    public void RaiseBestHand(int account, IEnumerable<Card> five)
    {
        var (cards, values) = (CardSet.Of(five), ValuesOf(account));
        var rank = HandEvaluator.Evaluate(cards);
        if ((long)rank.Category < values.GetValueOrDefault(BEST_HAND)) return;
        if (values.TryGetValue(BEST_CARDS, out var before) && !(rank > HandEvaluator.Evaluate(new((ulong)before)))) return;
        Set(account, BEST_HAND, (long)rank.Category);
        Set(account, BEST_CARDS, (long)cards.Bits);
    }

    /// <summary>Returns the statistics that all players see.</summary>
    public UserStatistics Of(int account) => Fill(new UserStatistics(), ValuesOf(account));

    /// <summary>Returns all statistics, for the player themselves.</summary>
    public OwnStatistics AllOf(int account)
    {
        var values = ValuesOf(account);
        return Fill(new OwnStatistics
        {
            TotalChipsWon = values.GetValueOrDefault("winChips"),
            TotalHandsWonWithFullHouse = (int)values.GetValueOrDefault("winWithFullhouse"),
            TotalHandsWonWithFlush = (int)values.GetValueOrDefault("winWithFlush"),
            TotalHandsWonWithStraight = (int)values.GetValueOrDefault("winWithStraight"),
            TotalHandsWonWithTwoPairs = (int)values.GetValueOrDefault("winWithTwopairs"),
            TotalHandsWonWith72 = (int)values.GetValueOrDefault("winWith72"),
            TotalTimesOnFire = (int)values.GetValueOrDefault("onFire"),
            TotalSpinAndPlayWon = (int)values.GetValueOrDefault("spinandplaywon"),
            TotalTimesRebought = (int)values.GetValueOrDefault("rebuy"),
            TotalTimesGottenRoyalFlush = (int)values.GetValueOrDefault("getRoyalFlush"),
            TotalTimesFoldedWithAA = (int)values.GetValueOrDefault("foldwithaa"),
        }, values);
    }

    /// <summary>Returns what is counted outside the tables.</summary>
    public GameStatistics GameOf(int account)
    {
        var values = ValuesOf(account);
        return new() { LoginCount = (int)values.GetValueOrDefault(LOGINS), AchievementsCompleted = (int)values.GetValueOrDefault(ACHIEVEMENTS) };
    }

    /// <summary>Returns the best five cards as text for messages, such as "Th 9h 8h 7h 6h".</summary>
    internal static string Written(CardSet cards)
    {
        Span<Card> five = stackalloc Card[5];
        return string.Join(' ', five[..HandEvaluator.BestFive(cards, five)].ToArray());
    }

    private static T Fill<T>(T statistics, Dictionary<string, long> values) where T : UserStatistics
    {
        statistics.TotalHandsPlayed = (int)values.GetValueOrDefault("totalHandsPlayed");
        statistics.BestHand = values.TryGetValue(BEST_HAND, out var hand) ? WinningPlayerData.HAND_NAMES[(int)hand] : "";
        statistics.BestHandCards = values.TryGetValue(BEST_CARDS, out var cards) ? Written(new((ulong)cards)) : "";
        statistics.TotalHandsWon = (int)values.GetValueOrDefault("winHand");
        statistics.BiggestPotWon = values.GetValueOrDefault("biggestHandWon");
        statistics.TotalSitAndGoWon = (int)values.GetValueOrDefault("sitngowon");
        statistics.TotalPlayersBusted = (int)values.GetValueOrDefault("bustPlayer");
        return statistics;
    }

    private Dictionary<string, long> ValuesOf(int account) =>
        database.Query($"SELECT name, value FROM statistic WHERE account = {account}", static row => (row.GetString(0), row.GetInt64(1)))
            .ToDictionary(static entry => entry.Item1, static entry => entry.Item2);

    private void Set(int account, string name, long value) => database.Execute($"""
        INSERT INTO statistic (account, name, value) VALUES ({account}, {name}, {value})
        ON CONFLICT DO UPDATE SET value = excluded.value
        """);
}
