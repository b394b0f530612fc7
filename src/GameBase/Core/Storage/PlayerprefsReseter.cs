namespace Quillfern.GameBase.Core.Storage;

/// <summary>Makes room when the device's storage for preferences is full, by deleting all preferences except the important ones.</summary>
public static class PlayerprefsReseter
{
    /// <summary>The keys of the preferences that are never deleted. Keys must match exactly, including capitals.</summary>
    public static IReadOnlySet<string> ImportantPlayerPrefs { get; } = new HashSet<string>
    {
        "email_credentials", "mostRecentSeenJackpot", "LastSpinAndPlayBuyin", "Language", "LastMessageTimeStamp", "mChallengeIdClosed", "hasSeenPromoVideo",
        "pushTriggered", "SettingsSet", "MuteSound", "MuteMusic", "Vibrate", "calendar_remind_me", "hasSeenReferAFriendTutorial",
            "gdpr_policy_version_accepted",
        "vandrelClub_remind_me", "hasSeenVandrelClubTutorial", "hasSeenDailyActivityTutorial", "dailyActivityNotifications",
        "android_notifications_response_count", "android_notifications_response", "timesWherePermissionWasRequested",
        "lastSessionWherePermissionWasRequested", "HasTippedDealer", "SeenTeamChallengeTooltip", "mLastSeenEnded", "HasSeenChallengeId",
        "FirstTimeStatusUpEffect", "PlayerHighestStatusLevel", "SeenProfileStatusTooltip", "fourColoredCards", "ChatSuggestions", "DisableChat",
        "DisableHatAnimations", "DisableHandStrengthMeter", "SLOTS_BET_AMOUNT", "RemindMe_BonusSpin", "stamp_card_popup", "seenStampCardTutorial",
        "hasSeenTeamLeagueTutorial", "pushReminder", "AccountSet", "ConnectPopupCD", "timesCollectBonus", "highRoller", "sessionsCounter", "fullscreen",
        "deviceId", "general",
    };

    /// <summary>Deletes all preferences that aren't important, and writes the others.</summary>
    /// <param name="completed">Called when the preferences have been written.</param>
    public static void HandlePlayerprefsSavingFailed(Action? completed = null)
    {
        var store = SaveAndLoadProxy.Instance.Plain;
        store.DeleteAllBut(ImportantPlayerPrefs);
        store.Flush();
        completed?.Invoke();
    }
}
