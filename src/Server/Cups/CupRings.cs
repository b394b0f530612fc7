using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Cups;

/// <summary>
/// Rewards players with a ring for every ten cups that they win at the tables of a location, or with a ticket for every three. Each waits until
/// its player collects it.
/// </summary>
public sealed class CupRings(Services services)
{
    private const int CUPS_FOR_RING = 10, CUPS_FOR_TICKET = 3;

    /// <summary>Stores the cups that count towards each ring and ticket. The column "ring" holds the item number of either.</summary>
    public const string STORAGE =
        "CREATE TABLE ring_point (account INTEGER NOT NULL REFERENCES account (id), ring INTEGER NOT NULL, cups INTEGER NOT NULL, "
            + "fetched INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, ring)) STRICT, WITHOUT ROWID";

    /// <summary>The kinds of tables that bring a ring or a ticket. Several may bring the same.</summary>
    public List<TournamentKind> Kinds { get; } = [];

    /// <summary>Returns the first kind of table that brings this ring. Null if there is none.</summary>
    public TournamentKind? TableOf(int ring) => Kinds.Find(kind => kind.Ring == ring || kind.LaterRings.Contains(ring));

    /// <summary>Counts a cup that the player has won. Called in the transaction that pays the prize.</summary>
    /// <param name="item">The ring or ticket to which the cup brings the player closer.</param>
    public void Count(int player, int item) =>
        services.Database.Execute($"INSERT INTO ring_point (account, ring, cups) VALUES ({player}, {item}, 1) ON CONFLICT DO UPDATE SET cups = cups + 1");

    /// <summary>Returns how close the player is to the next ring or ticket of a location.</summary>
    public AchievementData ProgressOf(int player, TournamentKind kind)
    {
        var target = kind.TicketToWin is null ? CUPS_FOR_RING : CUPS_FOR_TICKET;
        var (cups, fetched) = services.Database.Query($"SELECT cups, fetched FROM ring_point WHERE account = {player} AND ring = {kind.Collected}",
            static row => (row.GetInt64(0), row.GetInt32(1))).SingleOrDefault();
        return new()
        {
            AchievementId = kind.Achievement,
            Type = kind.TicketToWin is null ? MissionTypes.RING : MissionTypes.TICKET,
            Locations = [.. Kinds.Where(other => other.Collected == kind.Collected).Select(static other => other.SaloonId)],
            Progress = cups,
            Levels = [new()
            {
                Level = fetched + 1,
                PreviousLevelTarget = fetched * target,
                Target = (fetched + 1) * target,
                Rewards = [Prize.Item(ItemAfter(kind, fetched))],
            }],
        };
    }

    /// <summary>Gives the player a ring or ticket that they have earned. Returns null if they haven't earned one.</summary>
    public AchievementClaimed? Collect(int player, TournamentKind kind)
    {
        if (ProgressOf(player, kind).Claimable is not { } due) return null;
        services.Database.Execute($"UPDATE ring_point SET fetched = fetched + 1 WHERE account = {player} AND ring = {kind.Collected}");
        foreach (var item in due.Rewards) services.Purse.Give(player, item);
        return new() { ClaimedAchievementId = kind.Achievement, Rewards = due.Rewards, NextAchievement = ProgressOf(player, kind) };
    }

    private static int ItemAfter(TournamentKind kind, int fetched) =>
        fetched % (kind.LaterRings.Count + 1) is > 0 and var later ? kind.LaterRings[later - 1] : kind.Collected ?? 0;
}
