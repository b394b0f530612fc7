using Quillfern.Engine;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Core.Player;

/// <summary>A table at which the player still sits.</summary>
public sealed record RunningTable(long GameId, string LocationUid);

/// <summary>Where the rest of the game finds the signed-in player.</summary>
public sealed class UserManager : Singleton<UserManager>, IUpdate
{
    private const string PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY = "playTimeUntilLevelUp";

    private double m_CountLevelTimeFrom;

    public UserInformation Information { get; set; } = new();
    public UserStatistics Statistics { get; set; } = new();

    /// <summary>A label for this device, sent with every request. It proves nothing.</summary>
    public string DeviceID { get; set; } = "";

    /// <summary>Names the way in which the player signed in.</summary>
    public string ConnectProvider { get; set; } = "";

    public IReadOnlyList<RunningTable> UserMultiPlayerRoomInfoList { get; set; } = [];

    public bool CheckTournamentUnlockStatus(int requiredLevel, int locationId) =>
        Information.Level >= requiredLevel || Information.UnlockedTournaments.Contains(locationId);

    /// <summary>Seconds played since the last level was reached, earlier runs included.</summary>
    public float PlayTimeUntilLevelUp =>
        SaveAndLoadProxy.Instance.LoadInt(PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY) + (int)(Stage.Current.Time.Scaled - m_CountLevelTimeFrom);

    public void Update()
    {
        Information.CurrentSessionTime += Stage.Current.Time.RealDelta;
        Information.TotalPlaytime += Stage.Current.Time.RealDelta;
    }

    protected override void OnCreate()
    {
        UserEvents.OnLevelChanged += CountAnew;
        Stage.Current.Quitting += KeepPlayTime;
    }

    protected override void OnDestroy()
    {
        UserEvents.OnLevelChanged -= CountAnew;
        Stage.Current.Quitting -= KeepPlayTime;
    }

    private void CountAnew(int level, int before)
    {
        APIManager.Instance.ReportAPIAction(APIActionList.LEVEL_CHANGED, level, before);
        SaveAndLoadProxy.Instance.SaveInt(PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY, 0);
        m_CountLevelTimeFrom = Stage.Current.Time.Scaled;
    }

    private void KeepPlayTime() => SaveAndLoadProxy.Instance.SaveInt(PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY, (int)PlayTimeUntilLevelUp);
}
