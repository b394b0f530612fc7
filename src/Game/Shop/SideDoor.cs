using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A button on the merchant's cart that leads to other goods.</summary>
/// <param name="IsOpen">Returns whether there is anything to buy there.</param>
public sealed record SideDoor(string Name, string Icon, Text Text, Func<bool> IsOpen, Action Open)
{
    /// <summary>
    /// If the button leads to goods for a limited time, returns their picture and the end of that time in server seconds. Otherwise null.
    /// </summary>
    public Func<(string Icon, long EndsAt)?> Limited { get; init; } = static () => null;
}
