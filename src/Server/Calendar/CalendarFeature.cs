using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Vault;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Calendar;

/// <summary>Tells players about events that last for a limited time. Each feature adds its own kinds of events when it begins.</summary>
public sealed class CalendarFeature(Services services) : Feature
{
    private const int SUMMER = 6, HARVEST = 9, WINTER = 12;

    private static readonly Rhythm
        m_Summer = Rhythms.Yearly(SUMMER, 1, 92), m_Harvest = Rhythms.Yearly(HARVEST, 15, 47), m_Winter = Rhythms.Yearly(WINTER, 1, 37);

    public override string Name => "calendar";

    /// <summary>Returns the season in which places look different: one of <see cref="VaultThemes"/>, or an empty text.</summary>
    public string SeasonAt(long second) => services.Schedule.At(GameEventKinds.VAULT_THEME, second) is { } season ? NameOf(season) : "";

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

    /// <summary>Plans the seasons, in which the vault is decorated and the first screens look different.</summary>
    public override void Begin()
    {
        services.Schedule.Plan(
            GameEventKinds.VAULT_THEME,
            static second => m_Harvest(second).Concat(m_Winter(second)).OrderBy(static one => one.Start),
            static (number, wish) => MonthOf(number) == wish.Int("month", WINTER));
        Add(GameEventKinds.VAULT_THEME, static season => new() { Theme = NameOf(season) });
        services.Schedule.Plan(
            GameEventKinds.LOADING_SCREEN,
            static second => m_Summer(second).Concat(m_Winter(second)).OrderBy(static one => one.Start),
            static (number, wish) => MonthOf(number) == wish.Int("month", SUMMER));
        Add(GameEventKinds.LOADING_SCREEN, static one => new() { LoaderType = MonthOf(one.Number) == SUMMER ? StartScreens.GARDEN : StartScreens.WINTER });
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

    private static string NameOf(Occasion season) => MonthOf(season.Number) == HARVEST ? VaultThemes.HARVEST : VaultThemes.WINTER;

    /// <summary>Returns the month in which an event begins that takes place once a year.</summary>
    private static long MonthOf(long number) => number % 100;

    private GameEventsResult EventsOf(int player)
    {
        var result = new GameEventsResult();
        foreach (var (kind, eventsOf) in Events) result.Events[kind] = eventsOf(player);
        return result;
    }
}
