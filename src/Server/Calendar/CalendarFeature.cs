using Quillfern.Protocol.Calendar;
using Quillfern.Server.Http;

namespace Quillfern.Server.Calendar;

/// <summary>What goes on for a time. Each kind belongs to a feature, which puts it into <see cref="Events"/> when it begins.</summary>
public sealed class CalendarFeature(Services services) : Feature
{
    public override string Name => "calendar";

    /// <summary>By the kind: what a player is told of it. Clients ask once, and begin and end everything by their clocks.</summary>
    public Dictionary<string, Func<int, IReadOnlyList<GameEventData>>> Events { get; } = [];

    /// <summary>Whether an event of that kind goes on for everybody.</summary>
    public bool IsOn(string kind) =>
        Events.TryGetValue(kind, out var eventsOf) && eventsOf(0).Any(one => services.Clock.HasCome(one.StartDate) && services.Clock.Seconds < one.EndDate);

    /// <summary>In summer the game begins in the garden.</summary>
    public override void Begin()
    {
        var looks = new Seasons(services.Clock, new Season(6, 1, 92, LoaderType: StartScreens.GARDEN));
        Events[GameEventKinds.LOADING_SCREEN] = _ => looks.Events;
    }

    public override void AddTo(Commands commands) => commands.On<GetGameEvents, GameEventsTold>((call, _) =>
    {
        var told = new GameEventsTold();
        foreach (var (kind, eventsOf) in Events) told.Events[kind] = eventsOf(call.Player.Id);
        return told;
    });
}
