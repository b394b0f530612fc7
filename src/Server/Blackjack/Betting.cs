using Quillfern.Protocol.Blackjack;
using Quillfern.Server.Blackjack.Rules;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Collects the bets of one round.</summary>
internal sealed class Betting(BlackjackTable table, BlackjackBots bots)
{
    /// <summary>How long the table waits for the bet of a player who has lost the connection. Reconnecting usually takes less.</summary>
    private static readonly TimeSpan m_ShortBreak = TimeSpan.FromSeconds(8);

    private readonly AnswerTime m_Time = new(table.Kind.DecisionSeconds, table.Clock);
    private readonly Seat?[] m_Players = new Seat?[table.Kind.SeatCount];

    /// <summary>The players who have bet, by seat. Null for the other seats.</summary>
    public IReadOnlyList<Seat?> Players => m_Players;

    /// <summary>Waits until nobody's bet is awaited any more, or the time is over.</summary>
    public async Task CollectBets()
    {
        table.Announcer.SendToEach(BlackjackCommands.ON_ASK_BET, AskBet, 0, this);
        await table.Announcer.Finish();
        m_Time.Begin();
        var coming = table.Seats.Taken.Where(static seat => seat.IsBot).ToDictionary(static seat => seat, seat => table.Clock.Uptime + bots.TimeToBet(seat));
        while (table.Seats.HasPlayers && m_Time.Left > TimeSpan.Zero)
        {
            foreach (var (bot, _) in coming.Where(bot => bot.Value <= table.Clock.Uptime).ToArray())
            {
                coming.Remove(bot);
                if (table.Seats.Taken.Contains(bot)) Bet(bot, bots.ChooseStake(bot));
            }
            // Checked after the bots have bet, since the table may have waited only for them.
            if (!table.Seats.Taken.Any(IsAwaited)) return;
            var breaks = table.Seats.Humans.Select(BreakLeft).Where(static left => left > TimeSpan.Zero);
            var next = coming.Values.Select(due => due - table.Clock.Uptime).Concat(breaks).Append(m_Time.Left).Min();
            await table.Changes(next);
        }
    }

    /// <summary>
    /// Places a player's bet. The bet is ignored if the table doesn't offer it or if the player has already bet. If they can't pay it, they
    /// are told how many chips they have.
    /// </summary>
    public void Bet(Seat seat, long stake)
    {
        if (m_Players[seat.Number] is not null || !table.Kind.Stakes.Any(offered => offered == stake)) return;
        if (stake > seat.Chips)
        {
            table.Reception.SendStack(seat);
            return;
        }
        m_Players[seat.Number] = seat;
        (seat.Hand, seat.HandsAway) = (new Stakes(seat) { PutIn = stake }, 0);
        table.Announcer.Send(BlackjackCommands.ON_BET_PLACED, ToMessage(seat), RoundAnnouncer.STAKE);
        table.Wake();
    }

    /// <summary>Removes a player, whose bet is lost.</summary>
    public void Leave(Seat seat)
    {
        if (m_Players[seat.Number] == seat) m_Players[seat.Number] = null;
    }

    /// <summary>Returns the question for bets and all bets so far, for a player who has just come in.</summary>
    public IEnumerable<Outgoing> Describe(Seat receiver) =>
    [
        table.Message(BlackjackCommands.ON_ASK_BET, AskBet(receiver), this),
        .. m_Players.OfType<Seat>().Select(seat => table.Message(BlackjackCommands.ON_BET_PLACED, ToMessage(seat))),
    ];

    /// <summary>
    /// Whether the table waits for somebody's bet. A player who has lost the connection keeps other players waiting only for a short time. If
    /// there are none, they may still be back in time.
    /// </summary>
    private bool IsAwaited(Seat seat) => m_Players[seat.Number] is null
        && (seat.IsBot || seat.Line is not null || BreakLeft(seat) > TimeSpan.Zero || table.Seats.Humans.All(static player => player.Line is null));

    /// <summary>How much longer the table waits for a player to reconnect. Not positive if they are connected or have been away for too long.</summary>
    private TimeSpan BreakLeft(Seat seat) => seat.Line is null ? seat.LostAt + m_ShortBreak - table.Clock.Uptime : TimeSpan.Zero;

    private BlackjackAskBetData AskBet(Seat receiver) => new()
    {
        isLastChance = receiver.HandsAway == BlackjackReception.MOST_ROUNDS_IDLE,
        decisionTime = m_Time.SecondsLeft,
        bets = [.. table.Kind.Stakes],
        playersChips = [.. table.Seats.All.Select(static seat => seat?.Chips ?? 0)],
    };

    private BlackjackBetPlacedData ToMessage(Seat seat) => new()
    {
        hand = new BlackjackHand(seat.Number, 2 * seat.Number, seat.Hand?.PutIn ?? 0).ToMessage(table.Kind),
    };
}
