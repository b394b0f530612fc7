using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boosters;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Leagues;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Missions;
using Quillfern.Game.Wheels;

namespace Quillfern.Game.Reminders;

/// <summary>Looks through the village for what will be worth coming back for, and when.</summary>
internal static class WhatWaits
{
    private const int HOUR = 60 * 60;
    private const int BOOSTER_WORTH_IT = 600, SOON = 30, NEARLY_READY = 2;

    /// <summary>So that not everything comes at the same minute.</summary>
    private static int SomeMinutes => Random.Shared.Next(600);

    /// <summary>Each with the seconds until then.</summary>
    public static IEnumerable<(NotificationType Type, double Seconds)> From(long? promotedAt) =>
        new[] { Missions(), League(promotedAt), Calendar(), Boosters(), Free() }.SelectMany(static part => part);

    private static IEnumerable<(NotificationType, double)> Missions()
    {
        if (MissionCollectionManager.Instance.Daily is not { Achievement: not null, SecondsLeft: var left }) yield break;
        yield return (NotificationType.MissionsReady, left + SomeMinutes);
        yield return (NotificationType.MissionsReady2, left + TimeManager.TIME_ONE_DAY_IN_SECONDS + SomeMinutes);
        yield return (NotificationType.MissionsReady3, left + 3 * TimeManager.TIME_ONE_DAY_IN_SECONDS + SomeMinutes);
    }

    private static IEnumerable<(NotificationType, double)> League(long? promotedAt)
    {
        if (LeagueManager.Instance is not { LeaguesAvailable: true, Unranked: false, CurrentLeague: { } rank, LeagueTimeLeft: var left } leagues) yield break;
        if (promotedAt + HOUR - Now is > 0 and var soon) yield return (NotificationType.LeagueContinueRanking, soon);
        if (leagues.Data.UserLeague.points < rank.checkpointPoints)
        {
            if (left > 8 * HOUR) yield return (NotificationType.LeagueCheckpointReminder, left - 8 * HOUR);
        }
        else if (left > 12 * HOUR) yield return (NotificationType.LeagueRankUpReminder12, left - 12 * HOUR);
        else if (left > 6 * HOUR) yield return (NotificationType.LeagueRankUpReminder6, left - 6 * HOUR);
    }

    private static IEnumerable<(NotificationType, double)> Calendar()
    {
        var calendar = EventCalendarManager.Instance;
        if (calendar.EventCalendarData is not { Events: [.., var last] } data) yield break;
        if (data.Events.FirstOrDefault(static day => day.StartTime > Now) is { } next)
            yield return (NotificationType.EventCalendarDayReady, next.StartTime - Now + HOUR + SomeMinutes);
        if (calendar.IsBonusReady) yield return (NotificationType.EventCalendarBonusRewardReminder, HOUR);
        else if (last.EndTime > Now && !data.BonusClaimed && data.Rewards is [var first, ..] && calendar.ClaimedDayCount >= first)
            yield return (NotificationType.EventCalendarBonusRewardReminder, last.EndTime - Now + HOUR + SomeMinutes);
    }

    private static IEnumerable<(NotificationType, double)> Boosters()
    {
        var boosters = BoostersManager.Instance;
        if (boosters.ExperienceMultiplierTimeLeft > BOOSTER_WORTH_IT) yield return (NotificationType.XpDoublerTimeLeft, SOON);
        if (boosters.CommunityMultiplierTimeLeft > BOOSTER_WORTH_IT) yield return (NotificationType.CommunityDoublerTimeLeft, SOON);
        if (boosters.LeagueMultiplierTimeLeft > BOOSTER_WORTH_IT) yield return (NotificationType.LeagueDoublerTimeLeft, SOON);
    }

    private static IEnumerable<(NotificationType, double)> Free()
    {
        if (BoardwalkManager.Instance is { BoardwalkData: not null, TimeUntilClaim: > NEARLY_READY and var roll })
            yield return (NotificationType.BoardwalkRollReady, roll);
        if (LuckyDiceManager.Instance is { Locked: false, Config: { } dice } && dice.userFreeRollCooldown - Now is > NEARLY_READY and var throwing)
            yield return (NotificationType.LuckyDiceFreeRollReady, throwing);
        if (SpinningWheelManager.Instance.GetDailySpinCooldownTimeLeft() is > 0 and var turning)
            yield return (NotificationType.FreeDailyWheelReady, turning + SomeMinutes);
        if (!FreeBonusManager.Instance.Initialized) yield break;
        if (FreeBonusManager.Instance.SecondsLeft(FreeBonusChannel.Chips) is > NEARLY_READY and var chips) yield return (NotificationType.FreeChipsReady, chips);
        if (FreeBonusManager.Instance.SecondsLeft(FreeBonusChannel.HalvestraMoney) is > NEARLY_READY and var money)
            yield return (NotificationType.FreeHalvestraMoneyReady, money);
    }

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();
}
