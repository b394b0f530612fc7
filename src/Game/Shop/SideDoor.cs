using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A button on the cart that leads to other goods.</summary>
/// <param name="IsOpen">There is something behind it.</param>
public sealed record SideDoor(string Name, string Icon, Text Text, Func<bool> IsOpen, Action Open);
