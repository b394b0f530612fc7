using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Leagues;
using Quillfern.Server.Notices;
using Quillfern.Server.Social;

namespace Quillfern.Server.Missions;

/// <summary>The new progress of a mission that has advanced.</summary>
internal readonly record struct MissionStep(string Type, int MissionId, long Value);

/// <summary>
/// Counts and pays the missions of all players, and closes the missions of past days, weeks and events. Players then get the rewards that
/// they have earned, even if they never claimed them.
/// </summary>
internal sealed class MissionBook(Services services, MissionCalendar calendar)
{
    private readonly MissionStore m_Store = new(services.Database);

    /// <summary>
    /// By keyword, functions that say whether a player can still do missions with this keyword. Everybody can do missions whose keyword has
    /// no entry.
    /// </summary>
    public Dictionary<string, Func<int, bool>> Abilities { get; } = [];

    /// <summary>
    /// Returns the sheets with the player's missions: first those of the day and of the week, then those of events that are taking place,
    /// begin soon or can still be claimed. Older sheets are paid and closed.
    /// </summary>
    public IReadOnlyList<MissionSheet> Sheets(int player)
    {
        var today = services.Days.Today(player);
        MissionSheet[] sheets = [Begin(player, MissionTypes.DAILY, today), Begin(player, MissionTypes.WEEKLY, Period.WeekOf(today)), .. calendar.Sheets];
        var over = m_Store.Sheets(player).Where(score =>
            !sheets.Any(sheet => sheet.Plan.Type == score.Type && sheet.Period == score.Period) && !calendar.IsAhead(score));
        Prize[] paid = [.. over.SelectMany(score => Close(player, SheetOf(player, MissionPlan.Of(score.Type, score.Period, score.Draw), score.Period)))];
        if (paid.Length > 0) AnnouncePaid(player, paid);
        return sheets;
    }

    /// <summary>
    /// Returns the sheet with a mission, or null. A sheet that is over is found until another request closes it, since the player may have
    /// pressed "Claim" in its last second.
    /// </summary>
    public MissionSheet? SheetWith(int player, int mission)
    {
        return Stored(player).FirstOrDefault(IsIt) ?? Sheets(player).FirstOrDefault(IsIt);

        bool IsIt(MissionSheet sheet) => sheet.TaskOf(mission) >= 0;
    }

    /// <summary>
    /// Opens the next chest of the day or the week. Returns its sheet and its item number, or null if there is no chest that the player can
    /// open now. A sheet that is over still counts until another request closes it, as for <see cref="SheetWith"/>.
    /// </summary>
    public (MissionSheet Sheet, int Item)? OpenChest(int player, int achievement)
    {
        // Events have no achievement of their own. Their number is 0.
        foreach (var sheet in Stored(player).Where(sheet => sheet.Plan.AchievementId is > 0 and var id && id == achievement))
            if (OpenChest(player, sheet) is { } chest) return (sheet, chest);
        return null;
    }

    public bool IsRunning(MissionSheet sheet) => services.Clock.Seconds is var now && sheet.StartTime <= now && now < sheet.EndTime;

    public MissionState StateOf(int player, int mission) => m_Store.Missions(player).GetValueOrDefault(mission);

    public SheetScore ScoreOf(int player, MissionSheet sheet) => m_Store.Score(player, sheet);

    /// <summary>Counts what a player has done, and returns the missions that have advanced.</summary>
    /// <param name="deeds">How much the player has done, by keyword. The value that limits a keyword is written behind it.</param>
    /// <param name="saloon">The type of the table at which the player has done it; empty if it wasn't at a table.</param>
    public IReadOnlyList<MissionStep> Count(int player, IReadOnlyDictionary<string, long> deeds, string saloon = "")
    {
        var steps = new List<MissionStep>();
        var sheets = Sheets(player);
        var states = m_Store.Missions(player);
        foreach (var sheet in sheets.Where(sheet => IsOpen(player, sheet, saloon)))
        {
            for (var i = 0; i < sheet.Plan.Tasks.Count; i++)
            {
                var (task, id) = (sheet.Plan.Tasks[i], sheet.IdOf(i));
                var state = states.GetValueOrDefault(id);
                if (deeds.GetValueOrDefault(task.Keyword + task.KeywordValue) is not (> 0 and var amount)
                    || state.Progress >= task.Target || !IsFor(player, sheet, i)) continue;
                steps.Add(Advance(player, sheet, i, state.Progress + amount));
            }
        }
        return steps;
    }

    /// <summary>Sets the progress of a mission.</summary>
    public MissionStep Advance(int player, MissionSheet sheet, int task, long progress)
    {
        progress = Math.Clamp(progress, 0, sheet.Plan.Tasks[task].Target);
        m_Store.Save(player, sheet.IdOf(task), StateOf(player, sheet.IdOf(task)) with { Progress = progress });
        // This stores the sheet if it is new. Only stored sheets are paid and closed at their end.
        m_Store.Add(player, sheet.Plan.Type, sheet.Period, 0);
        return new(sheet.Plan.Type, sheet.IdOf(task), progress);
    }

    /// <summary>Pays for a mission that is done.</summary>
    public IReadOnlyList<Prize> Pay(int player, MissionSheet sheet, int task)
    {
        m_Store.Save(player, sheet.IdOf(task), StateOf(player, sheet.IdOf(task)) with { IsClaimed = true });
        var rewards = RewardsOf(player, sheet.Plan.Tasks[task]);
        var points = rewards.Where(static reward => MissionRewards.IsPoints(reward.Type)).Sum(static reward => reward.Value);
        m_Store.Add(player, sheet.Plan.Type, sheet.Period, points);
        if (sheet.Plan.Type == MissionTypes.DAILY) m_Store.Add(player, MissionTypes.WEEKLY, Period.WeekOf(sheet.Period), points);
        services.Purse.Give(player, rewards.Where(static reward => !MissionRewards.IsPoints(reward.Type)));
        return rewards;
    }

    /// <summary>Pays for all missions of a sheet that are done but not yet paid, and returns the rewards.</summary>
    public IReadOnlyList<Prize> PayDone(int player, MissionSheet sheet)
    {
        var paid = new List<Prize>();
        for (var i = 0; i < sheet.Plan.Tasks.Count; i++)
            if (StateOf(player, sheet.IdOf(i)) is { IsClaimed: false, Progress: var progress } && progress >= sheet.Plan.Tasks[i].Target)
                paid.AddRange(Pay(player, sheet, i));
        return paid;
    }

    /// <summary>
    /// Marks the next chest of a sheet as opened, and returns its item number. Null if there is no chest that the player can open now.
    /// </summary>
    public int? OpenChest(int player, MissionSheet sheet)
    {
        var score = ScoreOf(player, sheet);
        if (sheet.Plan.Type == MissionTypes.HUNT) return OpenOnlyChest(player, sheet, score);
        if (score.Chests >= sheet.Plan.Chests.Count || score.Points < sheet.Plan.Chests[score.Chests].Target) return null;
        m_Store.Add(player, sheet.Plan.Type, sheet.Period, 0, chests: 1);
        return sheet.Plan.Chests[score.Chests].Item;
    }

    public void Restart(int player, MissionSheet sheet) => m_Store.Restart(player, sheet);

    public IReadOnlyList<Mission> MissionsOf(int player, MissionSheet sheet)
    {
        var states = m_Store.Missions(player);
        return [.. sheet.Plan.Tasks.Index().Where(task => IsFor(player, sheet, task.Index)).Select(entry =>
        {
            var (i, task) = entry;
            var state = states.GetValueOrDefault(sheet.IdOf(i));
            return new Mission
            {
                MissionId = sheet.IdOf(i),
                MissionType = sheet.Plan.Type,
                Title = task.Title,
                Description = task.Title + "_INFO",
                Progress = state.Progress,
                Target = task.Target,
                Keyword = task.Keyword,
                KeywordValue = task.KeywordValue,
                IsClaimed = state.IsClaimed,
                TemplateIds = TablesOf(sheet.Plan, task),
                DisplayOrder = (task.InsteadOf ?? i) + 1,
                StartTime = sheet.StartTime,
                EndTime = sheet.EndTime,
                Rewards = RewardsOf(player, task),
            };
        })];
    }

    /// <summary>
    /// Returns the mission's rewards. The daily log-in pays more points at higher league ranks, and players without a club get experience in
    /// place of club points.
    /// </summary>
    public IReadOnlyList<Prize> RewardsOf(int player, MissionTask task) => [.. task.Rewards.Select(reward => reward.Type switch
    {
        MissionRewards.ACTIVITY_POINTS when task.Keyword == MissionKeywords.DAILY_LOGIN
            && services.Get<LeaguesFeature>()?.LoginPointsOf(player) is > 0 and var points => new Prize(reward.Type, points),
        MissionRewards.CLUB_POINTS when services.Purse.Kinds.GetValueOrDefault(reward.Type)?.IsFor(player) != true => Prize.Experience(MissionPool.HARD_XP),
        _ => reward,
    })];

    /// <summary>
    /// Whether the task is among the player's missions. If a task isn't done and the player can't do it any more, a substitute takes its
    /// place.
    /// </summary>
    private bool IsFor(int player, MissionSheet sheet, int task)
    {
        if (sheet.Plan.Tasks[task].InsteadOf is { } first) return !IsFor(player, sheet, first);
        return Abilities.GetValueOrDefault(sheet.Plan.Tasks[task].Keyword)?.Invoke(player) != false
            || StateOf(player, sheet.IdOf(task)).Progress >= sheet.Plan.Tasks[task].Target;
    }

    /// <summary>Whether a sheet counts what is done at this type of table. A hunt counts nothing more once its chest has been opened.</summary>
    private bool IsOpen(int player, MissionSheet sheet, string saloon) =>
        IsRunning(sheet)
            && (sheet.Plan.Game is not { } game || game.Saloon == saloon) && (sheet.Plan.Type != MissionTypes.HUNT || ScoreOf(player, sheet).Chests == 0);

    /// <summary>
    /// Returns the templates of the tables at which a task counts. Empty if there is no choice: the task counts at every table where it can
    /// be done.
    /// </summary>
    private IReadOnlyList<int> TablesOf(MissionPlan plan, MissionTask task) =>
        plan.Game is { } game && MissionCounts.Saloons.GetValueOrDefault(task.Keyword) is { Count: > 1 }
            ? services.Floor.Catalogue.TemplatesOf(game.Saloon) : [];

    /// <summary>
    /// Marks the one chest that a hunt gives as opened. While the hunt is running, only its last chest, at the mansion, can be opened;
    /// afterwards, the best chest that the player has reached.
    /// </summary>
    private int? OpenOnlyChest(int player, MissionSheet hunt, SheetScore score)
    {
        var reached = hunt.Plan.Chests.Count(chest => score.Points >= chest.Target);
        if (score.Chests > 0 || reached == 0 || IsRunning(hunt) && reached < hunt.Plan.Chests.Count) return null;
        m_Store.Add(player, hunt.Plan.Type, hunt.Period, 0, chests: reached);
        return hunt.Plan.Chests[reached - 1].Item;
    }

    /// <summary>
    /// Returns the sheet of the present day or week. Its missions are chosen when it is first needed, and then stay until its end, whatever
    /// level the player reaches meanwhile.
    /// </summary>
    private MissionSheet Begin(int player, string type, long period)
    {
        if (m_Store.Sheets(player).FirstOrDefault(sheet => sheet.Type == type && sheet.Period == period) is not { Type: not null } score)
        {
            score = new(type, period, 0, 0, 0, services.Accounts.Find(player)?.Level >= MissionPool.LEVEL ? MissionPool.DRAW : 0);
            m_Store.Begin(player, type, period, score.Draw);
        }
        return SheetOf(player, MissionPlan.Of(type, period, score.Draw), period);
    }

    /// <summary>Returns the player's stored sheets, even those that are over, the oldest of each type first.</summary>
    private IEnumerable<MissionSheet> Stored(int player) =>
        m_Store.Sheets(player).Select(score => SheetOf(player, MissionPlan.Of(score.Type, score.Period, score.Draw), score.Period));

    private MissionSheet SheetOf(int player, MissionPlan plan, long period)
    {
        if (plan.Type is not (MissionTypes.DAILY or MissionTypes.WEEKLY)) return new(plan, period, 0, 0);
        var (first, next) = plan.Type == MissionTypes.DAILY ? (period, period + 1) : (Period.FirstOf(period), Period.FirstOf(period + 1));
        return new(plan, period, services.Days.StartOf(player, first), services.Days.StartOf(player, next));
    }

    private List<Prize> Close(int player, MissionSheet sheet)
    {
        List<Prize> paid = [.. PayDone(player, sheet)];
        while (OpenChest(player, sheet) is { } chest)
        {
            paid.Add(Prize.Item(chest));
            services.Purse.Give(player, paid[^1]);
        }
        m_Store.Close(player, sheet);
        return paid;
    }

    /// <summary>
    /// Announces what was paid when sheets were closed. There is only one notice for all items, which are now among the player's
    /// belongings. The game is asked to load its state again, because the request that closed the sheets may not have come from this
    /// player.
    /// </summary>
    private void AnnouncePaid(int player, IReadOnlyList<Prize> paid)
    {
        services.Get<SocialFeature>()?.AskToReload(player);
        if (paid.LastOrDefault(static prize => prize.Type == Prize.ITEM) is { } best)
            services.Get<NoticesFeature>()?.Renew(player, new Notice { Type = MissionNotices.OVER, Request = new(best) });
    }
}
