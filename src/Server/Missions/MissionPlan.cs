using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Missions;

/// <summary>What is to be done, and what it brings.</summary>
/// <param name="Keyword">What counts for it.</param>
public sealed record MissionTask(string Keyword, long Target, params IReadOnlyList<Prize> Rewards)
{
    private const int THROWS_FOR_HOUSE = 2;

    /// <summary>The key of its text: playHands is told as MISSION_PLAY_HANDS.</summary>
    public string Title => "MISSION_" + string.Concat(Keyword.Select(static letter => (char.IsUpper(letter) ? "_" : "") + char.ToUpperInvariant(letter)));

    /// <summary>The place of the task for which this one stands in when a player can't do that any more. Null for most.</summary>
    public int? InsteadOf { get; private init; }

    /// <summary>Who has built everything that there is throws the dice instead.</summary>
    internal static IReadOnlyList<MissionTask> ForEverybody(params IEnumerable<MissionTask> tasks)
    {
        MissionTask[] all = [.. tasks];
        return [.. all, .. all.Index().Where(static task => task.Item.Keyword == MissionKeywords.UPGRADE_STREETS)
            .Select(static task =>
                new MissionTask(MissionKeywords.ROLL_DICE, THROWS_FOR_HOUSE * task.Item.Target, task.Item.Rewards) { InsteadOf = task.Index })];
    }

    internal static MissionTask Daily(string keyword, long target, int points, int xp) =>
        new(keyword, target, new Prize(MissionRewards.ACTIVITY_POINTS, points), Prize.Experience(xp));

    internal static MissionTask Weekly(string keyword, long target) => new(keyword, target, new Prize(MissionRewards.ACTIVITY_POINTS, 40));
}

/// <summary>The missions of a list, which begin anew with each of its periods, and the chests to which their points lead.</summary>
/// <param name="FirstId">Each period takes ten numbers from here on.</param>
/// <param name="AchievementId">The number of its points.</param>
/// <param name="Chests">With the points in all that each needs.</param>
public sealed record MissionPlan(
    string Type, int FirstId, int AchievementId, IReadOnlyList<MissionTask> Tasks, params IReadOnlyList<(long Target, int Item)> Chests)
{
    public static MissionPlan Daily { get; } = new(MissionTypes.DAILY, 0, 301,
        [
            MissionTask.Daily(MissionKeywords.DAILY_LOGIN, 1, 10, 10),
            MissionTask.Daily(MissionKeywords.PLAY_HANDS, 15, 10, 10),
            MissionTask.Daily(MissionKeywords.PLAY_HANDS, 40, 20, 30),
            MissionTask.Daily(MissionKeywords.WIN_HANDS, 5, 15, 20),
            MissionTask.Daily(MissionKeywords.SEE_FLOPS, 10, 15, 20),
            MissionTask.Daily(MissionKeywords.WIN_BIG_BLINDS, 40, 20, 30),
            MissionTask.Daily(MissionKeywords.WIN_TWO_PAIRS, 1, 20, 30),
            MissionTask.Daily(MissionKeywords.ROLL_DICE, 2, 10, 10),
            MissionTask.Daily(MissionKeywords.SAY_HELLO, 1, 10, 10),
        ],
        (30, ItemIds.CLASSIC_CHEST), (60, ItemIds.GOLDEN_CHEST), (100, ItemIds.DIAMOND_CHEST));

    /// <summary>The points of the day count for it, too.</summary>
    public static MissionPlan Weekly { get; } = new(MissionTypes.WEEKLY, 10_000_000, 302,
        MissionTask.ForEverybody(
            MissionTask.Weekly(MissionKeywords.LOGIN_DAYS, 5),
            MissionTask.Weekly(MissionKeywords.PLAY_HANDS, 300),
            MissionTask.Weekly(MissionKeywords.WIN_HANDS, 60),
            MissionTask.Weekly(MissionKeywords.WIN_BIG_BLINDS, 400),
            MissionTask.Weekly(MissionKeywords.WIN_FULL_HOUSE, 3),
            MissionTask.Weekly(MissionKeywords.UPGRADE_STREETS, 5)),
        (250, ItemIds.GOLDEN_WEEKLY_CHEST), (600, ItemIds.DIAMOND_WEEKLY_CHEST));

    /// <summary>Counts at its tables alone. Null for what can be done anywhere.</summary>
    public MissionGroupType? Game { get; init; }

    public static MissionPlan Of(string type, long period) => type switch
    {
        MissionTypes.DAILY => Daily,
        MissionTypes.WEEKLY => Weekly,
        MissionTypes.MANIA => EventPlans.ManiaOf(period),
        _ => EventPlans.HuntOf(period),
    };
}

/// <summary>A plan in one of its periods: days and weeks are a player's own, the others everybody's.</summary>
/// <param name="Period">The number of the day, week or event.</param>
/// <param name="StartTime">Server seconds.</param>
/// <param name="EndTime">The first second that doesn't belong to it.</param>
public sealed record MissionSheet(MissionPlan Plan, long Period, long StartTime, long EndTime)
{
    private const int IDS = 10;

    /// <summary>Of a hunt.</summary>
    public string Colour { get; init; } = "";

    public int IdOf(int task) => Plan.FirstId + (int)Period * IDS + task;

    /// <summary>The number of the first mission for which this keyword counts.</summary>
    public int IdOf(string keyword) => IdOf(Plan.Tasks.Index().First(task => task.Item.Keyword == keyword).Index);

    /// <summary>-1 for the number of a mission that stands elsewhere.</summary>
    public int TaskOf(int id) => id - IdOf(0) is var task && task >= 0 && task < Plan.Tasks.Count ? task : -1;
}
