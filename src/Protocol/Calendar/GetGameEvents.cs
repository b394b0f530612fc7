using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Calendar;

/// <summary>The kinds of events. Each value is also the name of a list in the answer.</summary>
public static class GameEventKinds
{
    public const string LOADING_SCREEN = "dynamicLoader";
    public const string MANSION_HUNT = "blitzEvent";
    public const string VAULT_MULTIPLIER = "piggyBankMultiplierEvent";
    public const string VAULT_THEME = "piggyBankThemeEvent";
    public const string ROLLING_PARTY = "boardwalkRollingParty";

    /// <summary>The sale during which a package of dice replaces a more expensive one.</summary>
    public const string DICE_SALE = "boardwalkDiceSale";

    public const string POKER_PARTY = "pokerParty";
    public const string ROYAL_POKER = "royalPoker";
    public const string ALL_IN_OR_FOLD = "allInOrFold";

    /// <summary>Events during which one location replaces another.</summary>
    public static IReadOnlyList<string> OfTables { get; } = [POKER_PARTY, ROYAL_POKER, ALL_IN_OR_FOLD];

    public static IReadOnlyList<string> All { get; } = [LOADING_SCREEN, MANSION_HUNT, VAULT_MULTIPLIER, VAULT_THEME, ROLLING_PARTY, DICE_SALE, .. OfTables];
}

/// <summary>Names of the designs that the loading screen can have instead of the usual one.</summary>
public static class StartScreens
{
    public const string GARDEN = "Garden";
    public const string WINTER = "Winter";
}

/// <summary>Asks for all events that are running, or begin within the next days.</summary>
public sealed class GetGameEvents : HttpRequest<GameEventsResult>
{
    public override string Path => "game-event/get-game-events";
}

public sealed class GameEventsResult : HttpResult
{
    /// <summary>The events of each kind. Kinds that the server doesn't offer are missing.</summary>
    public Dictionary<string, IReadOnlyList<GameEventData>> Events { get; } = [];

    /// <summary>Whether the answer lists the events. If it doesn't, the client keeps those that it knows.</summary>
    public bool HasEvents { get; private set; } = true;

    public override string Name => "GetGameEvents";

    protected override void Fields(JsonKeys keys) => HasEvents = keys.Inside("gameEvents", inner =>
    {
        foreach (var kind in GameEventKinds.All)
            if (inner.List(kind, Events.GetValueOrDefault(kind)) is { } events) Events[kind] = events;
    });
}
