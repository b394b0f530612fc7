using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Reminders;

/// <summary>A switch for all reminders of one topic.</summary>
/// <param name="Key">The key under which the switch is saved.</param>
public sealed record LocalNotificationsSetting(string Key, string Icon, Text Name, params IReadOnlyList<NotificationType> Types)
{
    public static IReadOnlyList<LocalNotificationsSetting> All { get; } =
    [
        new("RECEIVE_BOARDWALK_LOCAL_NOTIFICATIONS", "icons/dice", Text.Key("REMIND_OF_BOARD"), NotificationType.BoardwalkRollReady),
        new(
            "RECEIVE_MISSIONS_LOCAL_NOTIFICATIONS",
            "icons/missions",
            Text.Key("MISSIONS"),
            NotificationType.MissionsReady,
            NotificationType.MissionsReady2,
            NotificationType.MissionsReady3),
        new("RECEIVE_XP_DOUBLER_LOCAL_NOTIFICATIONS", "icons/star", Text.Key("REMIND_OF_BOOSTER"), NotificationType.XpDoublerTimeLeft),
        new("RECEIVE_COMMUNITY_DOUBLER_LOCAL_NOTIFICATIONS", "icons/club", Text.Key("REMIND_OF_CLUB_BOOSTER"), NotificationType.CommunityDoublerTimeLeft),
        new("RECEIVE_LEAGUE_DOUBLER_LOCAL_NOTIFICATIONS", "icons/league_points", Text.Key("REMIND_OF_LEAGUE_BOOSTER"), NotificationType.LeagueDoublerTimeLeft),
        new("RECEIVE_LEAGUE_LOCAL_NOTIFICATIONS", "icons/league", Text.Key("REMIND_OF_LEAGUE"),
            NotificationType.LeagueCheckpointReminder, NotificationType.LeagueContinueRanking, NotificationType.LeagueRankUpReminder12,
                NotificationType.LeagueRankUpReminder6),
        new("RECEIVE_LUCKY_DICE_LOCAL_NOTIFICATIONS", "items/die_amber", Text.Key("LUCKY_DICE"), NotificationType.LuckyDiceFreeRollReady),
        new("RECEIVE_FREE_CHIPS_LOCAL_NOTIFICATIONS", "icons/chips", Text.Key("REMIND_OF_CHIPS"), NotificationType.FreeChipsReady),
        new("RECEIVE_FREE_HALVESTRA_MONEY_LOCAL_NOTIFICATIONS", "icons/board_money", Text.Key("REMIND_OF_MONEY"), NotificationType.FreeHalvestraMoneyReady),
        new(
            "RECEIVE_EVENT_CALENDAR_LOCAL_NOTIFICATIONS",
            "icons/calendar",
            Text.Key("GIFT_CALENDAR"),
            NotificationType.EventCalendarDayReady,
            NotificationType.EventCalendarBonusRewardReminder),
        new("RECEIVE_FREE_DAILY_WHEEL_LOCAL_NOTIFICATIONS", "icons/wheel", Text.Key("DAILY_WHEEL"), NotificationType.FreeDailyWheelReady),
    ];

    /// <summary>Whether the player gets these reminders. True until the player switches them off.</summary>
    public bool Enabled
    {
        get => SaveAndLoadProxy.Instance.LoadBool(Key, true);
        set => SaveAndLoadProxy.Instance.SaveBool(Key, value);
    }
}
