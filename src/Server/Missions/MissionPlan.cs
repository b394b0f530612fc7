using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Missions;

/// <summary>Something for players to do, and its rewards.</summary>
/// <param name="Keyword">Names what players have to do, such as playHands.</param>
public sealed record MissionTask(string Keyword, long Target, params IReadOnlyList<Prize> Rewards)
{
    private const int THROWS_FOR_HOUSE = 2;

    /// <inheritdoc cref="Mission.KeywordValue"/>
    public string KeywordValue { get; init; } = "";

    /// <summary>The text key of the task, such as MISSION_PLAY_HANDS for the keyword playHands.</summary>
    public string Title
    {
        get => field ?? "MISSION_" + string.Concat(Keyword.Select(static letter => (char.IsUpper(letter) ? "_" : "") + char.ToUpperInvariant(letter)));
        init;
    }

    /// <summary>
    /// The index of the task that this task replaces for players who can't do the original task any more. Null for ordinary tasks.
    /// </summary>
    public int? InsteadOf { get; private init; }

    /// <summary>Adds a substitute for each task that asks for buildings: players who have built everything roll the dice instead.</summary>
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

/// <summary>The missions of a list or event, which start again in each of its periods, and the chests to which their points lead.</summary>
/// <param name="FirstId">The number of the very first mission. Ten numbers are reserved for each period.</param>
/// <param name="AchievementId">The number of the achievement that shows the points of a list; 0 for events.</param>
/// <param name="Chests">The chests, each with the total of points that it needs.</param>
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

    /// <summary>The missions of the week. The points of daily missions count for the chests of the week, too.</summary>
    public static MissionPlan Weekly { get; } = new(MissionTypes.WEEKLY, 10_000_000, 302,
        MissionTask.ForEverybody(
            MissionTask.Weekly(MissionKeywords.LOGIN_DAYS, 5),
            MissionTask.Weekly(MissionKeywords.PLAY_HANDS, 300),
            MissionTask.Weekly(MissionKeywords.WIN_HANDS, 60),
            MissionTask.Weekly(MissionKeywords.WIN_BIG_BLINDS, 400),
            MissionTask.Weekly(MissionKeywords.WIN_FULL_HOUSE, 3),
            MissionTask.Weekly(MissionKeywords.UPGRADE_STREETS, 5)),
        (250, ItemIds.GOLDEN_WEEKLY_CHEST), (600, ItemIds.DIAMOND_WEEKLY_CHEST));

    /// <summary>The only game in which the missions count. Null for lists that count in all games.</summary>
    public MissionGroupType? Game { get; init; }

    /// <param name="draw">
    /// The pool from which a list is drawn. 0 for the missions that never change: those of players below <see cref="MissionPool.LEVEL"/>, and of
    /// lists that began in an earlier version.
    /// </param>
    public static MissionPlan Of(string type, long period, int draw = 0) => type switch
    {
        MissionTypes.DAILY => draw == 0 ? Daily : Daily with { Tasks = MissionPool.Day(period) },
        MissionTypes.WEEKLY => draw == 0 ? Weekly : Weekly with { Tasks = MissionPool.Week(period) },
        MissionTypes.MANIA => EventPlans.ManiaOf(period),
        _ => EventPlans.HuntOf(period),
    };
}

/// <summary>
/// The missions of a plan in one of its periods, such as one day. Days and weeks follow the player's own time zone, events are the same for
/// everybody.
/// </summary>
/// <param name="Period">The number of the day, week or event.</param>
/// <param name="StartTime">The first server second of the period.</param>
/// <param name="EndTime">The first server second after the period.</param>
public sealed record MissionSheet(MissionPlan Plan, long Period, long StartTime, long EndTime)
{
    private const int IDS = 10;

    /// <summary>The theme colour of a hunt; empty for other sheets.</summary>
    public string Colour { get; init; } = "";

    public int IdOf(int task) => Plan.FirstId + (int)Period * IDS + task;

    /// <summary>Returns the number of the first mission with this keyword.</summary>
    public int IdOf(string keyword) => IdOf(Plan.Tasks.Index().First(task => task.Item.Keyword == keyword).Index);

    /// <summary>Returns the index of the task with this mission number, or -1 if the mission is on another sheet.</summary>
    public int TaskOf(int id) => id - IdOf(0) is var task && task >= 0 && task < Plan.Tasks.Count ? task : -1;
}
