namespace Quillfern.Server.Poker.Bots;

/// <summary>What cards a player may hold, judging by their moves.</summary>
/// <param name="Share">The share of all starting hands that the player may hold, counted from the best. 1 for any hand.</param>
/// <param name="Picks">How well the hand fits the table cards: as well as the best of this many random hands. 1 for any hand.</param>
public readonly record struct Guess(double Share, double Picks)
{
    public static readonly Guess Anything = new(1, 1);
}
