using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <param name="Button">The seat with the dealer button.</param>
/// <param name="Stacks">One entry for each seat of the table, null for a seat that isn't dealt in.</param>
/// <param name="Deck">The deck, with the cards in the order of the deal, then flop, turn and river.</param>
public sealed record HandSetup(int Button, IReadOnlyList<long?> Stacks, long SmallBlind, long BigBlind, Deck Deck)
{
    public HandRules Rules { get; init; } = new();

    /// <summary>The seats that are dealt in, in order from the button's left. The button comes last.</summary>
    public IReadOnlyList<int> Order =>
        [.. Enumerable.Range(1, Stacks.Count).Select(step => (Button + step) % Stacks.Count).Where(seat => Stacks[seat] > 0)];

    /// <summary>The seat that posts the big blind. With two players, that is the one without the button.</summary>
    public int BigBlindSeat => Order[Order.Count == 2 ? 0 : 1];
}

/// <param name="LowestCard">The value of the lowest cards in the deck. Twos have the value 0.</param>
/// <param name="IsAllInOrFold">Whether a player can only go all in or fold.</param>
public sealed record HandRules(int LowestCard = 0, bool IsAllInOrFold = false)
{
    /// <summary>The rules for a deck of tens and higher cards only.</summary>
    public static HandRules Royal { get; } = new(LowestCard: 8);
}

/// <summary>What a player can do in a hand. Messages use the same numbers.</summary>
public enum HandAction { SmallBlind = 1, BigBlind = 2, Call = 3, Raise = 4, Fold = 5 }
