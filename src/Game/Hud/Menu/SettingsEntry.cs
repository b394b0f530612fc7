using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Menu;

/// <summary>A tile of the settings that opens something. <paramref name="Value"/> is the current state in a word or two.</summary>
/// <param name="Key">The text key of the name.</param>
/// <param name="Open">The action for a press. Null if there is nothing left to do; the tile then shows a tick.</param>
/// <param name="Cost">What a press costs, if it takes effect without another question. The settings show this above the tile.</param>
public sealed record SettingsEntry(string Icon, string Key, Action? Open, Text Value = default, Text Cost = default)
{
    /// <summary>Events that may change the tile's content.</summary>
    public IReadOnlyList<IEvent> Follows { get; init; } = [];
}
