namespace Quillfern.Server.Poker.Bots;

/// <summary>What somebody may hold, as far as his moves tell.</summary>
/// <param name="Share">One of the best hands before the flop: so many of all.</param>
/// <param name="Picks">Of these the one that goes best with the table cards, out of so many.</param>
public readonly record struct Guess(double Share, double Picks)
{
    public static readonly Guess Anything = new(1, 1);
}
