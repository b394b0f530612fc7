using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Catalogue;

namespace Quillfern.Game.Lobby.Levels;

/// <summary>Something that a level opens, such as a table.</summary>
/// <param name="Level">The level that opens it.</param>
/// <param name="Tell">Shows the player what has opened. Called when no popup is open.</param>
public sealed record Opening(int Level, Action Tell)
{
    /// <summary>The name of what has opened. If a table has shown it, the lobby has no banner for it.</summary>
    public Text Name { get; init; }

    /// <summary>The table that has opened. Null for everything else.</summary>
    public Tournament? Table { get; init; }
}
