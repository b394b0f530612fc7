using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Hud.Places;

/// <summary>A destination to a place in the game.</summary>
/// <param name="Go">What a press does.</param>
/// <param name="Closed">Why the player can't go there now, in a few words for a button. Null when he can.</param>
public sealed record Destination(Action Go, Text? Closed = null);

/// <summary>
/// The names by which the player is led to a place in the game: from the news, or from what he is to do. Each feature adds those of its own
/// places when it begins. Whatever leads there asks first (<see cref="DestinationButton"/>), so that no press ends in a refusal.
/// </summary>
public static class Destinations
{
    private static readonly Dictionary<string, Func<IReadOnlyList<Tournament>?, Destination?>> m_Destinations = [];

    /// <param name="isThere">Whether there is such a place for this player. Without it, there always is.</param>
    public static void Add(string name, Action go, Func<bool>? isThere = null) => Add(name, () => isThere?.Invoke() == false ? null : new Destination(go));

    /// <param name="destination">Asked each time; null while there is no such place for this player.</param>
    public static void Add(string name, Func<Destination?> destination) => m_Destinations[name] = _ => destination();

    /// <summary>To the tables of a game: to one of those that are named, or of all.</summary>
    public static void Add(string name, Func<IReadOnlyList<Tournament>?, Destination?> destination) => m_Destinations[name] = destination;

    /// <summary>Null for a place that isn't there, or not for this player.</summary>
    /// <param name="tables">Of these one is meant, where the name leads to tables.</param>
    public static Destination? To(string name, IReadOnlyList<Tournament>? tables = null) => m_Destinations.GetValueOrDefault(name)?.Invoke(tables);
}
