using Quillfern.Protocol.Leaderboards;
using Quillfern.Server.Core;
using Quillfern.Server.Cups;
using Quillfern.Server.Notices;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Leaderboards;

/// <summary>
/// The trophies that players have won. Ranks in past weeks and months don't change any more, so a player's trophies are counted only when
/// their game loads or somebody asks for them.
/// </summary>
internal sealed class TrophyShelf(Services services, RingBoards boards)
{
    private const string COUNTED = "trophy_counted";

    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE trophy (
            account INTEGER NOT NULL REFERENCES account (id), board INTEGER NOT NULL, trophy INTEGER NOT NULL, amount INTEGER NOT NULL,
            PRIMARY KEY (account, board, trophy)) STRICT, WITHOUT ROWID
        """,
        "CREATE TABLE trophy_counted (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT",
        .. Rations.TakeOver(COUNTED, "day"),
        "CREATE TABLE trophy_won (account INTEGER NOT NULL REFERENCES account (id), board INTEGER NOT NULL, "
            + "ended INTEGER NOT NULL, PRIMARY KEY (account, board, ended)) STRICT, WITHOUT ROWID",
    ];

    public IEnumerable<UserTrophyData> Of(int player)
    {
        if (Villager.Find(player) is { } villager) return boards.TrophiesOf(villager);
        Count(player);
        return services.Database.Query($"SELECT board, trophy, amount FROM trophy WHERE account = {player} ORDER BY board, trophy",
            static row => new UserTrophyData { LeaderboardID = row.GetInt32(0), TrophyID = row.GetInt32(1), Amount = row.GetInt32(2) });
    }

    public void Count(int player)
    {
        var (today, counted) = (Period.DayAt(services.Clock.Seconds), (int)services.Rations.DayOf(player, COUNTED));
        // Trophies are counted once a day. A stored day in the future doesn't stop the count, because the clock may have been set back.
        if (counted == today) return;
        services.Rations.Record(player, COUNTED, today);
        foreach (var (ring, kind, end, rank) in boards.Ended(player, Math.Min(counted, today)))
            if (Trophies.Of(rank) is { } trophy && IsFirst(player, RingBoards.NumberOf(ring, kind), end)) Award(player, ring, kind, trophy);
    }

    /// <summary>
    /// Records that a week or month has been counted. Returns false if it was counted before, which happens after the clock was set back.
    /// </summary>
    private bool IsFirst(int player, int board, int end) =>
        services.Database.Execute($"INSERT OR IGNORE INTO trophy_won (account, board, ended) VALUES ({player}, {board}, {end})") > 0;

    private void Award(int player, int ring, int kind, TrophyData trophy)
    {
        services.Database.Execute($"""
            INSERT INTO trophy (account, board, trophy, amount) VALUES ({player}, {RingBoards.NumberOf(ring, kind)}, {trophy.TrophyID}, 1)
            ON CONFLICT (account, board, trophy) DO UPDATE SET amount = amount + 1
            """);
        services.Get<NoticesFeature>()?.Send(player, new()
        {
            Type = kind == 0 ? LeaderboardNotices.WEEKLY : LeaderboardNotices.MONTHLY,
            User = new() { TrophyKey = trophy.TrophyKey, LeaderboardLanguageKey = services.Get<CupsFeature>()?.Rings.TableOf(ring)?.LanguageKey ?? "" },
        });
    }
}
