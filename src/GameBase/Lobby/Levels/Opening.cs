using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Lobby.Levels;

/// <summary>Something that a level opens, such as a table.</summary>
/// <param name="Level">The level that opens it.</param>
/// <param name="Tell">Shows the player what has opened. Called when no popup is open.</param>
public sealed record Opening(int Level, Action Tell)
{
    /// <summary>Identifies what has opened, without spaces. If a table has shown it, it isn't shown again.</summary>
    public required string Id { get; init; }

    /// <summary>The table that has opened. Null for everything else.</summary>
    public Tournament? Table { get; init; }
}
