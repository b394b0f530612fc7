namespace Quillfern.Game.Reminders;

/// <summary>What the player can be reminded of. The numbers are saved in the file of reminders.</summary>
public enum NotificationType
{
    BoardwalkRollReady = 2,
    MissionsReady = 3,
    MissionsReady2 = 4,
    MissionsReady3 = 5,
    XpDoublerTimeLeft = 6,
    CommunityDoublerTimeLeft = 7,
    LeagueDoublerTimeLeft = 8,
    LeagueCheckpointReminder = 9,
    LeagueContinueRanking = 10,
    LeagueRankUpReminder12 = 11,
    LeagueRankUpReminder6 = 12,
    LuckyDiceFreeRollReady = 13,
    FreeChipsReady = 14,
    FreeHalvestraMoneyReady = 15,
    EventCalendarDayReady = 16,
    EventCalendarBonusRewardReminder = 17,
    FreeDailyWheelReady = 19,
}
