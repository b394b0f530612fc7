using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Missions;

/// <summary>
/// The missions that take turns on the lists of the day and the week. They follow from the date alone, so all players have the same ones.
/// Players who only play poker reach every chest: the day's log-in, medium and hard missions are enough for the last one, and each week has at
/// most one mission about another game that costs chips.
/// </summary>
public static class MissionPool
{
    /// <summary>The number of this pool. A changed pool gets a new number, and this one stays for lists that have already begun.</summary>
    public const int DRAW = 1;

    /// <summary>The level from which every mission of the pool can be done.</summary>
    public const int LEVEL = 3;

    public const int HARD_XP = 30;

    /// <summary>Every second mission needs no game other than poker and the board.</summary>
    private static readonly MissionTask[] m_Easy =
    [
        Daily(MissionKeywords.PLAY_HANDS, 15, 10, Prize.Experience(10)),
        Daily(MissionKeywords.PLAY_CUPS, 1, 10, Prize.Item(ItemIds.SPIN_AND_PLAY_TICKET)) with { Title = "MISSION_PLAY_ONE_CUP" },
        Daily(MissionKeywords.ROLL_DICE, 2, 10, Prize.BoardMoney(5)),
        Daily(MissionKeywords.PLAY_LUCKY_DICE, 10, 10, Prize.Experience(10)),
        Daily(MissionKeywords.SAY_HELLO, 1, 10, Prize.Experience(10)),
        Daily(MissionKeywords.PLAY_BLACKJACK, 5, 10, Prize.Experience(10)),
        Daily(MissionKeywords.ROLL_DICE, 2, 10, Prize.BoardMoney(5)),
        Daily(MissionKeywords.PLAY_TOWER, 3, 10, Prize.Experience(10)),
    ];

    private static readonly MissionTask[] m_Medium =
    [
        Daily(MissionKeywords.WIN_HANDS, 5, 15, Prize.Experience(20)),
        Daily(MissionKeywords.WIN_BIG_BLINDS, 20, 15, Prize.Experience(20)),
        Daily(MissionKeywords.SEE_FLOPS, 10, 15, Prize.Experience(20)),
    ];

    private static readonly MissionTask[] m_Hard =
    [
        Daily(MissionKeywords.PLAY_HANDS, 40, 20, Prize.Experience(HARD_XP)),
        Daily(MissionKeywords.WIN_TWO_PAIRS, 1, 20, Prize.Experience(HARD_XP)),
        Daily(MissionKeywords.WIN_BIG_BLINDS, 40, 20, new(MissionRewards.CLUB_POINTS, 25)),
        Daily(MissionKeywords.SEE_FLOPS, 15, 20, Prize.Experience(HARD_XP)),
    ];

    private static readonly MissionTask[] m_Weekly =
    [
        Weekly(MissionKeywords.PLAY_HANDS, 300),
        Weekly(MissionKeywords.UPGRADE_STREETS, 5),
        Weekly(MissionKeywords.WIN_BLACKJACK, 20),
        Weekly(MissionKeywords.WIN_BIG_BLINDS, 400),
        Weekly(MissionKeywords.WIN_TWO_PAIRS, 15),
        Weekly(MissionKeywords.SEE_FLOPS, 100),
        Weekly(MissionKeywords.ROLL_DICE, 12),
        Weekly(MissionKeywords.CLIMB_TOWER, 40),
        Weekly(MissionKeywords.WIN_HANDS, 60),
        Weekly(MissionKeywords.WIN_STRAIGHT, 5),
        Weekly(MissionKeywords.WIN_FULL_HOUSE, 3),
    ];

    public static IReadOnlyList<MissionTask> Day(long day) =>
        [MissionPlan.Daily.Tasks[0], .. Take(m_Easy, 3, day), .. Take(m_Medium, 2, day), .. Take(m_Hard, 3, day)];

    public static IReadOnlyList<MissionTask> Week(long week) => MissionTask.ForEverybody([MissionPlan.Weekly.Tasks[0], .. Take(m_Weekly, 5, week)]);

    /// <summary>Returns the next missions of a group. After the last one, the first one comes again.</summary>
    private static IEnumerable<MissionTask> Take(MissionTask[] group, int count, long period) =>
        Enumerable.Range(0, count).Select(i => group[(period * count + i) % group.Length]);

    private static MissionTask Daily(string keyword, long target, int points, Prize other) =>
        new(keyword, target, new Prize(MissionRewards.ACTIVITY_POINTS, points), other);

    private static MissionTask Weekly(string keyword, long target) => MissionTask.Weekly(keyword, target);
}
