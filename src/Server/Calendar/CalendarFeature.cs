using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Calendar;

/// <summary>Tells players what goes on for a time. Each kind belongs to a feature, which adds it when it begins.</summary>
public sealed class CalendarFeature(Services services) : Feature
{
    public override string Name => "calendar";

    /// <summary>By the kind: what a player is told of it. Clients ask once, and begin and end everything by their clocks.</summary>
    public Dictionary<string, Func<int, IReadOnlyList<GameEventData>>> Events { get; } = [];

    /// <summary>Adds a kind as it stands in the schedule.</summary>
    /// <param name="tell">What there is to tell of one beside its number and its time.</param>
    public void Add(string kind, Func<Occasion, GameEventData> tell) => Events[kind] = _ => [.. services.Schedule.Of(kind).Select(one =>
    {
        var told = tell(one);
        (told.GameEventID, told.StartDate, told.EndDate) = ((int)one.Number, one.Start, one.End);
        return told;
    })];

    /// <summary>Whether an event of that kind goes on for everybody.</summary>
    public bool IsOn(string kind) => services.Schedule.Now(kind) is not null;

    /// <summary>In summer the game begins in the garden.</summary>
    public override void Begin()
    {
        services.Schedule.Plan(GameEventKinds.LOADING_SCREEN, Rhythms.Yearly(6, 1, 92));
        Add(GameEventKinds.LOADING_SCREEN, static _ => new() { LoaderType = StartScreens.GARDEN });
    }

    public override void AddTo(Commands commands) => commands.On<GetGameEvents, GameEventsTold>((call, _) => EventsOf(call.Player.Id));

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

    private GameEventsTold EventsOf(int player)
    {
        var told = new GameEventsTold();
        foreach (var (kind, eventsOf) in Events) told.Events[kind] = eventsOf(player);
        return told;
    }
}
