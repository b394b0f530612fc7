using Quillfern.Engine;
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
    public MissionController Daily { get; } = new(MissionTypes.DAILY, static () => Ask(new GetDailyMissions()));
    public MissionController Weekly { get; } = new(MissionTypes.WEEKLY, static () => Ask(new GetWeeklyMissions()));

    public IReadOnlyList<MissionController> Controllers => field ??= [Daily, Weekly];

    /// <summary>So many missions and chests wait to be claimed.</summary>
    public int Claimables => Controllers.Sum(static list => list.ClaimableCount + (list.Achievement?.Claimable is null ? 0 : 1));

    public MissionController? ControllerOf(Mission mission) => Controllers.FirstOrDefault(list => list.Missions.Contains(mission));

    /// <summary>Fetches a list anew. False when the server can't be reached.</summary>
    public async Task<bool> Refresh(MissionController list)
    {
        if (await list.Refresh() is not { } reply) return true;
        if (!IsDestroyed && reply.IsResult(out var told)) Take(list, told);
        return reply.IsAnswered;
    }

    internal void Take(MissionController list, MissionsTold told)
    {
        list.Take(told);
        foreach (var other in Controllers)
            if (other != list) other.TakeBeside(told);
        MissionEvents.OnMissionsRefreshed.Raise(list);
        MissionEvents.OnClaimablesChanged.Raise();
    }

    protected override void OnCreate()
    {
        ItemEvents.OnAllItemsLoaded += Load;
        TimeEvents.OnSecondPassed += Renew;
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

    protected override void OnDestroy()
    {
        ItemEvents.OnAllItemsLoaded -= Load;
        TimeEvents.OnSecondPassed -= Renew;
    }

    /// <summary>A list that doesn't come keeps nobody from the lobby: it is asked for again when somebody wants to see it.</summary>
    private void Load() => LoadManager.Fetch(LoadState.MissionsLoaded, async () => (await Task.WhenAll(Controllers.Select(Refresh))).All(static isAnswered => isAnswered));

    /// <summary>While the player looks at the lists, one that is over is exchanged at once.</summary>
    private void Renew()
    {
        if (!PopupManager.Instance.IsPopupOpen<MissionCollectionPopup>()) return;
        foreach (var list in Controllers)
            if (list.HasEnded) _ = Refresh(list);
    }

    private void UpdateMissionProgress(int missionId, long progress)
    {
        foreach (var list in Controllers)
        {
            // It may be one of the new list, which isn't known yet.
            if (list.HasEnded) _ = Refresh(list);
            if (list.GetMission(missionId) is not { } mission) continue;
            var before = mission.Progress;
            mission.Progress = progress;
            list.SortMissions();
            MissionEvents.OnMissionProgressUpdated.Raise(mission, before);
            MissionEvents.OnClaimablesChanged.Raise();
        }
    }

    private static async Task<Reply<MissionsTold>> Ask<T>(HttpRequest<T> request) where T : MissionsTold, new()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(request);
        return new(reply.Kind, reply.Value, reply.Error);
    }
}
