using Quillfern.Game.Adverts;
using Quillfern.Game.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// A list of missions, with its points and the chests that they lead to. The server counts the progress; this class mirrors it.
/// </summary>
/// <param name="type">One of <see cref="MissionTypes"/>.</param>
public abstract class MissionController(string type)
{
    /// <summary>All missions, also those that are hidden.</summary>
    private IReadOnlyList<Mission> m_All = [];

    public string Type => type;

    /// <summary>Identifies the list. Stays the same when the game fetches the list again.</summary>
    public virtual string Name => type;

    /// <summary>
    /// Missions that can be claimed come first, then open ones, then claimed ones. Missions for watching an advert are left out while there
    /// is none.
    /// </summary>
    public IReadOnlyList<Mission> Missions { get; private set; } = [];

    /// <summary>Whether the server has sent the list, even if it has no missions.</summary>
    public bool HasArrived { get; private set; }

    /// <summary>The list's points and chests. Null until the list has arrived, and for lists without points.</summary>
    public AchievementData? Achievement { get; protected set; }

    public abstract bool HasEnded { get; }
    public abstract long SecondsLeft { get; }

    /// <summary>Whether the notice board shows the list now.</summary>
    public virtual bool IsShown => true;

    /// <summary>The game that the list is about; null if the list is about several games.</summary>
    public virtual MissionGroupType? Game => null;

    public virtual string PointsIcon => "icons/acorn";

    public int ClaimedCount => Missions.Count(static mission => mission.IsClaimed);
    public virtual int ClaimableCount => Missions.Count(static mission => mission.IsClaimable);

    /// <summary>Whether the player has reached a chest that they haven't opened.</summary>
    public virtual bool HasReward => Achievement?.Claimable is not null;

    /// <summary>Whether the player can open a chest now. False while another item is being opened.</summary>
    public bool CanClaimReward => HasReward && !InventoryManager.Instance.IsOpeningItem;

    public Mission? GetMission(int missionId) => m_All.FirstOrDefault(mission => mission.MissionId == missionId);

    /// <summary>Applies claims and points from the server. Returns false if nothing is new.</summary>
    internal bool CatchUp(IEnumerable<Mission> missions, AchievementData? points)
    {
        var claimed = missions.Where(data => data.IsClaimed && GetMission(data.MissionId) is { IsClaimed: false })
            .Select(data => GetMission(data.MissionId)!).ToArray();
        var isSame = points is null
            || points.Progress == Achievement?.Progress && points.Levels.Select(IsClaimed).SequenceEqual(Achievement.Levels.Select(IsClaimed));
        foreach (var mission in claimed) mission.IsClaimed = true;
        if (!isSame) Achievement = points;
        if (claimed.Length > 0) SortMissions();
        return claimed.Length > 0 || !isSame;

        static bool IsClaimed(AchievementLevelData level) => level.Claimed;
    }

    /// <summary>
    /// Raises missions that have just been fetched to the progress that the game already knows. A table may have reported it while the answer
    /// was on its way.
    /// </summary>
    internal void KeepProgress(IEnumerable<Mission> fetched)
    {
        foreach (var mission in fetched) mission.Progress = Math.Max(mission.Progress, GetMission(mission.MissionId)?.Progress ?? 0);
    }

    internal void AddPoints(long points)
    {
        if (Achievement is not null) Achievement.Progress += points;
    }

    internal void SortMissions()
    {
        if (HasArrived) SetMissions(m_All);
    }

    protected void SetMissions(IEnumerable<Mission> missions)
    {
        (m_All, HasArrived) = ([.. missions], true);
        Missions = [.. Sort(m_All.Where(static mission => !mission.IsAdvert || mission.IsClaimed || HasAdvert))];
    }

    /// <summary>
    /// Whether there is an advert for a mission. The one that the player is watching counts, so that its mission stays on the board.
    /// </summary>
    private static bool HasAdvert => MissionClaims.Instance.IsWatching || AdsController.Instance.HasAds(AdPlacement.DailyMission);

    private static IEnumerable<Mission> Sort(IEnumerable<Mission> missions) =>
        missions.OrderBy(static mission => mission.IsClaimed).ThenByDescending(static mission => mission.IsClaimable)
            .ThenByDescending(static mission => Math.Min(1, (float)mission.Progress / Math.Max(1, mission.Target)))
                .ThenByDescending(static mission => mission.IsAdvert).ThenBy(static mission => mission.DisplayOrder);
}
