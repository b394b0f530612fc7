using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>Has the lists of missions, fetches them on the way to the lobby and whenever one is over, and takes what advances.</summary>
public sealed class MissionCollectionManager : PlayerManager<MissionCollectionManager>
{
    public PeriodicMissionController Daily { get; } = new(MissionTypes.DAILY, static () => Ask(new GetDailyMissions()));
    public PeriodicMissionController Weekly { get; } = new(MissionTypes.WEEKLY, static () => Ask(new GetWeeklyMissions()));

    /// <summary>All lists as they stand on the signpost.</summary>
    public IEnumerable<MissionController> Controllers => [.. MansionHunts.Instance.Controllers, .. ManiaMissions.Instance.Controllers, Daily, Weekly];

    /// <summary>So many missions and chests wait to be claimed.</summary>
    public int Claimables => Controllers.Where(static list => list.IsShown).Sum(static list => list.ClaimableCount + (list.HasReward ? 1 : 0));

    /// <summary>Where the board opens: on the side on which something waits, else on the hunt that goes on, else on today.</summary>
    public MissionController First => Controllers.FirstOrDefault(static list => list.IsShown && (list.ClaimableCount > 0 || list.HasReward))
        ?? MansionHunts.Instance.Current ?? (MissionController)Daily;

    public MissionController? ControllerOf(Mission mission) => Controllers.FirstOrDefault(list => list.Missions.Contains(mission));

    /// <summary>Fetches a list anew. False when the server can't be reached.</summary>
    public async Task<bool> Refresh(MissionController list)
    {
        if (list is ManiaMissionController) return await ManiaMissions.Instance.Refresh();
        if (list is not PeriodicMissionController periodic) return await GameEventsManager.Instance.GetGameEvents();
        var isFirst = periodic.Achievement is null;
        if (await periodic.Refresh() is not { } reply) return true;
        if (!IsDestroyed && reply.IsResult(out var told))
        {
            Apply(periodic, told);
            // New manias may have been announced with the new day.
            if (periodic == Daily && !isFirst) _ = ManiaMissions.Instance.Refresh();
        }
        return reply.IsAnswered;
    }

    internal void Apply(PeriodicMissionController list, MissionsTold told)
    {
        list.Apply(told);
        (list == Daily ? Weekly : Daily).TakeBeside(told);
        if (list == Daily) Log.Info($"New missions come in {list.SecondsLeft} seconds.");
        MissionEvents.OnMissionsRefreshed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    /// <summary>Takes how a list stands, for which something may have been told in vain. What has got on is told like any other.</summary>
    internal void CatchUp(MissionController list, IEnumerable<Mission> missions, AchievementData? points)
    {
        var isNews = list.CatchUp(missions, points);
        foreach (var told in missions) UpdateMissionProgress(told.MissionId, told.Progress);
        if (!isNews) return;
        MissionEvents.OnMissionsRefreshed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<DailyMissionsTold>(told => CatchUp(Daily, told));
        ExternalCommunicationManager.Instance.Listen<WeeklyMissionsTold>(told => CatchUp(Weekly, told));
        Hear(ItemEvents.OnAllItemsLoaded, Load);
        Hear(TimeEvents.OnSecondPassed, Renew);
        Hear(BoardwalkEvents.OnLastHouseBuilt, Exchange);
        ExternalCommunicationManager.Instance.Listen<MissionProgressTold>(told =>
        {
            foreach (var entry in told.ProgressList) UpdateMissionProgress(entry.MissionId, entry.Value);
        });
        foreach (var name in MissionProgressData.Names)
        {
            GamesController.Instance.Listen<MissionProgressData>(name, (_, told) => UpdateMissionProgress(told.MissionId, told.Value));
            SocialLayerManager.Instance.Listen<MissionProgressData>(name, told => UpdateMissionProgress(told.MissionId, told.Value));
        }
    }

    /// <summary>A list that doesn't come keeps nobody from the lobby: it is asked for again when somebody wants to see it.</summary>
    private void Load() => LoadManager.Fetch(LoadState.MissionsLoaded, async () =>
    {
        var answers = await Task.WhenAll(Refresh(Daily), Refresh(Weekly), ManiaMissions.Instance.Refresh());
        return answers.All(static isAnswered => isAnswered);
    });

    /// <summary>While the player looks at the lists, one that is over is exchanged at once.</summary>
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

    /// <summary>Other missions take the places of those that ask for houses.</summary>
    private void Exchange()
    {
        // All hunts come with one answer, and so do all manias.
        foreach (var list in Controllers.Where(static list => list.Missions.Any(WantsStreets)).DistinctBy(static list => list.Type)) _ = Refresh(list);

        static bool WantsStreets(Mission mission) => mission.Keyword == MissionKeywords.UPGRADE_STREETS && mission.Progress < mission.Target;
    }

    /// <summary>Of a new day the player hears when he looks.</summary>
    private void CatchUp(PeriodicMissionController list, MissionsTold told)
    {
        if (told.Achievements.FirstOrDefault(points => points.Type == list.Type) is not { } points || points.EndTime != list.Achievement?.EndTime) return;
        if (told.Missions.All(mission => list.GetMission(mission.MissionId) is not null)) CatchUp(list, told.Missions, points);
        else Apply(list, told);
    }

    private void UpdateMissionProgress(int missionId, long progress)
    {
        // It may be one of a new list, which isn't known yet.
        RefreshEnded();
        foreach (var list in Controllers)
        {
            if (list.GetMission(missionId) is not { } mission || !new Headway(progress).IsAheadOf(new(mission.Progress))) continue;
            var before = mission.Progress;
            mission.Progress = progress;
            list.SortMissions();
            if (mission.ToldAfter > 0) this.DelayedAction(() => RaiseProgress(mission, before), mission.ToldAfter);
            else RaiseProgress(mission, before);
        }
    }

    private static void RaiseProgress(Mission mission, long before)
    {
        MissionEvents.OnMissionProgressUpdated.Raise(mission, before);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    private static async Task<Reply<MissionsTold>> Ask<T>(HttpRequest<T> request) where T : MissionsTold, new()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(request);
        return new(reply.Kind, reply.Value, reply.Error);
    }
}
