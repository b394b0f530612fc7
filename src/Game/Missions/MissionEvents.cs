using Quillfern.Engine;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

public static class MissionEvents
{
    /// <summary>A list has come, for the first time or anew.</summary>
    public static readonly Event<MissionController> OnMissionsRefreshed = new();

    /// <summary>Told with how much of the mission was done before.</summary>
    public static readonly Event<Mission, long> OnMissionProgressUpdated = new();

    /// <summary>A mission is paid. Told with what it brought.</summary>
    public static readonly Event<Mission, IReadOnlyList<Prize>> OnMissionClaimed = new();

    /// <summary>A chest of a list has been opened.</summary>
    public static readonly Event<MissionController> OnAchievementLevelClaimed = new();

    /// <summary>A list has begun or ended, or been replaced.</summary>
    public static readonly Event OnListsChanged = new();

    /// <summary>After each of these: something may wait to be claimed that didn't before, or the other way round.</summary>
    public static readonly Event OnClaimablesChanged = new();
}
