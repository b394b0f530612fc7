/*
 * Builds the answers to mission commands from what the mission book knows about a player's sheets,
 * progress and points. `MissionsFeature` registers the public methods as commands and calls
 * `Count` for deeds that belong to a command. Claims and chests first go to the functions of other
 * features, found by number, and only then to the book. Messages that accompany an answer, such as
 * advanced missions, are added to the call's `Others`.
 */
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Missions;

/// <summary>Answers players who ask for their missions, claim rewards or open chests.</summary>
/// <param name="singles">By mission number, functions that claim a mission that is in none of the lists.</param>
/// <param name="chests">
/// By achievement number, functions that open a chest of another feature. They return null if the player can't open the chest now.
/// </param>
internal sealed class MissionDesk(
    Services services,
    MissionBook book,
    IReadOnlyDictionary<int, Func<int, MissionClaimed>> singles,
    IReadOnlyDictionary<int, Func<int, AchievementClaimed?>> chests)
{
    private readonly Statistics m_Statistics = new(services.Database);

    public DailyMissionsResult TellDaily(CommandCall call, GetDailyMissions request)
    {
        // Comes before the list is read, so that the answer already includes the progress of the
        // log-in.
        CountLogin(call);
        return DailyOf(call.PlayerId);
    }

    public WeeklyMissionsResult TellWeekly(CommandCall call, GetWeeklyMissions request)
    {
        // Asking for the week counts as the log-in of the day, too, whichever list the player
        // opens first.
        CountLogin(call);
        return WeeklyOf(call.PlayerId);
    }

    public ManiaMissionsResult TellManias(CommandCall call, GetManiaMissions request) => ManiasOf(call.Player.Id);

    /// <summary>
    /// Adds the daily and weekly missions and the manias to the answer. This doesn't count as the daily log-in, unlike a player's own request
    /// for these lists.
    /// </summary>
    public void CatchUp(CommandCall call)
    {
        var player = call.PlayerId;
        call.Others.AddRange([Result.Of(DailyOf(player)), Result.Of(WeeklyOf(player)), Result.Of(ManiasOf(player))]);
    }

    /// <summary>
    /// Relies on the book returning the day first and the week second; with fewer than two sheets
    /// the answer stays empty. The week's points are included because points of daily missions also
    /// count for the weekly chests.
    /// </summary>
    private DailyMissionsResult DailyOf(int player) => book.Sheets(player) is [var day, var week, ..]
        ? new() { Missions = book.MissionsOf(player, day), Achievements = [PointsOf(player, day), PointsOf(player, week)] }
        : new();

    private WeeklyMissionsResult WeeklyOf(int player) => book.Sheets(player) is [_, var week, ..]
        ? new() { Missions = book.MissionsOf(player, week), Achievements = [PointsOf(player, week)] }
        : new();

    private ManiaMissionsResult ManiasOf(int player)
    {
        // Stored as an array because both the missions and their groups are built from it.
        MissionSheet[] manias = [.. book.Sheets(player).Where(static sheet => sheet.Plan.Type == MissionTypes.MANIA)];
        return new()
        {
            Missions = [.. manias.SelectMany(mania => book.MissionsOf(player, mania).Select(mission =>
            {
                // The period links a mission to its entry in `MissionGroups`, which uses the same
                // number.
                mission.GroupId = (int)mania.Period;
                return mission;
            }))],
            MissionGroups = [.. manias.Select(static mania => new MissionGroup
            {
                GroupId = (int)mania.Period,
                LanguageKey = "MANIA_" + mania.Plan.Game!.Title,
                ActionText = "MANIA_PLAY_NOW",
                ActionFunction = mania.Plan.Game.Destination,
            })],
            Keywords = [.. MissionCounts.Saloons.Select(static entry => new MissionKeywordData { Keyword = entry.Key, SaloonTypes = entry.Value })],
        };
    }

    public MissionClaimed Claim(CommandCall call, ClaimMission request)
    {
        var player = call.Player.Id;
        // A registered function has the final word, even when it refuses. Only numbers without a
        // function reach the book.
        if (singles.GetValueOrDefault(request.MissionId)?.Invoke(player) is { } single) return single;
        if (book.SheetWith(player, request.MissionId) is not { } sheet) return Refuse(MissionClaimed.NOT_FOUND);
        var (task, state) = (sheet.TaskOf(request.MissionId), book.StateOf(player, request.MissionId));
        if (state.IsClaimed) return Refuse(MissionClaimed.ALREADY_CLAIMED);
        // Reaching the target exactly is enough: with a target of 40, progress 39 is refused and
        // 40 is paid.
        if (state.Progress < sheet.Plan.Tasks[task].Target) return Refuse(MissionClaimed.NOT_COMPLETED);
        var rewards = book.Pay(player, sheet, task);
        // Runs after the payment. Kinds of reward that are unknown to the purse or have no report
        // are skipped.
        foreach (var reward in rewards) services.Purse.Kinds.GetValueOrDefault(reward.Type)?.Report?.Invoke(call, reward);
        return new() { MissionId = request.MissionId, Success = true, Rewards = rewards };

        // A refused claim is a normal answer with a reason, whereas a chest that can't be opened
        // throws a `Refusal`.
        MissionClaimed Refuse(string why) => new() { MissionId = request.MissionId, Message = why };
    }

    public AchievementClaimed Open(CommandCall call, ClaimAchievement request)
    {
        var claimed = Open(call.Player.Id, request);
        // Reached only if a chest was opened, since a `Refusal` leaves the method earlier. Chests
        // of other features count as well.
        m_Statistics.Add(call.Player.Id, Statistics.ACHIEVEMENTS);
        return claimed;
    }

    private AchievementClaimed Open(int player, ClaimAchievement request)
    {
        // Null means that there is no function for this number or that its chest can't be opened
        // now; both cases fall through to the book.
        if (chests.GetValueOrDefault(request.AchievementId)?.Invoke(player) is { } other) return other;
        if (book.OpenChest(player, request.AchievementId) is not var (sheet, chest))
            throw new Refusal(ClaimAchievement.REFUSED, "You haven't reached a chest yet.", "REFUSED_NO_CHEST");
        // Read after the chest is opened, because the claimed levels follow from the number of
        // opened chests.
        var points = PointsOf(player, sheet);
        // Keeps only the next unclaimed level, or the last one if none is left. With daily chests
        // at 30, 60 and 100 points, opening the first leaves the level for 60; opening the third
        // leaves the level for 100, marked as claimed.
        points.Levels = [points.Levels.FirstOrDefault(static level => !level.Claimed) ?? points.Levels[^1]];
        return new()
        {
            ClaimedAchievementId = request.AchievementId,
            NextAchievement = points,
            Rewards = [Prize.Item(chest)],
            Contents = services.Get<ItemsFeature>()!.GiveChest(player, chest, request.OpensChest),
        };
    }

    /// <summary>Counts the daily log-in when the player asks for their missions for the first time that day.</summary>
    private void CountLogin(CommandCall call)
    {
        var day = book.Sheets(call.PlayerId).First(static sheet => sheet.Plan.Type == MissionTypes.DAILY);
        // The day's own mission serves as the marker: once its progress is 1, further requests
        // that day count nothing. This also keeps `LOGIN_DAYS` at one step a day.
        if (book.StateOf(call.PlayerId, day.IdOf(MissionKeywords.DAILY_LOGIN)).Progress == 0)
            Count(call, new Dictionary<string, long> { [MissionKeywords.DAILY_LOGIN] = 1, [MissionKeywords.LOGIN_DAYS] = 1 });
    }

    /// <summary>Counts what a player has done by a command, and sends the missions that have advanced along with the answer.</summary>
    public void Count(CommandCall call, IReadOnlyDictionary<string, long> deeds)
    {
        var steps = book.Count(call.PlayerId, deeds);
        // Without this, deeds that advance no mission would add an empty progress list to the
        // answer.
        if (steps.Count == 0) return;
        call.Others.Add(Result.Of(new MissionProgressResult
        {
            ProgressList = [.. steps.Select(static step => new MissionProgressEntry { MissionId = step.MissionId, Value = step.Value })],
        }));
    }

    /// <summary>
    /// Each level spans from the previous chest's target to its own, so daily chests at 30, 60 and
    /// 100 give 0 to 30, 30 to 60 and 60 to 100. Chests are taken to be opened in order: a count of
    /// 1 marks only level 1 as claimed.
    /// </summary>
    private AchievementData PointsOf(int player, MissionSheet sheet)
    {
        var score = book.ScoreOf(player, sheet);
        return new()
        {
            AchievementId = sheet.Plan.AchievementId,
            Type = sheet.Plan.Type,
            Progress = score.Points,
            EndTime = sheet.EndTime,
            Levels = [.. sheet.Plan.Chests.Select((chest, i) => new AchievementLevelData
            {
                Level = i + 1,
                PreviousLevelTarget = i == 0 ? 0 : sheet.Plan.Chests[i - 1].Target,
                Target = chest.Target,
                Claimed = i < score.Chests,
                Rewards = [Prize.Item(chest.Item)],
            })],
        };
    }
}
