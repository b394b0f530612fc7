using Quillfern.Game.Core.Clock;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>One list of missions, with its points and the chests to which they lead. The server counts; this mirrors it.</summary>
/// <param name="type">One of <see cref="MissionTypes"/>.</param>
/// <param name="ask">Fetches the list.</param>
public sealed class MissionController(string type, Func<Task<Reply<MissionsTold>>> ask)
{
    /// <summary>Seconds between two requests for a list that has ended.</summary>
    private const int CALL_COOLDOWN_SECONDS = 2;

    private long m_LastRequested;

    public string Type => type;

    /// <summary>What can be claimed first, then what goes on, then what is done.</summary>
    public IReadOnlyList<Mission> Missions { get; private set; } = [];

    /// <summary>Null until the list has come.</summary>
    public AchievementData? Achievement { get; private set; }

    public bool Refreshing { get; private set; }

    /// <summary>A new list is due.</summary>
    public bool HasEnded => Achievement is null || Achievement.EndTime < Now;

    public long SecondsLeft => Math.Max(0, (Achievement?.EndTime ?? 0) - Now);

    /// <summary>How many are done and paid.</summary>
    public int ClaimedCount => Missions.Count(static mission => mission.IsClaimed);
    public int ClaimableCount => Missions.Count(static mission => mission.IsClaimable);

    /// <summary>A chest is reached, and nothing else is being opened.</summary>
    public bool CanClaimReward => !InventoryManager.Instance.IsOpeningItem && Achievement?.Claimable is not null;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    public Mission? GetMission(int missionId) => Missions.FirstOrDefault(mission => mission.MissionId == missionId);

    /// <summary>Fetches the list. Null while that is under way, and when it was asked for just now.</summary>
    internal async Task<Reply<MissionsTold>?> Refresh()
    {
        if (Refreshing || Now <= m_LastRequested + CALL_COOLDOWN_SECONDS) return null;
        (Refreshing, m_LastRequested) = (true, Now);
        var reply = await ask();
        Refreshing = false;
        return reply;
    }

    internal void Take(MissionsTold told)
    {
        Missions = told.Missions;
        SortMissions();
        foreach (var points in told.Achievements) Take(points);
    }

    /// <summary>Takes points that came with another list, when they are of the same time as this one.</summary>
    internal void TakeBeside(MissionsTold told)
    {
        foreach (var points in told.Achievements)
            if (points.EndTime == Achievement?.EndTime) Take(points);
    }

    internal void AddPoints(long points)
    {
        if (Achievement is not null) Achievement.Progress += points;
    }

    internal void Take(AchievementClaimed claimed)
    {
        if (Achievement is null || claimed.NextAchievement is not { } next) return;
        Achievement.Progress = next.Progress;
        foreach (var level in Achievement.Levels) level.Claimed |= level.Level <= claimed.ClaimedLevel;
    }

    internal void SortMissions() => Missions =
    [
        .. Missions.OrderBy(static mission => mission.IsClaimed).ThenByDescending(static mission => mission.IsClaimable)
            .ThenByDescending(static mission => Math.Min(1, (float)mission.Progress / Math.Max(1, mission.Target))).ThenBy(static mission => mission.DisplayOrder),
    ];

    private void Take(AchievementData points)
    {
        if (points.Type == type) Achievement = points;
    }
}
