using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Profiles;

namespace Quillfern.GameBase.Core.Player;

/// <summary>A table at which the player still has a seat.</summary>
public sealed record RunningTable(long GameId, string LocationUid);

/// <summary>Holds the signed-in player and their data.</summary>
public sealed class UserManager : Singleton<UserManager>
{
    private const string PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY = "playTimeUntilLevelUp";

    private double m_CountLevelTimeFrom;

    public UserInformation Information { get; set; } = new();
    public UserStatistics Statistics { get; set; } = new();

    /// <summary>What the player's server does. Known from the log-in on.</summary>
    public ServerHabits Server { get; set; } = new();

    /// <summary>An id for this device, sent with every request. It isn't secret, so it proves nothing.</summary>
    public string DeviceID { get; set; } = "";

    /// <summary>The attribution service's number for this device, and the version of its program. Sent with each log-in; empty if there is none.</summary>
    public (string Id, string Version) Attribution { get; set; } = ("", "");

    public IReadOnlyList<RunningTable> UserMultiPlayerRoomInfoList { get; set; } = [];

    /// <summary>Whole seconds that the player has spent in the game on this device since they reached their current level.</summary>
    public int PlayTimeUntilLevelUp =>
        SaveAndLoadProxy.Instance.LoadInt(PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY) + (int)(Stage.Current.Time.Scaled - m_CountLevelTimeFrom);

    /// <summary>Whether a player's number is that of the signed-in player.</summary>
    public bool IsUser(long userId) => userId == Information.UserID;

    /// <summary>Removes the signed-in player.</summary>
    public void Reset()
    {
        KeepPlayTime();
        (Information, Server) = (new UserInformation(), new ServerHabits());
        UserMultiPlayerRoomInfoList = [];
    }

    public bool CheckTournamentUnlockStatus(int requiredLevel, int locationId) =>
        Information.Level >= requiredLevel || Information.UnlockedTournaments.Contains(locationId);

    protected override void OnCreate()
    {
        Hear(UserEvents.OnLevelChanged, FollowLevel);
        Hear(Stage.Current.Quitting, StorePlayTime);
    }

    private void FollowLevel(int level, int before)
    {
        Log.Info($"Level {level} after {PlayTimeUntilLevelUp} seconds of play.");
        APIManager.Instance.ReportAPIAction(APIActionList.LEVEL_CHANGED, level, before);
        CountFrom(0);
    }

    private void KeepPlayTime()
    {
        if (Information.UserID > 0) CountFrom(PlayTimeUntilLevelUp);
    }

    /// <summary>
    /// Stores the play time and writes the preferences immediately, since the program may end before they are written in the background.
    /// </summary>
    private void StorePlayTime()
    {
        KeepPlayTime();
        SaveAndLoadProxy.Instance.Plain.Flush();
    }

    private void CountFrom(int seconds)
    {
        SaveAndLoadProxy.Instance.SaveInt(PLAY_TIME_UNTIL_LEVEL_UP_SAVE_KEY, seconds);
        m_CountLevelTimeFrom = Stage.Current.Time.Scaled;
    }
}
