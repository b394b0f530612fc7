using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <summary>Something that the table tells its players. Amounts are chips, seats those of the table.</summary>
public abstract record HandEvent;

public sealed record DealerSet(int Seat) : HandEvent;

/// <param name="Stacks">Before the blinds, one entry for each seat, 0 for who isn't dealt in.</param>
public sealed record HandStarted(IReadOnlyList<long> Stacks) : HandEvent;

/// <param name="Money">Chips that this move puts in.</param>
/// <param name="CostCall">What a call cost before it.</param>
public sealed record Moved(int Seat, HandAction Action, long Money, long ChipsLeft, long CostCall, bool CanCheck) : HandEvent;

/// <param name="Sequence">The seat of every card dealt.</param>
/// <param name="Cards">The two cards of each seat, none for who isn't dealt in.</param>
public sealed record Dealt(int Button, IReadOnlyList<int> Sequence, IReadOnlyList<IReadOnlyList<Card>> Cards) : HandEvent;

public sealed record TurnStarted(
    int Seat, long CostCall, long MinRaise, long MaxRaise, long RaiseSteps, long ChipAmount, long BetAmount, long PotAmount) : HandEvent;

/// <param name="Round">1 flop, 2 turn, 3 river.</param>
/// <param name="Cards">The new ones.</param>
public sealed record RoundDealt(int Round, IReadOnlyList<Card> Cards) : HandEvent;

public sealed record Revealed(int Seat, IReadOnlyList<Card> Cards) : HandEvent;

/// <summary>
/// Everybody else has folded. The hand waits for <see cref="PokerHand.Show"/>; for bots and absent players the table
/// answers at once, without asking.
/// </summary>
public sealed record ShowOrHideAsked(int Seat) : HandEvent;

/// <param name="Results">Everybody dealt in, the winners first.</param>
/// <param name="GivenBack">The uncalled part of a bet, 0 for none.</param>
/// <param name="GivenBackSeat">-1 for none.</param>
public sealed record Divided(
    IReadOnlyList<SeatResult> Results, IReadOnlyList<Card> TableCards, long GivenBack, int GivenBackSeat) : HandEvent
{
    public IEnumerable<SeatResult> Winners => Results.Where(result => result.Wins.Count > 0);

    /// <summary>Whoever has won has shown his cards, so there is something to look at.</summary>
    public bool IsShown => Winners.Any(static winner => winner.Category is not null);
}

/// <param name="Category">Null when the cards were not shown; both lists of cards are empty then.</param>
/// <param name="Betted">What went into the pots, without what was given back.</param>
public sealed record SeatResult(
    int Seat, int Order, HandCategory? Category, long Betted, IReadOnlyList<PotShare> Wins, IReadOnlyList<Card> BestCards, IReadOnlyList<Card> PocketCards);

/// <param name="Pot">0 for the main pot.</param>
public sealed record PotShare(long Amount, int Pot);
