namespace Quillfern.Server.Villagers;

/// <summary>A villager's style of play, with its own habits and mistakes.</summary>
/// <param name="Entry">How strong a hand must be for the villager to see the flop; 1 is average.</param>
/// <param name="Boldness">How often, and by how much, the villager raises with good cards. From 0 to 1.</param>
/// <param name="Mischief">How often the villager bets poor cards as if they were good. From 0 to 1.</param>
/// <param name="Doubt">
/// How often the villager believes that a rival is bluffing, from 0 to 1. Low values make them fold too much, high ones call too much.
/// </param>
public sealed record Temperament(string Name, double Entry, double Boldness, double Mischief, double Doubt)
{
    public static readonly Temperament Careful = new("careful", 1.22, 0.40, 0.08, 0.05);
    public static readonly Temperament Steady = new("steady", 1.10, 0.50, 0.12, 0.12);
    public static readonly Temperament Curious = new("curious", 0.92, 0.25, 0.08, 0.35);
    public static readonly Temperament Bold = new("bold", 0.98, 0.85, 0.20, 0.20);
    public static readonly Temperament Sly = new("sly", 1.05, 0.45, 0.25, 0.15);

    public static readonly IReadOnlyList<Temperament> All = [Careful, Steady, Curious, Bold, Sly];
}
