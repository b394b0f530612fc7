using Quillfern.Protocol.Community;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>A member's points in a week that is over.</summary>
internal sealed record PastPoints(int Club, int Player, int Points, bool IsClaimed);

/// <summary>
/// Stores the points of each member and week. Villagers' points are computed, and stored only when a week ends or the villager leaves. The
/// points of former members stay with the club, under the player number 0.
/// </summary>
internal sealed class PointStore(Database database, ServerClock clock, ClubStore clubs)
{
    private const int NOBODY = 0;

    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE club_points (
            week INTEGER NOT NULL, club INTEGER NOT NULL, player INTEGER NOT NULL, points INTEGER NOT NULL, is_claimed INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY (week, club, player)) STRICT, WITHOUT ROWID
        """,
        "CREATE TABLE club_week (first_day INTEGER NOT NULL) STRICT",
        "CREATE TABLE club_rosette (club INTEGER NOT NULL, trophy TEXT NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (club, trophy)) STRICT, WITHOUT ROWID",
    ];

    /// <summary>
    /// Stores each rosette, which a club gets for a good place, together with the week of the place. So no club gets two rosettes for the
    /// same week. The older table only has totals.
    /// </summary>
    public const string HONOURS =
        "CREATE TABLE club_honour (club INTEGER NOT NULL, week INTEGER NOT NULL, trophy TEXT NOT NULL, PRIMARY KEY (club, week)) STRICT, WITHOUT ROWID";

    /// <summary>Stores which size of chests the chat of each club has reported last, and in which week.</summary>
    public const string SIZES = "CREATE TABLE club_size (club INTEGER PRIMARY KEY, week INTEGER NOT NULL, level INTEGER NOT NULL) STRICT";

    public int Today => Period.DayAt(clock.Seconds);

    /// <summary>The current week. Even if the clock is set back a little, this is never a week that has already ended.</summary>
    public Period Week => Period.Week(Math.Max(Today, Begun));
    public Period LastWeek => Period.Week(Week.First - 7);

    /// <summary>The first day of the latest week that has begun; 0 before the first start.</summary>
    public int Begun
    {
        get => (int)database.Number($"SELECT first_day FROM club_week");
        set
        {
            database.Execute($"DELETE FROM club_week");
            database.Execute($"INSERT INTO club_week VALUES ({value})");
        }
    }

    /// <summary>
    /// Returns this week's points of each member, by player number. The entry for number 0 has the points of former members.
    /// </summary>
    public Dictionary<int, int> In(int club)
    {
        var week = Week;
        var points = database.Query($"SELECT player, points FROM club_points WHERE week = {week.First} AND club = {club}",
            static row => KeyValuePair.Create(row.GetInt32(0), row.GetInt32(1))).ToDictionary();
        foreach (var mate in clubs.MatesIn(club))
            if (Villager.Find(mate.Player) is { } villager) points[villager.Id] = VillagerPoints.Of(villager, mate, week, clock.Seconds);
        return points;
    }

    /// <summary>All clubs with their points of this week, the best first.</summary>
    public IReadOnlyList<(int Club, int Points)> Ranks =>
        [.. clubs.All.Select(club => (Club: club.Id, Points: In(club.Id).Values.Sum())).OrderByDescending(static club => club.Points)
            .ThenBy(static club => club.Club)];

    /// <summary>Returns the club's place among all clubs, from 1 on.</summary>
    public int RankOf(int club) => 1 + Ranks.TakeWhile(other => other.Club != club).Count();

    public void Add(int club, int player, int points) => Add(Week.First, club, player, points);

    public bool IsClaimed(int club, int player) =>
        database.Number($"SELECT is_claimed FROM club_points WHERE week = {Week.First} AND club = {club} AND player = {player}") > 0;

    public void Claim(int week, int club, int player) =>
        database.Execute($"UPDATE club_points SET is_claimed = 1 WHERE week = {week} AND club = {club} AND player = {player}");

    /// <summary>
    /// Stores the villagers' points of a week that ends, and an entry for every member, so that it stays known who belonged to the club.
    /// </summary>
    public void Close(Period week, int club)
    {
        foreach (var mate in clubs.MatesIn(club).Where(mate => mate.Since < week.Ends))
        {
            var points = Villager.Find(mate.Player) is { } villager ? VillagerPoints.Of(villager, mate, week, week.Ends) : 0;
            database.Execute($"INSERT OR IGNORE INTO club_points (week, club, player, points) VALUES ({week.First}, {club}, {mate.Player}, {points})");
        }
    }

    public IReadOnlyList<PastPoints> Of(int week) => database.Query(
        $"SELECT club, player, points, is_claimed FROM club_points WHERE week = {week} ORDER BY points DESC, player",
        static row => new PastPoints(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetBoolean(3)));

    /// <summary>
    /// Deletes the points of former weeks that aren't needed any more. What players have earned, and whether they have opened their chests,
    /// is kept: if the clock is set back, the same week ends a second time.
    /// </summary>
    public void DeleteBefore(int week) =>
        database.Execute($"DELETE FROM club_points WHERE week < {week} AND (points = 0 OR player = {NOBODY} OR player >= {Villager.All[0].Id})");

    public void Leave(Mate mate)
    {
        var week = Week;
        if (Villager.Find(mate.Player) is { } villager) Add(week.First, mate.Club, NOBODY, VillagerPoints.Of(villager, mate, week, clock.Seconds));
        foreach (var (first, points) in database.Query(
            $"SELECT week, points FROM club_points WHERE club = {mate.Club} AND player = {mate.Player}",
            static row => (row.GetInt32(0), row.GetInt32(1))))
            Add(first, mate.Club, NOBODY, points);
        database.Execute($"DELETE FROM club_points WHERE club = {mate.Club} AND player = {mate.Player}");
    }

    public void End(int club)
    {
        database.Execute($"DELETE FROM club_points WHERE club = {club}");
        database.Execute($"DELETE FROM club_rosette WHERE club = {club}");
        database.Execute($"DELETE FROM club_honour WHERE club = {club}");
        database.Execute($"DELETE FROM club_size WHERE club = {club}");
    }

    /// <summary>Records a size that the club's chests have reached this week.</summary>
    /// <returns>False if this size, or a larger one, was recorded before.</returns>
    public bool TryGrow(int club, int level)
    {
        if (database.Number($"SELECT 1 FROM club_size WHERE club = {club} AND week = {Week.First} AND level >= {level}") > 0) return false;
        database.Execute($"INSERT OR REPLACE INTO club_size VALUES ({club}, {Week.First}, {level})");
        return true;
    }

    /// <summary>
    /// Gives a club its rosette for the week, unless it already has one. Weeks before the first one with rosettes bring none, since they end
    /// only if the clock was far behind for a moment.
    /// </summary>
    /// <returns>Whether this call has given the club its rosette.</returns>
    public bool Honour(int club, int week, string trophy) => database.Execute($"""
        INSERT OR IGNORE INTO club_honour (club, week, trophy) SELECT {club}, {week}, {trophy}
        WHERE NOT EXISTS (SELECT 1 FROM club_honour WHERE week < {Week.First}) OR EXISTS (SELECT 1 FROM club_honour WHERE week <= {week})
        """) > 0;

    /// <summary>Returns the club's rosettes. If the clock was set back, rosettes of weeks that aren't over yet are left out.</summary>
    public IReadOnlyList<CommunityLeaderboardTrophy> RosettesOf(int club) => database.Query(
        $"""
        SELECT trophy, sum(amount) FROM (
            SELECT trophy, amount FROM club_rosette WHERE club = {club}
            UNION ALL SELECT trophy, 1 FROM club_honour WHERE club = {club} AND week < {Week.First})
        GROUP BY trophy
        """,
        static row => new CommunityLeaderboardTrophy { TrophyKey = row.GetString(0), Amount = row.GetInt32(1) });

    private void Add(int week, int club, int player, int points) => database.Execute($"""
        INSERT INTO club_points (week, club, player, points) VALUES ({week}, {club}, {player}, {points})
        ON CONFLICT (week, club, player) DO UPDATE SET points = points + {points}
        """);
}
