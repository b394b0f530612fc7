using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Cups;

/// <summary>
/// Rewards players with a ring for every ten cups that they win at the tables of a location. A ring waits until its player collects it.
/// </summary>
public sealed class CupRings(Services services)
{
    private const int CUPS = 10;

    public const string STORAGE =
        "CREATE TABLE ring_point (account INTEGER NOT NULL REFERENCES account (id), ring INTEGER NOT NULL, cups INTEGER NOT NULL, "
            + "fetched INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, ring)) STRICT, WITHOUT ROWID";

    /// <summary>Counts a cup that the player has won. Called in the transaction that pays the prize.</summary>
    public void Count(int player, int ring) =>
        services.Database.Execute($"INSERT INTO ring_point (account, ring, cups) VALUES ({player}, {ring}, 1) ON CONFLICT DO UPDATE SET cups = cups + 1");

    /// <summary>Returns how close the player is to the next ring of a location.</summary>
    public AchievementData ProgressOf(int player, TournamentKind kind)
    {
        var (cups, fetched) = services.Database.Query($"SELECT cups, fetched FROM ring_point WHERE account = {player} AND ring = {kind.Ring}",
            static row => (row.GetInt64(0), row.GetInt32(1))).SingleOrDefault();
        return new()
        {
            AchievementId = kind.RingAchievement,
            Type = MissionTypes.RING,
            Locations = [kind.SaloonId],
            Progress = cups,
            Levels = [new()
            {
                Level = fetched + 1,
                PreviousLevelTarget = fetched * CUPS,
                Target = (fetched + 1) * CUPS,
                Rewards = [Prize.Item(RingAfter(kind, fetched))],
            }],
        };
    }

    /// <summary>Gives the player a ring that they have earned. Returns null if they haven't earned one.</summary>
    public AchievementClaimed? Collect(int player, TournamentKind kind)
    {
        if (ProgressOf(player, kind).Claimable is not { } due) return null;
        services.Database.Execute($"UPDATE ring_point SET fetched = fetched + 1 WHERE account = {player} AND ring = {kind.Ring}");
        foreach (var ring in due.Rewards) services.Purse.Give(player, ring);
        return new() { ClaimedAchievementId = kind.RingAchievement, Rewards = due.Rewards, NextAchievement = ProgressOf(player, kind) };
    }

    private static int RingAfter(TournamentKind kind, int fetched) =>
        fetched % (kind.LaterRings.Count + 1) is > 0 and var later ? kind.LaterRings[later - 1] : kind.Ring ?? 0;
}
