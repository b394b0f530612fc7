using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <param name="Button">The dealer's seat.</param>
/// <param name="Stacks">One entry for each seat of the table, null for a seat that isn't dealt in.</param>
/// <param name="Deck">Gives the cards in the order of the deal, then flop, turn and river.</param>
public sealed record HandSetup(int Button, IReadOnlyList<long?> Stacks, long SmallBlind, long BigBlind, Deck Deck)
{
    public HandRules Rules { get; init; } = new();
}

/// <param name="LowestCard">The value of the lowest cards in the deck, 0 for two.</param>
/// <param name="IsAllInOrFold">Nobody may put in less than all he has.</param>
public sealed record HandRules(int LowestCard = 0, bool IsAllInOrFold = false)
{
    /// <summary>Only tens and better.</summary>
    public static HandRules Royal { get; } = new(LowestCard: 8);
}

/// <summary>The numbers are those on the wire.</summary>
public enum HandAction { SmallBlind = 1, BigBlind = 2, Call = 3, Raise = 4, Fold = 5 }
