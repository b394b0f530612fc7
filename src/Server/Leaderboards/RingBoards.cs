using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Core;
using Quillfern.Server.Rings;
using Quillfern.Server.Storage;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leaderboards;

/// <summary>
/// Leaderboards for each kind of ring, with the players who have won it most often: one for the week, one for the month and one of all
/// time.
/// </summary>
public sealed class RingBoards(Database database, ServerClock clock)
{
    public const string STORAGE = """
        CREATE TABLE ring_win (
            account INTEGER NOT NULL REFERENCES account (id), ring INTEGER NOT NULL, day INTEGER NOT NULL, amount INTEGER NOT NULL,
            PRIMARY KEY (account, ring, day)) STRICT, WITHOUT ROWID
        """;

    /// <summary>The kinds of leaderboards, each with a function that returns the period to which a day belongs.</summary>
    public static IReadOnlyList<(string Type, Func<int, Period> PeriodOf)> Kinds { get; } =
        [(LeaderboardTypes.ITEM_WEEKLY, Period.Week), (LeaderboardTypes.ITEM_MONTHLY, Period.Month), (LeaderboardTypes.ITEM_ALL_TIME, static _ => Period.Ever)];

    private int Today => Period.DayAt(clock.Seconds);

    /// <summary>Returns the number of a leaderboard. These numbers must never change, because stored trophies refer to them.</summary>
    public static int NumberOf(int ring, int kind) => 10 * ring + kind;

    public void Count(int player, ItemData thing, int amount)
    {
        if (thing.AppearanceType != AppearanceTypes.RING) return;
        database.Execute($"""
            INSERT INTO ring_win (account, ring, day, amount) VALUES ({player}, {thing.ItemId}, {Today}, {amount})
            ON CONFLICT (account, ring, day) DO UPDATE SET amount = amount + {amount}
            """);
    }

    /// <summary>Returns the leaderboards of one ring, with everybody's scores.</summary>
    public IEnumerable<(Leaderboard Board, Dictionary<int, long> Scores)> Of(int ring) =>
        from kind in Enumerable.Range(0, Kinds.Count)
        let period = Kinds[kind].PeriodOf(Today)
        select (
            new Leaderboard
            {
                ID = NumberOf(ring, kind),
                Type = Kinds[kind].Type,
                ItemID = ring,
                ResetTime = period == Period.Ever ? -1 : period.Ends,
            },
            ScoresOf(ring, period));

    /// <summary>Returns how often each player and villager has won a kind of ring in a period so far.</summary>
    public Dictionary<int, long> ScoresOf(int ring, Period period)
    {
        var scores =
            database.Query($"SELECT account, sum(amount) FROM ring_win WHERE ring = {ring} AND day >= {period.First} AND day < {period.End} GROUP BY account",
            static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt64(1))).ToDictionary();
        var until = Math.Min(period.Ends, clock.Seconds);
        foreach (var villager in Villager.All)
            scores[villager.Id] = VillagerRings.Won(villager, ring, until) - (period == Period.Ever ? 0 : VillagerRings.Won(villager, ring, period.Begins));
        return scores;
    }

    /// <summary>
    /// Returns the periods in which the player has won rings and which have ended since the given day, each with the player's final rank.
    /// </summary>
    public IEnumerable<(int Ring, int Kind, int End, int Rank)> Ended(int player, int after)
    {
        var today = Today;
        var wins = database.Query(
            $"SELECT ring, day FROM ring_win WHERE account = {player} AND day >= {after - 62}",
            static row => (Ring: row.GetInt32(0), Day: row.GetInt32(1)));
        return from win in wins
               from kind in Enumerable.Range(0, Kinds.Count)
               let period = Kinds[kind].PeriodOf(win.Day)
               where period.End > after && period.End <= today
               group win by (win.Ring, kind, period) into ended
               let scores = ScoresOf(ended.Key.Ring, ended.Key.period)
               let own = scores[player]
               select (ended.Key.Ring, ended.Key.kind, ended.Key.period.End, 1
                   + scores.Count(other => other.Value > own || other.Value == own && other.Key < player));
    }

    /// <summary>
    /// Returns all trophies that a villager has won so far. For these trophies, villagers are ranked only among themselves.
    /// </summary>
    public IEnumerable<UserTrophyData> TrophiesOf(Villager villager) =>
        from ring in VillagerRings.Of(villager, clock.Seconds).Select(static own => own.Ring)
        from kind in Enumerable.Range(0, Kinds.Count)
        from period in Before(Today, Kinds[kind].PeriodOf)
        let own = WonIn(villager, ring, period)
        where own > 0
        let rank = 1 + Villager.All.Count(other => WonIn(other, ring, period) is var won && (won > own || won == own && other.Id < villager.Id))
        let trophy = Trophies.Of(rank)
        where trophy is not null
        group trophy by (Board: NumberOf(ring, kind), trophy.TrophyID) into won
        select new UserTrophyData { LeaderboardID = won.Key.Board, TrophyID = won.Key.TrophyID, Amount = won.Count() };

    private static IEnumerable<Period> Before(int day, Func<int, Period> periodOf)
    {
        for (var period = periodOf(Period.DayAt(VillagerLife.BEGINNING)); period.End <= day; period = periodOf(period.End)) yield return period;
    }

    private static long WonIn(Villager villager, int ring, Period period) =>
        VillagerRings.Won(villager, ring, period.Ends) - VillagerRings.Won(villager, ring, period.Begins);
}
