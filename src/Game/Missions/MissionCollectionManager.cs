using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Adverts;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// Manages the lists of missions: fetches them before the lobby opens, replaces the ones that have ended, and applies the progress that the
/// server reports.
/// </summary>
public sealed class MissionCollectionManager : PlayerManager<MissionCollectionManager>
{
    /// <summary>What the game waits for before it reports progress on a mission, by the mission's keyword.</summary>
    private readonly Dictionary<string, Func<Wait>> m_ReportDelays = [];

    public PeriodicMissionController Daily { get; } = new(MissionTypes.DAILY, static delivery => Ask(new GetDailyMissions(), delivery));
    public PeriodicMissionController Weekly { get; } = new(MissionTypes.WEEKLY, static delivery => Ask(new GetWeeklyMissions(), delivery));

    /// <summary>All lists, in the order in which the notice board shows them.</summary>
    public IEnumerable<MissionController> Controllers => [.. MansionHunts.Instance.Controllers, .. ManiaMissions.Instance.Controllers, Daily, Weekly];

    /// <summary>The number of missions that can be claimed.</summary>
    public int ClaimableMissions => Controllers.Where(static list => list.IsShown).Sum(static list => list.ClaimableCount);

    /// <summary>The number of missions and chests that can be claimed.</summary>
    public int Claimables => Controllers.Where(static list => list.IsShown).Sum(static list => list.ClaimableCount + (list.HasReward ? 1 : 0));

    /// <summary>
    /// The list that opens if a button leads to the missions in general: the current hunt, else the daily missions.
    /// </summary>
    public MissionController Usual => MansionHunts.Instance.Current ?? (MissionController)Daily;

    /// <summary>The list that the notice board in the village opens: one with something to claim, else the usual one.</summary>
    public MissionController First =>
        ((IEnumerable<MissionController>)[Daily, Weekly, .. MansionHunts.Instance.Controllers, .. ManiaMissions.Instance.Controllers])
            .FirstOrDefault(static list => list.IsShown && (list.ClaimableCount > 0 || list.HasReward))
        ?? Usual;

    /// <summary>Returns the list that has this mission, even if it has been fetched again since then. Null if the mission is gone.</summary>
    public MissionController? ControllerOf(Mission mission) => Controllers.FirstOrDefault(list => list.GetMission(mission.MissionId) is not null);

    /// <summary>
    /// Delays the reports of progress on missions with these keywords. An immediate report would reveal the result of dice or cards that are
    /// still being shown.
    /// </summary>
    public void DelayReports(Func<Wait> wait, params IEnumerable<string> keywords)
    {
        foreach (var keyword in keywords) m_ReportDelays[keyword] = wait;
    }

    /// <summary>Fetches a list again. Returns false if the server can't be reached.</summary>
    public async Task<bool> Refresh(MissionController list)
    {
        if (list is ManiaMissionController) return await ManiaMissions.Instance.Refresh();
        if (list is not PeriodicMissionController periodic) return await GameEventsManager.Instance.GetGameEvents(Delivery.Renewal);
        var before = periodic.Achievement;
        if (await periodic.Refresh() is not { } reply) return true;
        if (!IsDestroyed && reply.IsResult(out var data))
        {
            periodic.KeepProgress(data.Missions);
            Apply(periodic, data);
            // A new day can bring new manias.
            if (periodic == Daily && before is not null && before.EndTime != Daily.Achievement?.EndTime) _ = ManiaMissions.Instance.Refresh();
        }
        return reply.IsAnswered;
    }

    internal void Apply(PeriodicMissionController list, MissionsResult data)
    {
        list.Apply(data);
        var other = list == Daily ? Weekly : Daily;
        var hasOthersPoints = other.ApplyPointsOf(data);
        if (list == Daily)
        {
            Log.Info($"New missions come in {list.SecondsLeft} seconds.");
            LeaguePerks.Instance.LoginMissionPoints = data.Missions.Where(static mission => mission.Keyword == MissionKeywords.DAILY_LOGIN)
                .SelectMany(static mission => mission.Rewards).Where(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS)
                .Sum(static reward => reward.Value);
        }
        MissionEvents.OnMissionsRefreshed.Raise(list);
        if (hasOthersPoints) MissionEvents.OnMissionsRefreshed.Raise(other);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    /// <summary>
    /// Fetches all lists that have an open mission about building houses. Called when the player has no house left to build, since the
    /// server then replaces these missions.
    /// </summary>
    public void ReplaceHouseMissions()
    {
        // One request brings all hunts, and another one all manias, so each type of list is fetched only once.
        foreach (var list in Controllers.Where(static list => list.Missions.Any(WantsStreets)).DistinctBy(static list => list.Type)) _ = Refresh(list);

        static bool WantsStreets(Mission mission) => mission.Keyword == MissionKeywords.UPGRADE_STREETS && mission.Progress < mission.Target;
    }

    /// <summary>
    /// Fetches the daily missions again, since their rewards have changed. If they are just being fetched, waits for that answer first, since
    /// it may still contain the old rewards.
    /// </summary>
    public void RefreshDailyRewards() => this.DelayedAction(() => _ = Refresh(Daily), new Until(() => !Daily.Refreshing));

    /// <summary>Updates a list after messages about it may have been lost. Missions that have advanced raise the usual events.</summary>
    internal void CatchUp(MissionController list, IEnumerable<Mission> missions, AchievementData? points)
    {
        var isNews = list.CatchUp(missions, points);
        foreach (var data in missions) UpdateMissionProgress(data.MissionId, data.Progress);
        if (!isNews) return;
        MissionEvents.OnMissionsRefreshed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    /// <summary>Shows or hides the missions for watching an advert, depending on whether there is one.</summary>
    internal void OfferAdverts()
    {
        var before = Daily.Missions.Count;
        Daily.SortMissions();
        if (Daily.Missions.Count == before) return;
        MissionEvents.OnMissionsRefreshed.Raise(Daily);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    protected override void OnCreate()
    {
        AdsController.Instance.OnAdsAvailabilityChanged += OfferAdverts;
        ExternalCommunicationManager.Instance.Listen<DailyMissionsResult>(data => CatchUp(Daily, data));
        ExternalCommunicationManager.Instance.Listen<WeeklyMissionsResult>(data => CatchUp(Weekly, data));
        Hear(ItemEvents.OnAllItemsLoaded, Load);
        Hear(TimeEvents.OnSecondPassed, Renew);
        Hear(LeagueEvents.OnLeagueUpdated, RefreshRewards);
        ExternalCommunicationManager.Instance.Listen<MissionProgressResult>(Advance);
        ExternalCommunicationManager.Instance.Listen<DailyProgressResult>(Advance);
        ExternalCommunicationManager.Instance.Listen<WeeklyProgressResult>(Advance);
        foreach (var name in MissionProgressData.Names)
        {
            GamesController.Instance.Listen<MissionProgressData>(name, (_, data) => UpdateMissionProgress(data.MissionId, data.Value));
            SocialLayerManager.Instance.Listen<MissionProgressData>(name, data => UpdateMissionProgress(data.MissionId, data.Value));
        }
    }

    /// <summary>
    /// Fetches all lists but the hunts, which come with the server's timed events. If the server refuses a list or its answer can't be read,
    /// the lobby opens anyway. Missing daily and weekly missions are fetched again while the notice board is open.
    /// </summary>
    private void Load() => LoadManager.Fetch(LoadState.MissionsLoaded, async () =>
    {
        var answers = await Task.WhenAll(Refresh(Daily), Refresh(Weekly), ManiaMissions.Instance.Refresh());
        return answers.All(static isAnswered => isAnswered);
    });

    /// <summary>
    /// While the notice board is open, replaces the daily and weekly missions as soon as they have ended. Called every second.
    /// </summary>
    private void Renew()
    {
        if (!PopupManager.Instance.IsPopupOpen<MissionCollectionPopup>()) return;
        RefreshEnded();
    }

    private void RefreshEnded()
    {
        if (Daily.HasEnded) _ = Refresh(Daily);
        if (Weekly.HasEnded) _ = Refresh(Weekly);
    }

    /// <summary>
    /// Applies a list after messages about it may have been lost. Ignores the list of a new day or week, which the game fetches by itself.
    /// </summary>
    private void CatchUp(PeriodicMissionController list, MissionsResult data)
    {
        if (data.Achievements.FirstOrDefault(points => points.Type == list.Type) is not { } points || points.EndTime != list.Achievement?.EndTime) return;
        if (data.Missions.All(mission => list.GetMission(mission.MissionId) is not null)) CatchUp(list, data.Missions, points);
        else Apply(list, data);
    }

    /// <summary>Fetches the daily missions again when the player's rank has changed, since it decides how much one of them pays.</summary>
    private void RefreshRewards(LeagueUpdateData update)
    {
        if (update.Before != update.Now) RefreshDailyRewards();
    }

    private void Advance(MissionProgressResult data)
    {
        foreach (var entry in data.ProgressList) UpdateMissionProgress(entry.MissionId, entry.Value);
    }

    private void UpdateMissionProgress(int missionId, long progress)
    {
        // The mission may belong to a new list that the game hasn't fetched yet.
        RefreshEnded();
        foreach (var list in Controllers)
        {
            if (list.GetMission(missionId) is not { } mission || !new Headway(progress).IsAheadOf(new(mission.Progress))) continue;
            var before = mission.Progress;
            mission.Progress = progress;
            list.SortMissions();
            if (m_ReportDelays.TryGetValue(mission.Keyword, out var wait)) this.DelayedAction(() => RaiseProgress(mission, before), wait());
            else RaiseProgress(mission, before);
        }
    }

    private static void RaiseProgress(Mission mission, long before)
    {
        MissionEvents.OnMissionProgressUpdated.Raise(mission, before);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    private static async Task<Reply<MissionsResult>> Ask<T>(HttpRequest<T> request, Delivery? delivery) where T : MissionsResult, new()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(request, delivery: delivery);
        return new(reply.Kind, reply.Value, reply.Error);
    }
}
