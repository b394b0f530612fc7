using Quillfern.Cards;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>Writes a hand in the order in which it is played, and turns it into the messages that a server would send.</summary>
internal sealed class SampleHand
{
    private readonly List<(string Command, SocketObject Payload)> m_Messages = [];
    private readonly long[] m_Stacks, m_Bets;
    private readonly int m_Button, m_Own;
    private readonly List<PokerCardData> m_Table = [];
    private readonly Dictionary<int, long> m_Put = [];
    private long m_Pot, m_LastRaise;
    private int m_Turn = -1;

    /// <param name="own">The local player's seat.</param>
    /// <param name="button">The dealer's seat.</param>
    /// <param name="stacks">The chips at each seat; 0 for an empty one.</param>
    public SampleHand(int own, int button, params long[] stacks)
    {
        (m_Own, m_Button, m_Stacks, m_Bets) = (own, button, [.. stacks], new long[stacks.Length]);
        Queue(TableCommands.ON_DEALER_INDEX, new PokerDealerIndexData { dealerIndex = button });
        Queue(TableCommands.ON_NEWHAND_STARTED, new PokerNewHandData
        {
            roundsStarted = 7,
            playerData = [.. stacks.Select(static (chips, seat) => new UpdatePlayerData(seat, chips))],
        });
    }

    public IReadOnlyList<(string Command, SocketObject Payload)> Messages => m_Messages;

    /// <summary>The named moments of the hand, each with the number of messages before it.</summary>
    public Dictionary<string, int> Moments { get; } = [];

    /// <summary>Gives this point of the hand a name.</summary>
    public SampleHand Moment(string name)
    {
        Moments.Add(name, m_Messages.Count);
        return this;
    }

    public SampleHand Mark(int seat, string type) =>
        Queue(TableCommands.ON_UPDATE_PLAYER_STATUS, new PokerPlayerStatusData { index = seat, type = type, mode = true });

    public SampleHand Blinds(long small, long big)
    {
        var first = Next(m_Button);
        m_LastRaise = big;
        return Move(first, PokerPlayer.Action.SMALLBLIND, small, 0).Move(Next(first), PokerPlayer.Action.BIGBLIND, big, 0);
    }

    public SampleHand Deal(string ownCards)
    {
        List<int> round = [];
        for (var seat = Next(m_Button); round.Count == 0 || seat != round[0]; seat = Next(seat)) round.Add(seat);
        return Queue(TableCommands.ON_DEAL_PLAYER_CARDS, new PokerCardsData
        {
            playerIndex = m_Own,
            dealerIndex = m_Button,
            cards = Read(ownCards),
            dealSequence = [.. round, .. round],
        });
    }

    public SampleHand Fold(int seat) => Turn(seat).Move(seat, PokerPlayer.Action.FOLD, 0, CostOf(seat));

    /// <summary>Calls, or checks if there is nothing to call.</summary>
    public SampleHand Call(int seat) =>
        Turn(seat).Move(seat, PokerPlayer.Action.CALL, Math.Min(CostOf(seat), m_Stacks[seat]), CostOf(seat));

    /// <summary>Raises by putting in this many chips, the call included.</summary>
    public SampleHand Raise(int seat, long chips) => Turn(seat).Move(seat, PokerPlayer.Action.RAISE, chips, CostOf(seat));

    /// <summary>Begins a player's turn, unless it has already begun.</summary>
    public SampleHand Turn(int seat) => m_Turn == seat ? this : Queue(TableCommands.ON_TURN_START, new PokerTurnStartData
    {
        ServerSeatIndex = seat,
        CallAmount = CostOf(seat),
        MinRaise = CostOf(seat) + m_LastRaise,
        MaxRaise = m_Stacks[seat],
        ChipsAmount = m_Stacks[seat],
        PotAmount = m_Pot,
        RaiseSteps = (int)m_LastRaise,
        TurnTime = 15,
    }, turn: seat);

    /// <summary>Opens the next table cards.</summary>
    public SampleHand Open(string cards)
    {
        Array.Clear(m_Bets);
        var open = Read(cards);
        m_Table.AddRange(open);
        return Queue(TableCommands.ON_NEW_ROUND, new PokerNewRoundData { round = m_Table.Count - 2, cards = open });
    }

    public SampleHand Reveal(int seat, string cards) =>
        Queue(TableCommands.ON_PLAYER_CARDS_REVEALED, new PokerCardsRevealedData { index = seat, cards = Read(cards) });

    /// <summary>Ends the hand. Each winner comes with the cards of their hand and what they get from every pot.</summary>
    public SampleHand Win(params (int Seat, string Type, string Own, string Best, long[] Pots)[] winners)
    {
        var highest = m_Put.MaxBy(static put => put.Value);
        var uncalled = highest.Value - m_Put.Where(put => put.Key != highest.Key).Max(static put => put.Value);
        List<WinningPlayerData> entries = [.. winners.Select((winner, order) => new WinningPlayerData
        {
            index = winner.Seat,
            winnerOrder = order,
            handType = winner.Type,
            betted = m_Put[winner.Seat],
            pocketCards = Read(winner.Own),
            cards = Read(winner.Best),
            win = [.. winner.Pots.Select(static (amount, pot) => new WinData(amount, pot)).Where(static share => share.winAmount > 0)],
        })];
        return Queue(TableCommands.ON_DEVIDE_WINNINGS, new PokerDevideWinningsData
        {
            numWinners = winners.Length,
            players = entries,
            lastHandResult = entries,
            maxBettingPlayerGetsBack = uncalled,
            maxBettingPlayerGetsBackAtIndex = uncalled > 0 ? highest.Key : -1,
        });
    }

    private SampleHand Move(int seat, PokerPlayer.Action type, long chips, long cost)
    {
        m_LastRaise = Math.Max(m_LastRaise, chips - cost);
        m_Stacks[seat] -= chips;
        m_Bets[seat] += chips;
        m_Put[seat] = m_Put.GetValueOrDefault(seat) + chips;
        m_Pot += chips;
        return Queue(TableCommands.ON_MOVE, new PokerMoveData
        {
            index = seat,
            type = type,
            money = chips,
            costCall = cost,
            chipsLeft = m_Stacks[seat],
        });
    }

    private long CostOf(int seat) => m_Bets.Max() - m_Bets[seat];

    private int Next(int seat)
    {
        do seat = (seat + 1) % m_Stacks.Length;
        while (m_Stacks[seat] + m_Bets[seat] == 0);
        return seat;
    }

    private SampleHand Queue(string command, SocketRecord record, int turn = -1)
    {
        m_Turn = turn;
        m_Messages.Add((command, record.ToSocketObject()));
        return this;
    }

    public static List<PokerCardData> Read(string cards) =>
        [.. Card.ParseAll(cards).Select(static card => new PokerCardData(card))];
}
