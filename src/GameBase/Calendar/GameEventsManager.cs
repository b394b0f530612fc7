using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Calendar;

public static class GameEventsEvents
{
    /// <summary>Raised when an event has been announced, has begun or has ended.</summary>
    public static readonly Event<GameEvent> OnGameEventUpdated = new();
}

/// <summary>Manages the server's timed events. If the server has disabled them, the list is empty and counts as loaded.</summary>
public sealed class GameEventsManager : PlayerManager<GameEventsManager>
{
    private IReadOnlyList<GameEvent> m_GameEvents = [];

    private static bool IsOn => DataPairManager.Instance.GetBool(CommonSettings.HAS_EVENTS);

    /// <summary>Returns all events of a kind, current or not, in the server's order.</summary>
    public IReadOnlyList<GameEvent> GetEvents(string kind) => [.. m_GameEvents.Where(one => one.Kind == kind)];

    /// <summary>Fetches the events again. The old ones stay until the new list arrives, and also if the answer has no list.</summary>
    /// <param name="delivery">How the request is sent. Null if the player waits for the answer.</param>
    /// <returns>False if the server can't be reached.</returns>
    public async Task<bool> GetGameEvents(Delivery? delivery = null)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetGameEvents(), delivery: delivery);
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result);
        return reply.IsAnswered;
    }

    public void Apply(GameEventsResult result)
    {
        if (!result.HasEvents) return;
        var known = m_GameEvents.ToLookup(KeyOf, static one => one.State);
        GameEvent[] events =
        [
            .. result.Events.SelectMany(entry => entry.Value.Select(data =>
                new GameEvent(entry.Key, data) { State = known[(entry.Key, data.GameEventID)].FirstOrDefault() })),
        ];
        // The server leaves out events that are over. The game may not have noticed their end yet, for example after the computer has slept.
        // They stay in the list until that has been reported: a player who waits for an event's cup is led to the one that it had replaced.
        foreach (var gone in m_GameEvents.ExceptBy(events.Select(KeyOf), KeyOf)) gone.Turn(GameEventState.Inactive);
        m_GameEvents = events;
        UpdateEvents();
        UpdateStartScreen();
        LoadEvents.OnGameEventsLoaded.Raise();
    }

    private static (string Kind, int Number) KeyOf(GameEvent one) => (one.Kind, one.Data.GameEventID);

    /// <summary>Whether the game already knows all events of an answer, with the same dates, and no others.</summary>
    private bool Knows(GameEventsResult result) =>
        result.Events.SelectMany(static entry => entry.Value.Select(data => (entry.Key, data.GameEventID, data.StartDate, data.EndDate)))
        .ToHashSet().SetEquals(m_GameEvents.Select(static one => (one.Kind, one.Data.GameEventID, one.Data.StartDate, one.Data.EndDate)));

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<GameEventsResult>(static result =>
        {
            if (IsOn && !Instance.Knows(result)) Instance.Apply(result);
        });
        HearAny(LoadEvents.OnGameDataRead, Load);
        Hear(TimeEvents.OnSecondPassed, UpdateEvents);
    }

    private void Load() => LoadManager.Fetch(LoadState.GameEventsLoaded, async () =>
    {
        if (IsOn) return await GetGameEvents();
        UpdateStartScreen();
        return true;
    });

    /// <summary>Saves the days on which events change the look of the first screens.</summary>
    private void UpdateStartScreen() => StartScreenSchedule.Update([.. GetEvents(GameEventKinds.LOADING_SCREEN).Select(static look =>
        new StartScreenData { Theme = look.Data.LoaderType, StartTime = look.Data.StartDate, EndTime = look.Data.EndDate })]);

    private void UpdateEvents()
    {
        foreach (var one in m_GameEvents) one.CheckGameEventState();
    }
}
