using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>All hunts that the server has told of, whether they go on, will begin or are over.</summary>
public sealed class MansionHunts : PlayerManager<MansionHunts>
{
    private readonly HashSet<(int Hunt, bool HasEnded)> m_Told = [];
    private readonly Busy m_Replaying = new();

    public IReadOnlyList<MansionHuntController> Controllers { get; private set; } = [];

    /// <summary>The hunt for the lobby: one that goes on before one that only has something to be fetched.</summary>
    public MansionHuntController? Current => Controllers.Where(static hunt => hunt.IsShown).OrderBy(static hunt => hunt.HasEnded).FirstOrDefault();

    /// <summary>
    /// Whether the player should hear of a hunt: that it is on, while its game is open to them and they have done nothing for it, and that its chest
    /// waits. Once each.
    /// </summary>
    public bool TryTell(MansionHuntController hunt)
    {
        var isNews = hunt.HasEnded ? hunt.HasReward : hunt.Achievement?.Progress == 0
            && hunt.Missions.All(static mission => mission.Progress == 0) && hunt.Missions.Any(mission => hunt.WayTo(mission).Closed is null);
        return isNews && m_Told.Add((hunt.GameEvent.Data.GameEventID, hunt.HasEnded));
    }

    /// <summary>Begins a finished hunt anew.</summary>
    public async Task Replay(MansionHuntController hunt)
    {
        if (m_Replaying.IsOn || !hunt.CanReplayEvent) return;
        var reply = await m_Replaying.During(() => ExternalCommunicationManager.Instance.Ask(new ResetHunt { GameEventId = hunt.GameEvent.Data.GameEventID }));
        if (IsDestroyed || !reply.IsResult(out _)) return;
        // It stays as it is when the new one doesn't come.
        hunt.ResetAllProgress();
        RaiseChanged();
        await GameEventsManager.Instance.GetGameEvents();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<GameEventsTold>(CatchUp);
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

    private void CatchUp(GameEventsTold told)
    {
        foreach (var data in told.Events.GetValueOrDefault(GameEventKinds.MANSION_HUNT, []))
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
