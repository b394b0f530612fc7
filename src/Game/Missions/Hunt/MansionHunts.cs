using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>All hunts that the server has announced: current, future and past ones.</summary>
public sealed class MansionHunts : PlayerManager<MansionHunts>
{
    private readonly HashSet<(int Hunt, bool HasEnded)> m_Told = [];
    private readonly Busy m_Replaying = new();

    public IReadOnlyList<MansionHuntController> Controllers { get; private set; } = [];

    /// <summary>The hunt for the lobby. A current one comes before one that is over and has something left to claim.</summary>
    public MansionHuntController? Current => Controllers.Where(static hunt => hunt.IsShown).OrderBy(static hunt => hunt.HasEnded).FirstOrDefault();

    /// <summary>
    /// Returns whether to tell the player about a hunt now. Each hunt is announced once after it has begun, if the player can play its game
    /// and hasn't advanced yet, and once after its end, if its chest waits.
    /// </summary>
    public bool TryAnnounce(MansionHuntController hunt)
    {
        var isNews = hunt.HasEnded ? hunt.HasReward : hunt.Achievement?.Progress == 0
            && hunt.Missions.All(static mission => mission.Progress == 0) && hunt.Missions.Any(mission => hunt.WayTo(mission).Closed is null);
        return isNews && m_Told.Add((hunt.GameEvent.Data.GameEventID, hunt.HasEnded));
    }

    /// <summary>Begins a finished hunt again.</summary>
    public async Task Replay(MansionHuntController hunt)
    {
        if (m_Replaying.IsOn || !hunt.CanReplayEvent) return;
        var reply = await m_Replaying.During(() => ExternalCommunicationManager.Instance.Ask(new ResetHunt { GameEventId = hunt.GameEvent.Data.GameEventID }));
        if (IsDestroyed || !reply.IsResult(out _)) return;
        // This hunt stays, with its progress reset, if the new list can't be fetched.
        hunt.ResetAllProgress();
        RaiseChanged();
        await GameEventsManager.Instance.GetGameEvents();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<GameEventsResult>(CatchUp);
        Hear(GameEventsEvents.OnGameEventsLoaded, Load);
        Hear(GameEventsEvents.OnGameEventUpdated, Handle);
    }

    private void Load()
    {
        Controllers =
        [
            .. GameEventsManager.Instance.GetEvents(GameEventKinds.MANSION_HUNT)
                .Where(static one => one.Data.Achievement is not null)
                .Select(static one => new MansionHuntController(one)),
        ];
        RaiseChanged();
    }

    private void CatchUp(GameEventsResult result)
    {
        foreach (var data in result.Events.GetValueOrDefault(GameEventKinds.MANSION_HUNT, []))
            if (Controllers.FirstOrDefault(hunt => hunt.GameEvent.Data.GameEventID == data.GameEventID) is { } known)
                MissionCollectionManager.Instance.CatchUp(known, data.Missions ?? [], data.Achievement);
    }

    private static void Handle(GameEvent gameEvent)
    {
        if (gameEvent.Kind == GameEventKinds.MANSION_HUNT) RaiseChanged();
    }

    private static void RaiseChanged()
    {
        MissionEvents.OnListsChanged.Raise();
        MissionEvents.OnClaimablesChanged.Raise();
    }
}
