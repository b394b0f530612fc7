namespace Quillfern.Game.Hud.Places;

/// <summary>
/// The names by which the server leads the player to a place in the game: from the news, or from what he is to do. Each feature adds those of
/// its own places when it begins.
/// </summary>
public static class Ways
{
    private static readonly Dictionary<string, (Action Go, Func<bool> IsOpen)> m_Ways = [];

    /// <param name="isOpen">Whether the place is there for this player. Without it, it always is.</param>
    public static void Add(string name, Action go, Func<bool>? isOpen = null) => m_Ways[name] = (go, isOpen ?? (static () => true));

    /// <summary>Null for a place that isn't there, or not for this player.</summary>
    public static Action? To(string name) => m_Ways.TryGetValue(name, out var way) && way.IsOpen() ? way.Go : null;
}
