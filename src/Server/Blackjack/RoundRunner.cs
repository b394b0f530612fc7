using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Blackjack.Rules;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Plays one round at a table: announces what happens, and waits for each player who has to decide.</summary>
internal sealed class RoundRunner
{
    private readonly BlackjackTable m_Table;
    private readonly BlackjackBots m_Bots;
    private readonly IReadOnlyList<Seat?> m_Players;
    private readonly Signal m_Changed;
    private readonly RoundAnnouncer m_Teller;
    private readonly AnswerTime m_Time;
    private HandAsked? m_Asked;

    /// <param name="players">The players who have bet, by seat. Null for the other seats.</param>
    public RoundRunner(BlackjackTable table, IReadOnlyList<Seat?> players, BlackjackBots bots, Cards.Shoe shoe)
    {
        (m_Table, m_Players, m_Bots) = (table, players, bots);
        Round = new([.. players.Select(static seat => seat?.Hand?.PutIn ?? 0)], shoe);
        m_Teller = new(table.Announcer, table.Kind);
        m_Time = new(table.Kind.DecisionSeconds, table.Clock);
        m_Changed = new(table.Clock.Source);
    }

    public BlackjackRound Round { get; }

    /// <summary>Whether the player has bet in this round.</summary>
    public bool Plays(Seat seat) => m_Players[seat.Number] == seat;

    /// <summary>Whether the player has a hand that hasn't gone bust, so that they may get chips back.</summary>
    public bool MayWin(Seat seat) => Plays(seat) && Round.Hands.Any(hand => hand.Seat == seat.Number && !hand.IsBusted);

    public async Task Play()
    {
        Go(Round.Start());
        while (!Round.IsOver)
        {
            await m_Table.Announcer.Finish();
            if (Round.Turn is { } turn) await Decide(turn);
        }
        m_Table.EnsureStored();
        await m_Table.Announcer.Finish();
    }

    /// <summary>Plays the round to its end without waiting for the players.</summary>
    /// <param name="closer">
    /// The number of the player who closes the game. The server stands for them. Other players get back their bets on hands that they
    /// hadn't finished.
    /// </param>
    /// <returns>The players who got bets back.</returns>
    public IReadOnlyCollection<Seat> PlayOut(int closer)
    {
        var undecided = new HashSet<Seat>();
        while (Round.Turn is { } turn)
        {
            if (SeatOf(turn) is { IsBot: false } seat && seat.PlayerId != closer)
            {
                undecided.Add(seat);
                Go(Round.BreakOff(turn.Hand));
            }
            else MoveFor(turn);
        }
        return undecided;
    }

    /// <summary>Makes a player's move. Returns false and changes nothing if it isn't allowed.</summary>
    public bool Act(Seat seat, int hand, BlackjackMove move) => Go(Round.Act(seat.Number, hand, move, seat.Stack));

    /// <summary>Removes a player, whose bets are lost.</summary>
    public void Leave(Seat seat)
    {
        if (Plays(seat)) Go(Round.Leave(seat.Number));
        m_Changed.Set();
    }

    /// <summary>Returns the message that tells whose turn it is. Null if it's nobody's turn.</summary>
    public Outgoing? ToMessage()
    {
        if (Round.Turn is not { } turn) return null;
        // Until the other players have been told of the turn, its time hasn't begun.
        var seconds = m_Asked == turn ? m_Time.SecondsLeft : m_Table.Kind.DecisionSeconds;
        return m_Table.Message(BlackjackCommands.ON_NEXT_ACTION, turn.ToMessage(StackAt(turn.Hand.Seat), seconds), turn);
    }

    private long StackAt(int seat) => m_Players[seat]?.Stack ?? 0;

    private bool Go(IReadOnlyList<RoundEvent> events)
    {
        if (events.Count == 0) return false;
        m_Changed.Set();
        foreach (var happened in events) Book(happened);
        // The result of a round is stored before any client is told.
        var gains = new Dictionary<int, XpData>();
        var played = events[^1] is RoundSettled end ? m_Table.EndRound(end, m_Players, gains) : null;
        m_Teller.Announce(events, StackAt, gains);
        if (played is not null) m_Table.Announcer.Send(played);
        return true;
    }

    private void Book(RoundEvent happened)
    {
        void Pay(BlackjackHand hand, long chips)
        {
            if (m_Players[hand.Seat]?.Hand is Stakes stakes) stakes.PutIn += chips;
        }
        if (happened is HandPlayed { Move: BlackjackMove.Double, Hand: var doubled }) Pay(doubled, doubled.Stake / 2);
        if (happened is HandSplit { Second: var second }) Pay(second, second.Stake);
        if (happened is not RoundSettled end) return;
        foreach (var hand in end.Hands)
            if (m_Players[hand.Seat]?.Hand is Stakes stakes) stakes.Won += hand.Won;
    }

    /// <summary>
    /// Waits for the player in turn, and stands for them when their time is over. Villagers make their own moves after a delay. Returns
    /// early if the round changes while this waits.
    /// </summary>
    private async Task Decide(HandAsked turn)
    {
        if (m_Asked != turn)
        {
            m_Asked = turn;
            m_Time.Begin();
            m_Table.BeginTurn();
        }
        var seat = SeatOf(turn);
        var limit = seat.IsBot ? m_Bots.TimeToDecide(seat) : m_Time.Left;
        // Without players at the table, the bots' delays are left out.
        if (m_Table.Seats.HasPlayers && await m_Changed.Wait(limit)) return;
        MoveFor(turn);
    }

    /// <summary>Makes the move of a villager, or stands for a player whose time is over.</summary>
    private void MoveFor(HandAsked turn)
    {
        var seat = SeatOf(turn);
        if (!seat.IsBot || !Act(seat, turn.Hand.Id, m_Bots.Decide(seat, turn.Hand, Round.Dealer.Cards[0]))) Act(seat, turn.Hand.Id, BlackjackMove.Stand);
    }

    private Seat SeatOf(HandAsked turn) => m_Players[turn.Hand.Seat] ?? throw new InvalidOperationException("Nobody sits there.");
}
