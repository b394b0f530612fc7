namespace Quillfern.GameBase.Core.Player;

/// <summary>What the player can be reminded of.</summary>
public enum NotificationType
{
    BoardwalkRollReady,
    MissionsReady,
    MissionsReady2,
    MissionsReady3,
    XpDoublerTimeLeft,
    CommunityDoublerTimeLeft,
    LeagueDoublerTimeLeft,
    LeagueCheckpointReminder,
    LeagueContinueRanking,
    LeagueRankUpReminder12,
    LeagueRankUpReminder6,
    LuckyDiceFreeRollReady,
    FreeChipsReady,
    FreeHalvestraMoneyReady,
    EventCalendarDayReady,
    EventCalendarBonusRewardReminder,
    FreeDailyWheelReady,
}
