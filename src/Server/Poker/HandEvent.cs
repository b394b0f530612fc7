using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <summary>An event of a hand that the players are shown. Amounts are in chips, and seats have the numbers of the table.</summary>
public abstract record HandEvent;

public sealed record DealerSet(int Seat) : HandEvent;

/// <param name="Stacks">The stacks before the blinds, by seat. 0 for a seat that isn't dealt in.</param>
public sealed record HandStarted(IReadOnlyList<long> Stacks) : HandEvent;

/// <param name="Money">Chips that the player puts in with this move.</param>
/// <param name="CostCall">What a call cost before the move.</param>
public sealed record Moved(int Seat, HandAction Action, long Money, long ChipsLeft, long CostCall, bool CanCheck) : HandEvent;

/// <param name="Sequence">The seat that gets each card, in the order of the deal.</param>
/// <param name="Cards">The two cards of each seat, none for a seat that isn't dealt in.</param>
public sealed record Dealt(int Button, IReadOnlyList<int> Sequence, IReadOnlyList<IReadOnlyList<Card>> Cards) : HandEvent;

public sealed record TurnStarted(
    int Seat, long CostCall, long MinRaise, long MaxRaise, long RaiseSteps, long ChipAmount, long BetAmount, long PotAmount) : HandEvent;

/// <param name="Round">1 flop, 2 turn, 3 river.</param>
/// <param name="Cards">The new table cards.</param>
public sealed record RoundDealt(int Round, IReadOnlyList<Card> Cards) : HandEvent;

public sealed record Revealed(int Seat, IReadOnlyList<Card> Cards) : HandEvent;

/// <summary>
/// Everybody else has folded, and the winner may show their cards. The hand waits for <see cref="PokerHand.Show"/>. For bots and absent
/// players the table answers immediately.
/// </summary>
public sealed record ShowOrHideAsked(int Seat) : HandEvent;

/// <param name="Results">The results of all players who were dealt in, the winners first.</param>
/// <param name="GivenBack">The part of a bet that nobody has called and that its player gets back, 0 for none.</param>
/// <param name="GivenBackSeat">The seat of the player who gets chips back, -1 for none.</param>
public sealed record Divided(
    IReadOnlyList<SeatResult> Results, IReadOnlyList<Card> TableCards, long GivenBack, int GivenBackSeat) : HandEvent
{
    public IEnumerable<SeatResult> Winners => Results.Where(result => result.Wins.Count > 0);

    /// <summary>Whether anybody has shown their cards.</summary>
    public bool IsSeen => Results.Any(static result => result.Category is not null);
}

/// <param name="Category">Null when the cards were not shown; both lists of cards are empty then.</param>
/// <param name="Betted">What the player has put into the pots, without what they got back.</param>
public sealed record SeatResult(
    int Seat, int Order, HandCategory? Category, long Betted, IReadOnlyList<PotShare> Wins, IReadOnlyList<Card> BestCards, IReadOnlyList<Card> PocketCards);

/// <param name="Pot">The number of the pot, 0 for the main pot.</param>
public sealed record PotShare(long Amount, int Pot);
