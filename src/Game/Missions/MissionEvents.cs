using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

public static class MissionEvents
{
    /// <summary>A list has come, for the first time or anew.</summary>
    public static Action<MissionController>? OnMissionsRefreshed;

    /// <summary>Told with how much of it was done before.</summary>
    public static Action<Mission, long>? OnMissionProgressUpdated;

    /// <summary>A mission is paid. Told with what it brought.</summary>
    public static Action<Mission, IReadOnlyList<Prize>>? OnMissionClaimed;

    /// <summary>A chest of a list has been opened.</summary>
    public static Action<MissionController>? OnAchievementLevelClaimed;

    /// <summary>A list has begun or ended, or been replaced.</summary>
    public static Action? OnListsChanged;

    /// <summary>After each of these: something may wait to be claimed that didn't before, or the other way round.</summary>
    public static Action? OnClaimablesChanged;
}
