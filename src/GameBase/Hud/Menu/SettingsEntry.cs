using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>A tile of the settings that opens a popup or does something.</summary>
/// <param name="Key">The text key of the name.</param>
/// <param name="Open">The action for a press. Null if there is nothing left to do; the tile then shows a tick.</param>
/// <param name="Value">The current state, in one or two words. Empty for none.</param>
/// <param name="Cost">
/// What happens to the player's chips after a press, if the game doesn't ask for confirmation. The settings show this above the tile.
/// </param>
public sealed record SettingsEntry(string Icon, string Key, Action? Open, Text Value = default, Text Cost = default)
{
    /// <summary>Events that may change the tile's content.</summary>
    public IReadOnlyList<IEvent> Follows { get; init; } = [];
}
