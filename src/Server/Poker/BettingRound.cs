namespace Quillfern.Server.Poker;

/// <summary>
/// The bets of the current round: what a call costs, who may raise and whose turn it is. Players are in seat order from the button.
/// </summary>
internal sealed class BettingRound(IReadOnlyList<HandPlayer> players, long bigBlind, bool isAllInOrFold = false)
{
    private readonly long m_BigBlind = bigBlind;

    // Before the flop a call costs the big blind, even if the player who posted it had less.
    private long m_Largest = bigBlind;
    private long m_LastRaise = bigBlind;

    public void Restart()
    {
        foreach (var player in players) player.StartRound();
        m_Largest = 0;
        m_LastRaise = m_BigBlind;
    }

    public long CostCall(HandPlayer player) => m_Largest - player.Bet;

    public long MinRaise(HandPlayer player) => isAllInOrFold ? player.Chips : CostCall(player) + m_LastRaise;

    public long MaxRaise(HandPlayer player) => MayRaise(player) ? player.Chips : Math.Min(CostCall(player), player.Chips);

    /// <summary>Whether betting can go on. False when at most one player can still bet and that player has matched all bets.</summary>
    public bool CanGoOn => players.Count(player => player.CanBet) > 1
        || players.Any(player => player.CanBet && players.Any(other => other.Bet > player.Bet));

    /// <summary>The next player after the one at <paramref name="index"/> who has to act, or null when the round is over.</summary>
    public HandPlayer? Next(int index) =>
        Enumerable.Range(index + 1, players.Count).Select(i => players[i % players.Count])
            .FirstOrDefault(player => player.CanBet && (player.Answered is null || player.Bet < m_Largest));

    /// <summary>
    /// Converts a player's request into the action that results and the chips that the player pays. Null if the request isn't allowed.
    /// </summary>
    public (HandAction Action, long Money)? Judge(HandPlayer player, HandAction action, long value)
    {
        var cost = CostCall(player);
        return action switch
        {
            HandAction.Fold => (HandAction.Fold, 0),
            HandAction.Call when isAllInOrFold && cost > 0 => null,
            HandAction.Call => (HandAction.Call, Math.Min(cost, player.Chips)),
            HandAction.Raise when value <= 0 || value > player.Chips => null,
            HandAction.Raise when value == player.Chips && value <= cost => (HandAction.Call, value),
            HandAction.Raise when !MayRaise(player) => value >= cost ? (HandAction.Call, cost) : null,
            HandAction.Raise when value == player.Chips || value >= MinRaise(player) => (HandAction.Raise, value),
            _ => null,
        };
    }

    public void Act(HandPlayer player, long money)
    {
        player.Pay(money);
        var raise = player.Bet - m_Largest;
        if (raise >= m_LastRaise) m_LastRaise = raise;
        m_Largest = Math.Max(m_Largest, player.Bet);
        player.Answered = m_Largest;
    }

    /// <summary>
    /// Whether the player may raise. False if nobody else can bet, or if the largest bet has grown by less than a full raise since the
    /// player's last action.
    /// </summary>
    private bool MayRaise(HandPlayer player) =>
        players.Any(other => other != player && other.CanBet) && (player.Answered is not { } answered || m_Largest - answered >= m_LastRaise);
}
