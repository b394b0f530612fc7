using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Missions;

/// <summary>The plans of hunts and manias, which take turns week by week. A week's hunt and mania are never about the same game.</summary>
internal static class EventPlans
{
    /// <summary>The number of the tower's highest difficulty.</summary>
    private const string HARD_TOWER = "3";

    private static readonly MissionPlan[] m_Hunts =
    [
        Hunt(MissionGroupType.CashGame,
            (MissionKeywords.WIN_HANDS, 10, 100), (MissionKeywords.SEE_FLOPS, 30, 80),
            (MissionKeywords.WIN_BIG_BLINDS, 150, 150), (MissionKeywords.WIN_STRAIGHT, 1, 120),
            (MissionKeywords.WIN_ALL_IN, 3, 150), (MissionKeywords.PLAY_HANDS, 80, 100), (MissionKeywords.WIN_HANDS, 25, 150),
                (MissionKeywords.WIN_FULL_HOUSE, 1, 150)),
        Hunt(MissionGroupType.LuckyDice,
            (MissionKeywords.PLAY_LUCKY_DICE, 20, 80), (MissionKeywords.WIN_LUCKY_DICE, 15, 100),
            (MissionKeywords.WIN_CHIPS_LUCKY_DICE, 20_000, 120), (MissionKeywords.PLAY_LUCKY_DICE, 100, 120),
            (MissionKeywords.WIN_LUCKY_DICE, 60, 150), (MissionKeywords.WIN_CHIPS_LUCKY_DICE, 100_000, 100),
            (MissionKeywords.PLAY_LUCKY_DICE, 250, 150), (MissionKeywords.WIN_LUCKY_DICE, 150, 180)),
        Hunt(MissionGroupType.SitNGo,
            (MissionKeywords.WIN_HANDS, 10, 100), (MissionKeywords.SEE_FLOPS, 25, 80), (MissionKeywords.PLAY_CUPS, 3, 120),
            (MissionKeywords.WIN_ALL_IN, 3, 150),
            (MissionKeywords.WIN_TWO_PAIRS, 1, 100), (MissionKeywords.PLAY_HANDS, 60, 100), (MissionKeywords.WIN_STRAIGHT, 1, 150),
                (MissionKeywords.WIN_CUPS, 2, 200)),
        Hunt(MissionGroupType.Boardwalk,
            (MissionKeywords.ROLL_DICE, 2, 80), (MissionKeywords.WIN_CHIPS_BOARD, 10_000, 100),
            (MissionKeywords.ROLL_DICE, 6, 150), (MissionKeywords.UPGRADE_STREETS, 2, 120),
            (MissionKeywords.WIN_CHIPS_BOARD, 40_000, 150), (MissionKeywords.ROLL_DICE, 12, 150),
            (MissionKeywords.UPGRADE_STREETS, 4, 100), (MissionKeywords.ROLL_DICE, 18, 150)),
        Hunt(MissionGroupType.Blackjack,
            (MissionKeywords.PLAY_BLACKJACK, 20, 80), (MissionKeywords.WIN_BLACKJACK, 10, 100),
            (MissionKeywords.GET_BLACKJACK, 1, 120), (MissionKeywords.PLAY_BLACKJACK, 60, 120),
            (MissionKeywords.WIN_BLACKJACK, 25, 180), (MissionKeywords.PLAY_BLACKJACK, 100, 180), (MissionKeywords.WIN_BLACKJACK, 45, 220)),
        Hunt(MissionGroupType.Tower,
            (MissionKeywords.PLAY_TOWER, 5, 80), (MissionKeywords.CLIMB_TOWER, 15, 100),
            (MissionKeywords.WIN_CHIPS_TOWER, 20_000, 120), (MissionKeywords.PLAY_TOWER, 20, 120),
            (MissionKeywords.CLIMB_TOWER, 60, 150), (MissionKeywords.WIN_CHIPS_TOWER_AT, 50_000, 100),
            (MissionKeywords.PLAY_TOWER, 50, 150), (MissionKeywords.CLIMB_TOWER, 150, 180)),
        Hunt(MissionGroupType.SpinAndPlay,
            (MissionKeywords.WIN_HANDS, 10, 100), (MissionKeywords.SEE_FLOPS, 20, 80), (MissionKeywords.PLAY_CUPS, 5, 120),
            (MissionKeywords.WIN_ALL_IN, 5, 150),
            (MissionKeywords.WIN_TWO_PAIRS, 1, 100), (MissionKeywords.PLAY_HANDS, 50, 100), (MissionKeywords.WIN_STRAIGHT, 1, 150),
                (MissionKeywords.WIN_CUPS, 3, 200)),
    ];

    private static readonly MissionPlan[] m_Manias =
    [
        Mania(MissionGroupType.SpinAndPlay,
            (MissionKeywords.PLAY_CUPS, 2), (MissionKeywords.WIN_HANDS, 10), (MissionKeywords.WIN_ALL_IN, 3), (MissionKeywords.WIN_CUPS, 2)),
        Mania(MissionGroupType.Blackjack,
            (MissionKeywords.PLAY_BLACKJACK, 15), (MissionKeywords.WIN_BLACKJACK, 10),
            (MissionKeywords.GET_BLACKJACK, 1), (MissionKeywords.WIN_BLACKJACK, 30)),
        Mania(MissionGroupType.LuckyDice,
            (MissionKeywords.PLAY_LUCKY_DICE, 25), (MissionKeywords.WIN_LUCKY_DICE, 20),
            (MissionKeywords.WIN_CHIPS_LUCKY_DICE, 20_000), (MissionKeywords.WIN_LUCKY_DICE, 60)),
        Mania(MissionGroupType.CashGame,
            (MissionKeywords.WIN_HANDS, 5), (MissionKeywords.WIN_BIG_BLINDS, 100), (MissionKeywords.WIN_FLUSH, 1), (MissionKeywords.WIN_ALL_IN, 3)),
        Mania(MissionGroupType.Boardwalk,
            (MissionKeywords.ROLL_DICE, 2), (MissionKeywords.WIN_CHIPS_BOARD, 10_000),
            (MissionKeywords.UPGRADE_STREETS, 2), (MissionKeywords.ROLL_DICE, 10)),
        Mania(MissionGroupType.SitNGo,
            (MissionKeywords.PLAY_CUPS, 2), (MissionKeywords.WIN_HANDS, 10), (MissionKeywords.WIN_ALL_IN, 3), (MissionKeywords.WIN_CUPS, 2)),
        Mania(MissionGroupType.Tower,
            (MissionKeywords.PLAY_TOWER, 5), (MissionKeywords.CLIMB_TOWER, 20),
            (MissionKeywords.WIN_CHIPS_TOWER, 20_000), (MissionKeywords.CLIMB_TOWER, 60)),
    ];

    public static MissionPlan HuntOf(long period) => m_Hunts[period % m_Hunts.Length];

    public static MissionPlan ManiaOf(long period) => m_Manias[period % m_Manias.Length];

    /// <summary>
    /// Creates the plan of a hunt. Unless players start the hunt again, they open only one of its four chests: the more points they have,
    /// the better the chest.
    /// </summary>
    private static MissionPlan Hunt(MissionGroupType game, params IEnumerable<(string Keyword, long Target, int Points)> tasks) => new(
        MissionTypes.HUNT, 30_000_000, 0,
        MissionTask.ForEverybody(tasks.Select(static task =>
        {
            var mission = new MissionTask(task.Keyword, task.Target, new Prize(MissionRewards.HUNT_POINTS, task.Points));
            return task.Keyword == MissionKeywords.WIN_CHIPS_TOWER_AT
                ? mission with { KeywordValue = HARD_TOWER, Title = "MISSION_WIN_CHIPS_HARD_TOWER" } : mission;
        })),
        (100, ItemIds.HUNT_CHESTS), (250, ItemIds.HUNT_CHESTS + 1), (500, ItemIds.HUNT_CHESTS + 2), (900, ItemIds.HUNT_CHESTS + 3))
    { Game = game };

    /// <summary>Creates the plan of a mania. Each of its missions has a different present.</summary>
    private static MissionPlan Mania(MissionGroupType game, params IEnumerable<(string Keyword, long Target)> tasks) => new(
        MissionTypes.MANIA, 20_000_000, 0,
            MissionTask.ForEverybody(tasks.Select(static (task, i) => new MissionTask(task.Keyword, task.Target, Prize.Item(ItemIds.MANIA_GIFTS + i)))))
    { Game = game };
}
