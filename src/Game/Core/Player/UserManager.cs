using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Events;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Game.Core.Player;

/// <summary>A table at which the player still sits.</summary>
public sealed record RunningTable(long GameId, string LocationUid);

/// <summary>Where the rest of the game finds the signed-in player.</summary>
public sealed class UserManager : Singleton<UserManager>
{
    public UserInformation Information { get; set; } = new();
    public UserStatistics Statistics { get; set; } = new();

    /// <summary>A label for this device, sent with every request. It proves nothing.</summary>
    public string DeviceID { get; set; } = "";

    public IReadOnlyList<RunningTable> UserMultiPlayerRoomInfoList { get; set; } = [];

    public bool CheckTournamentUnlockStatus(int requiredLevel, int locationId) =>
        Information.Level >= requiredLevel || Information.UnlockedTournaments.Contains(locationId);

    protected override void OnCreate() => UserEvents.OnLevelChanged += Report;
    protected override void OnDestroy() => UserEvents.OnLevelChanged -= Report;

    private static void Report(int level, int before) => APIManager.Instance.ReportAPIAction(APIActionList.LEVEL_CHANGED, level, before);
}
