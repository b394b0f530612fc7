using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Calendar;

/// <summary>Tells players about events that last for a limited time. Each feature adds its own kinds of events when it begins.</summary>
public sealed class CalendarFeature(Services services) : Feature
{
    public override string Name => "calendar";

    /// <summary>
    /// By kind, functions that return the events for a player. Clients begin and end each event by their own clocks, so the events of the
    /// next days are needed, too.
    /// </summary>
    public Dictionary<string, Func<int, IReadOnlyList<GameEventData>>> Events { get; } = [];

    /// <summary>Adds a kind of event that takes place as the schedule says.</summary>
    /// <param name="tell">Creates the description of an event. The event's number and times are filled in afterwards.</param>
    public void Add(string kind, Func<Occasion, GameEventData> tell) => Events[kind] = _ => [.. services.Schedule.Of(kind).Select(one =>
    {
        var result = tell(one);
        (result.GameEventID, result.StartDate, result.EndDate) = ((int)one.Number, one.Start, one.End);
        return result;
    })];

    /// <summary>Whether an event of this kind is taking place.</summary>
    public bool IsOn(string kind) => services.Schedule.Now(kind) is not null;

    /// <summary>Makes the garden the start screen in summer.</summary>
    public override void Begin()
    {
        services.Schedule.Plan(GameEventKinds.LOADING_SCREEN, Rhythms.Yearly(6, 1, 92));
        Add(GameEventKinds.LOADING_SCREEN, static _ => new() { LoaderType = StartScreens.GARDEN });
    }

    public override void AddTo(Commands commands) => commands.On<GetGameEvents, GameEventsResult>((call, _) => EventsOf(call.Player.Id));

    public override void CatchUp(CommandCall call) => call.Others.Add(Result.Of(EventsOf(call.PlayerId)));

    public override JsonObject? Turn(string name, JsonElement order)
    {
        switch (name)
        {
            case "event":
                return new() { ["gameEventId"] = services.Schedule.Stage(order.Text("kind"), order.Long("startsIn"), order.Long("seconds"), order).Number };
            case "plan":
                services.Schedule.FollowPlan(order.Text("kind"));
                return [];
            default:
                return null;
        }
    }

    private GameEventsResult EventsOf(int player)
    {
        var result = new GameEventsResult();
        foreach (var (kind, eventsOf) in Events) result.Events[kind] = eventsOf(player);
        return result;
    }
}
