namespace Quillfern.Server.Poker.Bots;

/// <summary>How somebody plays: the same cards, other habits, and mistakes of his own.</summary>
/// <param name="Entry">How much better than an average one a hand must be to see the flop; 1 is average.</param>
/// <param name="Boldness">From 0 to 1: how often an advantage is raised, and how much.</param>
/// <param name="Mischief">How often a poor hand is bet as if it were good.</param>
/// <param name="Doubt">How often he takes somebody who bets to hold nothing. With little of it one folds too much, with a lot one pays too much.</param>
public sealed record Temperament(string Name, double Entry, double Boldness, double Mischief, double Doubt)
{
    public static readonly Temperament Careful = new("careful", 1.22, 0.40, 0.08, 0.05);
    public static readonly Temperament Steady = new("steady", 1.10, 0.50, 0.12, 0.12);
    public static readonly Temperament Curious = new("curious", 0.92, 0.25, 0.08, 0.35);
    public static readonly Temperament Bold = new("bold", 0.98, 0.85, 0.20, 0.20);
    public static readonly Temperament Sly = new("sly", 1.05, 0.45, 0.25, 0.15);

    public static readonly IReadOnlyList<Temperament> All = [Careful, Steady, Curious, Bold, Sly];
}
