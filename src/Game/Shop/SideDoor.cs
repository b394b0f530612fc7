using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A button on the merchant's cart that leads to other goods.</summary>
/// <param name="IsOpen">Returns whether there is anything to buy there.</param>
public sealed record SideDoor(string Name, string Icon, Text Text, Func<bool> IsOpen, Action Open)
{
    /// <summary>
    /// Returns the picture and the end, in server seconds, of something that is only there for a limited time. Null if there is nothing
    /// like that.
    /// </summary>
    public Func<(string Icon, long EndsAt)?> Limited { get; init; } = static () => null;
}
