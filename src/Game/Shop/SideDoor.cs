using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A button on the merchant's cart that leads to other goods.</summary>
/// <param name="IsOpen">Returns whether there is anything to buy there.</param>
public sealed record SideDoor(string Name, string Icon, Text Text, Func<bool> IsOpen, Action Open)
{
    /// <summary>
    /// Returns the picture of goods that are only sold there for a limited time, and when that time ends, in server seconds. Null if there
    /// are no such goods.
    /// </summary>
    public Func<(string Icon, long EndsAt)?> Limited { get; init; } = static () => null;
}
