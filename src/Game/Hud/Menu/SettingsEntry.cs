using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Menu;

/// <summary>A tile of the settings that opens something. <paramref name="Value"/> tells in a word how it stands.</summary>
/// <param name="Key">The key of its name.</param>
/// <param name="Open">Null for what is settled.</param>
/// <param name="Cost">What the press costs, where nothing more is asked.</param>
public sealed record SettingsEntry(string Icon, string Key, Action? Open, Text Value = default, Text Cost = default)
{
    /// <summary>Events that may change what stands on the tile.</summary>
    public IReadOnlyList<IHeard> Follows { get; init; } = [];
}
