using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>A place in the game to which a button can lead.</summary>
/// <param name="Go">Leads the player there.</param>
/// <param name="Closed">Why the player can't go there now, in a few words for a button. Null if they can.</param>
public sealed record Destination(Action Go, Text? Closed = null);

/// <summary>
/// Finds places in the game by the names that news and missions use for them. Each feature adds its own places when it begins. Use
/// <see cref="DestinationButton"/> to lead players there: it is disabled while they can't go, so that no press ends in a refusal.
/// </summary>
public static class Destinations
{
    /// <summary>The list of lessons.</summary>
    public const string LESSONS = "show_lessons";

    private static readonly Dictionary<string, Func<IReadOnlyList<Tournament>?, Destination?>> m_Destinations = [];

    /// <param name="isThere">Returns whether the place exists for this player. Null if it always does.</param>
    public static void Add(string name, Action go, Func<bool>? isThere = null) => Add(name, () => isThere?.Invoke() == false ? null : new Destination(go));

    /// <param name="destination">Returns the current destination. Null while the place doesn't exist for this player.</param>
    public static void Add(string name, Func<Destination?> destination) => m_Destinations[name] = _ => destination();

    /// <summary>Adds a destination that leads to one of the given tables or, if none are given, to any table of a game.</summary>
    public static void Add(string name, Func<IReadOnlyList<Tournament>?, Destination?> destination) => m_Destinations[name] = destination;

    /// <summary>Whether there is a place with this name in the game, even if it doesn't exist for this player.</summary>
    public static bool Knows(string name) => m_Destinations.ContainsKey(name);

    /// <summary>Returns a destination by its name. Null if the place doesn't exist, or not for this player.</summary>
    /// <param name="tables">The tables to choose from, if the name leads to tables. Null for all.</param>
    public static Destination? To(string name, IReadOnlyList<Tournament>? tables = null) => m_Destinations.GetValueOrDefault(name)?.Invoke(tables);
}
