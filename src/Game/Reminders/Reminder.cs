using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Reminders;

/// <summary>A message for a player who is using another window or has closed the game.</summary>
/// <param name="FireTime">When the message is shown, in seconds of the host's clock.</param>
public sealed record Reminder(NotificationType Type, double FireTime)
{
    /// <summary>
    /// Seconds. Bonuses and free rolls that will be ready within this time after the player has left the window get no reminder.
    /// </summary>
    public const int NEARLY_READY = 2;

    /// <summary>
    /// Seconds after which reminders of something that ends aren't true any more. A booster may run only a little longer.
    /// </summary>
    private const int SOON_UNTRUE = 500;

    /// <summary>
    /// A random delay of up to ten minutes, in seconds. With it, reminders of what comes every day don't always appear at the same time.
    /// </summary>
    public static int SomeMinutes => Random.Shared.Next(600);

    private readonly string m_Key = Type switch
    {
        NotificationType.BoardwalkRollReady => "LOCAL_NOTIFICATION_DICE_ROLL_",
        NotificationType.MissionsReady or NotificationType.MissionsReady2 or NotificationType.MissionsReady3 => "LOCAL_NOTIFICATION_MISSIONS_",
        NotificationType.XpDoublerTimeLeft => "XP_DOUBLER_REMINDER_",
        NotificationType.CommunityDoublerTimeLeft => "COMMUNITY_DOUBLER_REMINDER_",
        NotificationType.LeagueDoublerTimeLeft => "LEAGUE_DOUBLER_REMINDER_",
        NotificationType.LeagueCheckpointReminder => "LEAGUE_CHECKPOINT_REMINDER_",
        NotificationType.LeagueContinueRanking => "LEAGUE_CONTINUE_RANKING_REMINDER_",
        NotificationType.LeagueRankUpReminder12 => "LEAGUE_RANK_UP_REMINDER_12_",
        NotificationType.LeagueRankUpReminder6 => "LEAGUE_RANK_UP_REMINDER_6_",
        NotificationType.LuckyDiceFreeRollReady => "LOCAL_NOTIFICATION_LUCKY_DICE_FREE_ROLL_",
        NotificationType.FreeChipsReady => "LOCAL_NOTIFICATION_FREE_CHIPS_READY_",
        NotificationType.FreeHalvestraMoneyReady => "LOCAL_NOTIFICATION_FREE_HALVESTRA_MONEY_READY_",
        NotificationType.EventCalendarDayReady => "LOCAL_NOTIFICATION_EVENT_CALENDAR_DAY_READY_",
        NotificationType.EventCalendarBonusRewardReminder => "LOCAL_NOTIFICATION_EVENT_CALENDAR_BONUS_REWARD_REMINDER_",
        _ => "LOCAL_NOTIFICATION_DAILY_WHEEL_",
    };

    /// <inheritdoc cref="LeftNotice.Latest"/>
    public double? Latest => Type switch
    {
        NotificationType.XpDoublerTimeLeft or NotificationType.CommunityDoublerTimeLeft or NotificationType.LeagueDoublerTimeLeft
            or NotificationType.LeagueCheckpointReminder or NotificationType.LeagueRankUpReminder12 or NotificationType.LeagueRankUpReminder6
            => FireTime + SOON_UNTRUE,
        _ => null,
    };

    /// <summary>The name of the drawing beside the message.</summary>
    public string Picture => Type switch
    {
        NotificationType.BoardwalkRollReady => "icons/dice",
        NotificationType.MissionsReady or NotificationType.MissionsReady2 or NotificationType.MissionsReady3 => "icons/missions",
        NotificationType.XpDoublerTimeLeft => "items/booster_xp",
        NotificationType.CommunityDoublerTimeLeft => "items/booster_club",
        NotificationType.LeagueDoublerTimeLeft => "items/booster_league",
        NotificationType.LuckyDiceFreeRollReady => "items/die_amber",
        NotificationType.FreeChipsReady => "icons/chips",
        NotificationType.FreeHalvestraMoneyReady => "icons/board_money",
        NotificationType.EventCalendarDayReady => "icons/calendar",
        NotificationType.EventCalendarBonusRewardReminder => "calendar/golden",
        NotificationType.FreeDailyWheelReady => "icons/wheel",
        _ => "icons/league",
    };

    public string Title => Text.Key(m_Key + "TITLE").Value;
    public string Message => Text.Key(m_Key + "MESSAGE").Value;
}
