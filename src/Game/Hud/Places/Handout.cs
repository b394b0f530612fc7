using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>Chips that wait for the player somewhere and cost him nothing.</summary>
/// <param name="Way">What the button says that leads there.</param>
public sealed record Handout(Text Way, long Chips, Action Go);
