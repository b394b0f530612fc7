using Quillfern.Engine;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

public static class MissionEvents
{
    /// <summary>
    /// Raised when the daily or weekly missions or their points have been fetched, and when a list has caught up on claims or points that
    /// the game had missed.
    /// </summary>
    public static readonly Event<MissionController> OnMissionsRefreshed = new();

    /// <summary>Raised when a mission has advanced, with its previous progress.</summary>
    public static readonly Event<Mission, long> OnMissionProgressUpdated = new();

    /// <summary>Raised when a mission has been claimed, with its rewards.</summary>
    public static readonly Event<Mission, IReadOnlyList<Prize>> OnMissionClaimed = new();

    /// <summary>Raised when a chest of a list has been opened.</summary>
    public static readonly Event<MissionController> OnAchievementLevelClaimed = new();

    /// <summary>Raised when the hunts or manias have been fetched, and when one of them has begun, ended or been reset.</summary>
    public static readonly Event OnListsChanged = new();

    /// <summary>Raised after each of the other events, since the number of things to claim may have changed.</summary>
    public static readonly Event OnClaimablesChanged = new();
}
