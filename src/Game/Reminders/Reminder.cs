using Quillfern.Engine.Ui;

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
    /// A random delay of up to ten minutes, in seconds. With it, reminders of what comes every day don't always appear at the same time.
    /// </summary>
    public static int SomeMinutes => Random.Shared.Next(600);

    private readonly string m_Key = Type switch
    {
        NotificationType.MissionsReady2 or NotificationType.MissionsReady3 => "REMINDER_MISSIONS_READY",
        _ => "REMINDER_" + string.Concat($"{Type}".Select(static (letter, i) => (i > 0 && char.IsUpper(letter) ? "_" : "") + char.ToUpperInvariant(letter))),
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

    public string Title => Text.Key(m_Key + "_TITLE").Value;
    public string Message => Text.Key(m_Key + "_MESSAGE").Value;
}
