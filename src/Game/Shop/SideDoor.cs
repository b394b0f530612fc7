using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A button on the cart that leads to other goods.</summary>
/// <param name="IsOpen">There is something behind it.</param>
public sealed record SideDoor(string Name, string Icon, Text Text, Func<bool> IsOpen, Action Open)
{
    /// <summary>
    /// Tells of something that is there for a while only: its picture, and until when in server seconds. Null while there is nothing like
    /// it.
    /// </summary>
    public Func<(string Icon, long EndsAt)?> Limited { get; init; } = static () => null;
}
