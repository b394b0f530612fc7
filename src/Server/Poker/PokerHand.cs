using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <summary>
/// One hand of no-limit Texas Hold'em. Each method returns the events that result from what a player does; if that isn't allowed, it
/// returns none and changes nothing. When nobody can bet any more (<see cref="IsRunningOut"/>), the table calls <see cref="Continue"/> for
/// each further step, so that the hand is never ahead of what the players have seen.
/// </summary>
public sealed class PokerHand
{
    private readonly HandSetup m_Setup;
    private readonly HandPlayer[] m_Players;
    private readonly BettingRound m_Betting;
    private readonly List<Card> m_TableCards = [];

    public PokerHand(HandSetup setup)
    {
        m_Setup = setup;
        m_Players = [.. setup.Order.Select(seat => new HandPlayer(seat, setup.Stacks[seat] ?? 0))];
        if (m_Players.Length < 2) throw new ArgumentException("A hand needs two players with chips.", nameof(setup));
        m_Betting = new(m_Players, setup.BigBlind, setup.Rules.IsAllInOrFold);
    }

    public int Button => m_Setup.Button;

    public HandRules Rules => m_Setup.Rules;

    /// <summary>Everybody dealt in, in seat order from the button.</summary>
    public IReadOnlyList<HandPlayer> Players => m_Players;

    public IReadOnlyList<Card> TableCards => m_TableCards;

    /// <summary>All chips put in during the hand, 0 when they have been divided.</summary>
    public long Pot => m_Players.Sum(player => player.PutIn);

    public TurnStarted? Turn { get; private set; }

    /// <summary>The open question whether the last player in the hand shows their cards, null for none.</summary>
    public ShowOrHideAsked? Question { get; private set; }

    /// <summary>Whether the cards have been revealed and the table has to call <see cref="Continue"/> until the hand is over.</summary>
    public bool IsRunningOut { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>The current stacks, by seat. 0 for a seat that isn't dealt in. Final when the hand is over.</summary>
    public IReadOnlyList<long> Stacks => [.. Enumerable.Range(0, m_Setup.Stacks.Count).Select(seat => At(seat)?.Chips ?? 0)];

    /// <summary>Returns the player at a seat, or null if the seat isn't dealt in.</summary>
    public HandPlayer? At(int seat) => Array.Find(m_Players, player => player.Seat == seat);

    public IReadOnlyList<HandEvent> Start()
    {
        List<HandEvent> events = [new DealerSet(Button), new HandStarted(Stacks)];
        var big = Array.FindIndex(m_Players, player => player.Seat == m_Setup.BigBlindSeat);
        events.Add(Post(m_Players[1 - big], HandAction.SmallBlind, m_Setup.SmallBlind));
        events.Add(Post(m_Players[big], HandAction.BigBlind, m_Setup.BigBlind));
        events.Add(Deal());
        GoOn(events, big);
        return events;
    }

    public IReadOnlyList<HandEvent> Act(int seat, HandAction action, long value)
    {
        if (Turn?.Seat != seat || At(seat) is not { } player || m_Betting.Judge(player, action, value) is not { } move) return [];
        List<HandEvent> events = [Move(player, move.Action, move.Money)];
        GoOn(events, Array.IndexOf(m_Players, player));
        return events;
    }

    /// <summary>
    /// Decides for a player whose time is over: they check if that is free, or else fold. Cards that they could have shown stay hidden.
    /// </summary>
    public IReadOnlyList<HandEvent> TimeOut(int seat) =>
        Turn?.Seat == seat ? Act(seat, Turn.CostCall == 0 ? HandAction.Call : HandAction.Fold, 0) : Show(seat, false);

    /// <summary>Lets the player in turn stay in without further decisions. They play only for the bets that they have matched.</summary>
    public IReadOnlyList<HandEvent> StayIn(int seat)
    {
        if (Turn?.Seat != seat || At(seat) is not { } player) return [];
        player.IsResting = true;
        List<HandEvent> events = [Move(player, HandAction.Call, 0)];
        GoOn(events, Array.IndexOf(m_Players, player));
        return events;
    }

    /// <summary>
    /// Folds for a player who leaves, even if it isn't their turn. If everybody else has folded, the player who leaves gets the pot.
    /// </summary>
    public IReadOnlyList<HandEvent> Leave(int seat)
    {
        if (IsOver || At(seat) is not { HasFolded: false } player) return [];
        if (InHand().Count() == 1) return [Divide()];
        if (Turn?.Seat == seat) return Act(seat, HandAction.Fold, 0);
        List<HandEvent> events = [Move(player, HandAction.Fold, 0)];
        if (Turn is not null && !CanTurnGoOn()) EndTurn(events);
        return events;
    }

    public IReadOnlyList<HandEvent> Show(int seat, bool show)
    {
        if (Question?.Seat != seat || At(seat) is not { } player) return [];
        return show ? [Reveal(player), Divide()] : [Divide()];
    }

    /// <summary>While <see cref="IsRunningOut"/>: deals the next table cards, or divides the pots when all have been dealt.</summary>
    public IReadOnlyList<HandEvent> Continue()
    {
        if (!IsRunningOut) return [];
        return [m_TableCards.Count == 5 || InHand().Count() == 1 ? Divide() : DealRound()];
    }

    private IEnumerable<HandPlayer> InHand() => m_Players.Where(player => !player.HasFolded);

    private static Moved Post(HandPlayer player, HandAction blind, long amount) =>
        player.LastMove = new(player.Seat, blind, player.Pay(amount), player.Chips, 0, false);

    private Dealt Deal()
    {
        int[] sequence = [.. m_Players.Concat(m_Players).Select(player => player.Seat)];
        foreach (var player in m_Players) player.Cards = [m_Setup.Deck.Draw()];
        foreach (var player in m_Players) player.Cards = [.. player.Cards, m_Setup.Deck.Draw()];
        return new(Button, sequence, [.. m_Setup.Stacks.Select((_, seat) => At(seat)?.Cards ?? [])]);
    }

    private Moved Move(HandPlayer player, HandAction action, long money)
    {
        var cost = m_Betting.CostCall(player);
        if (action == HandAction.Fold) player.HasFolded = true;
        else m_Betting.Act(player, money);
        return player.LastMove = new(player.Seat, action, money, player.Chips, cost, cost == 0);
    }

    /// <summary>Adds the events that result from a move of the player at <paramref name="index"/>.</summary>
    private void GoOn(List<HandEvent> events, int index)
    {
        Turn = null;
        if (InHand().Count() == 1) events.Add(AskToShow());
        else if (m_Betting.CanGoOn && m_Betting.Next(index) is { } next) events.Add(StartTurn(next));
        else if (m_TableCards.Count == 5 || m_Players.Count(player => player.CanBet) < 2) RevealAll(events);
        else
        {
            events.Add(DealRound());
            events.Add(StartTurn(m_Betting.Next(-1) ?? throw new InvalidOperationException("Nobody can bet.")));
        }
    }

    private bool CanTurnGoOn() => InHand().Count() > 1 && m_Betting.CanGoOn;

    /// <summary>Ends the turn of a player who has nothing left to decide, since the other players have left.</summary>
    private void EndTurn(List<HandEvent> events)
    {
        var player = At(Turn?.Seat ?? -1) ?? throw new InvalidOperationException("There is no turn.");
        events.Add(Move(player, HandAction.Call, 0));
        GoOn(events, Array.IndexOf(m_Players, player));
    }

    private TurnStarted StartTurn(HandPlayer player) => Turn = new(
        player.Seat, m_Betting.CostCall(player), m_Betting.MinRaise(player), m_Betting.MaxRaise(player),
        m_Setup.BigBlind, player.Chips, player.Bet, Pot);

    private RoundDealt DealRound()
    {
        m_Betting.Restart();
        Card[] cards = [.. Enumerable.Range(0, m_TableCards.Count == 0 ? 3 : 1).Select(_ => m_Setup.Deck.Draw())];
        m_TableCards.AddRange(cards);
        foreach (var player in InHand()) player.SawFlop = true;
        return new(m_TableCards.Count - 2, cards);
    }

    private void RevealAll(List<HandEvent> events)
    {
        events.AddRange(InHand().Select(Reveal));
        IsRunningOut = true;
    }

    private static Revealed Reveal(HandPlayer player)
    {
        player.HasShown = true;
        return new(player.Seat, player.Cards);
    }

    private ShowOrHideAsked AskToShow() => Question = new(InHand().Single().Seat);

    private Divided Divide()
    {
        Question = null;
        IsRunningOut = false;
        IsOver = true;
        return Showdown.Divide(m_Players, m_TableCards);
    }
}
