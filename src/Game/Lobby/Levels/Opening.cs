namespace Quillfern.Game.Lobby.Levels;

/// <summary>Something that a level opens.</summary>
/// <param name="Level">The level from which on the player has it.</param>
/// <param name="Tell">Shows it to the player. Called when no popup is open.</param>
public sealed record Opening(int Level, Action Tell)
{
    /// <summary>
    /// Whether <see cref="Tell"/> leads the player to what has opened, instead of only showing it. It then waits until they come back from
    /// a table, so that no day begins with it.
    /// </summary>
    public bool Asks { get; init; }
}
