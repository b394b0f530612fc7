using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>All hunts that the server has announced: current, future and past ones.</summary>
public sealed class MansionHunts : PlayerManager<MansionHunts>
{
    private readonly Busy m_Replaying = new();

    public IReadOnlyList<MansionHuntController> Controllers { get; private set; } = [];

    /// <summary>
    /// The hunt that the lobby shows: the one that ends last, of those that are running or have something left to claim. Null if there is none.
    /// </summary>
    public MansionHuntController? Current => Controllers.Where(static hunt => hunt.IsShown).MaxBy(static hunt => hunt.GameEvent.Data.EndDate);

    /// <summary>
    /// Returns whether the dog should tell the player about a hunt now. This happens at most once after the hunt has begun or has been started
    /// again, if the player can play its game and has made no progress yet, and at most once after it has ended, if the player can open its
    /// chest.
    /// </summary>
    public bool IsReminderDue(MansionHuntController hunt)
    {
        var isNews = hunt.HasEnded ? hunt.HasReward : hunt.Achievement?.Progress == 0
            && hunt.Missions.All(static mission => mission.Progress == 0) && hunt.Missions.Any(mission => hunt.WayTo(mission).Closed is null);
        return isNews && !SaveAndLoadProxy.Instance.LoadBool(KeyOf(hunt, hunt.HasEnded));
    }

    /// <summary>Called when the player can read what the dog says about a hunt.</summary>
    /// <param name="hasEnded">Whether it says that the hunt has ended.</param>
    public void RecordReminder(MansionHuntController hunt, bool hasEnded) => SaveAndLoadProxy.Instance.SaveBool(KeyOf(hunt, hasEnded), true);

    /// <summary>Begins a finished hunt again.</summary>
    public async Task Replay(MansionHuntController hunt)
    {
        if (m_Replaying.IsOn || !hunt.CanReplayEvent) return;
        var reply = await m_Replaying.During(() => ExternalCommunicationManager.Instance.Ask(new ResetHunt { GameEventId = hunt.GameEvent.Data.GameEventID }));
        if (IsDestroyed || !reply.IsResult(out _)) return;
        // If the new list can't be fetched, the game goes on with this hunt and its progress reset.
        Restart(hunt);
        SaveAndLoadProxy.Instance.Delete(KeyOf(hunt, hasEnded: false));
        await GameEventsManager.Instance.GetGameEvents();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<GameEventsResult>(CatchUp);
        Hear(LoadEvents.OnGameEventsLoaded, Load);
        Hear(GameEventsEvents.OnGameEventUpdated, Handle);
    }

    private void Load()
    {
        GameEvent[] hunts = [.. GameEventsManager.Instance.GetEvents(GameEventKinds.MANSION_HUNT).Where(static one => one.Data.Achievement is not null)];
        foreach (var hunt in hunts)
            if (Find(hunt.Data) is { } known && !IsRestart(known, hunt.Data)) known.KeepProgress(hunt.Data.Missions ?? []);
        // Some servers leave out hunts that have ended, even if the player can still claim something there.
        var ended = Controllers.Where(known => known is { HasEnded: true, IsShown: true }).ExceptBy(hunts.Select(NumberOf), static known => NumberOf(known.GameEvent));
        Controllers = [.. ended, .. hunts.Select(static hunt => new MansionHuntController(hunt))];
        RaiseChanged();
    }

    /// <summary>Forgets a hunt in which nothing is left to claim, according to the server.</summary>
    internal void Forget(MansionHuntController hunt)
    {
        Controllers = [.. Controllers.Where(other => other != hunt)];
        RaiseChanged();
    }

    /// <summary>Returns the key under which is saved that the dog has told the player about the hunt, or about its end.</summary>
    private static string KeyOf(MansionHuntController hunt, bool hasEnded) =>
        $"Hunt_{hunt.GameEvent.Data.GameEventID}_{(hasEnded ? "ended" : "begun")}";

    private static int NumberOf(GameEvent hunt) => hunt.Data.GameEventID;

    private void CatchUp(GameEventsResult result)
    {
        foreach (var data in result.Events.GetValueOrDefault(GameEventKinds.MANSION_HUNT, []))
        {
            if (Find(data) is not { } known) continue;
            if (IsRestart(known, data)) Restart(known);
            MissionCollectionManager.Instance.CatchUp(known, data.Missions ?? [], data.Achievement);
        }
    }

    private MansionHuntController? Find(GameEventData data) => Controllers.FirstOrDefault(hunt => hunt.GameEvent.Data.GameEventID == data.GameEventID);

    /// <summary>
    /// Whether the server has restarted a hunt without the game's knowledge: the replay has begun on another device, or the answer to the
    /// request for it was lost.
    /// </summary>
    private static bool IsRestart(MansionHuntController known, GameEventData data) => known.GameEvent.Data.IsReplayable && !data.IsReplayable;

    private static void Restart(MansionHuntController hunt)
    {
        hunt.ResetAllProgress();
        MissionEvents.OnMissionsRefreshed.Raise(hunt);
        RaiseChanged();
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
