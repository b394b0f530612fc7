using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Calendar;

namespace Quillfern.GameBase.Calendar;

public enum GameEventState
{
    /// <summary>The event is over.</summary>
    Inactive,
    Active,
    Scheduled,
}

/// <summary>An event that lasts for some time. It begins and ends by the server's clock.</summary>
/// <param name="kind">One of <see cref="GameEventKinds"/>.</param>
public sealed class GameEvent(string kind, GameEventData data)
{
    public string Kind => kind;
    public GameEventData Data => data;

    /// <summary>The state that <see cref="GameEventsEvents.OnGameEventUpdated"/> last reported.</summary>
    public GameEventState State { get; internal set; }

    public long SecondsLeft => TimeManager.Instance.SecondsUntil(data.EndDate);

    internal void CheckGameEventState()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        Turn(now < data.StartDate ? GameEventState.Scheduled : now < data.EndDate ? GameEventState.Active : GameEventState.Inactive);
    }

    /// <summary>Changes the state, and reports the change.</summary>
    internal void Turn(GameEventState state)
    {
        if (state == State) return;
        State = state;
        GameEventsEvents.OnGameEventUpdated.Raise(this);
    }
}
