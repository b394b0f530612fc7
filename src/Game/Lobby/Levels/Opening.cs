namespace Quillfern.Game.Lobby.Levels;

/// <summary>Something that a level opens.</summary>
/// <param name="Level">From this level on the player has it.</param>
/// <param name="Tell">Shows it to him, when nothing else is to be read.</param>
public sealed record Opening(int Level, Action Tell)
{
    /// <summary>Leads him there, so no day begins with it: it comes when he is back from a table.</summary>
    public bool Asks { get; init; }
}
