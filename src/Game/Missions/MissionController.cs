using Quillfern.Game.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>One list of missions, with its points and the chests to which they lead. The server counts; this mirrors it.</summary>
/// <param name="type">One of <see cref="MissionTypes"/>.</param>
public abstract class MissionController(string type)
{
    public string Type => type;

    /// <summary>By which the list is found again when it has been read anew.</summary>
    public virtual string Name => type;

    /// <summary>What can be claimed first, then what goes on, then what is done.</summary>
    public IReadOnlyList<Mission> Missions { get; private set; } = [];

    /// <summary>Null until the list has come, and for those that have no points.</summary>
    public AchievementData? Achievement { get; protected set; }

    public abstract bool HasEnded { get; }
    public abstract long SecondsLeft { get; }

    /// <summary>Whether the list has a side on the board now.</summary>
    public virtual bool IsShown => true;

    /// <summary>The game that the list is about, where it is only one.</summary>
    public virtual MissionGroupType? Game => null;

    public virtual string PointsIcon => "icons/acorn";

    /// <summary>How many missions are done and paid.</summary>
    public int ClaimedCount => Missions.Count(static mission => mission.IsClaimed);
    public virtual int ClaimableCount => Missions.Count(static mission => mission.IsClaimable);

    /// <summary>A chest is reached.</summary>
    public virtual bool HasReward => Achievement?.Claimable is not null;

    /// <summary>A chest is reached, and nothing else is being opened.</summary>
    public bool CanClaimReward => HasReward && !InventoryManager.Instance.IsOpeningItem;

    public Mission? GetMission(int missionId) => Missions.FirstOrDefault(mission => mission.MissionId == missionId);

    /// <summary>Takes what has been claimed and which points there are. False when all of that was known.</summary>
    internal bool CatchUp(IEnumerable<Mission> missions, AchievementData? points)
    {
        var claimed = missions.Where(told => told.IsClaimed && GetMission(told.MissionId) is { IsClaimed: false })
            .Select(told => GetMission(told.MissionId)!).ToArray();
        var isSame = points is null
            || points.Progress == Achievement?.Progress && points.Levels.Select(IsClaimed).SequenceEqual(Achievement.Levels.Select(IsClaimed));
        foreach (var mission in claimed) mission.IsClaimed = true;
        if (!isSame) Achievement = points;
        if (claimed.Length > 0) SortMissions();
        return claimed.Length > 0 || !isSame;

        static bool IsClaimed(AchievementLevelData level) => level.Claimed;
    }

    internal void AddPoints(long points)
    {
        if (Achievement is not null) Achievement.Progress += points;
    }

    internal void SortMissions() => SetMissions(Missions);

    protected void SetMissions(IEnumerable<Mission> missions) => Missions = [.. Sort(missions)];

    protected virtual IEnumerable<Mission> Sort(IEnumerable<Mission> missions) =>
        missions.OrderBy(static mission => mission.IsClaimed).ThenByDescending(static mission => mission.IsClaimable)
            .ThenByDescending(static mission => Math.Min(1, (float)mission.Progress / Math.Max(1, mission.Target)))
                .ThenBy(static mission => mission.DisplayOrder);
}
