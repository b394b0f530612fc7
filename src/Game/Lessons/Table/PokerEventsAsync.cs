using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Lessons.Table;

/// <summary>
/// The events of a poker table, for lessons that wait for them. An event usually happens when the player has seen it on the screen.
/// </summary>
public sealed class PokerEventsAsync
{
    private const int SEATS = 5;

    private readonly AsyncEvent[] m_Turns = Make(SEATS), m_Moves = Make(SEATS), m_Rounds = Make(3);

    public PokerEventsAsync(PokerEvents events)
    {
        events.OnNewHandStarted.Add((step, hand) => Raise(step, hand.roundsStarted == 1 ? OnNewHand : null));
        events.OnDealCards.Add((step, _) => Raise(step, OnCardsDealt));
        events.OnTurnStart.Add((step, turn, _) => Raise(step, m_Turns.ElementAtOrDefault(turn.ServerSeatIndex)));
        events.OnMove.Add((step, _, player) => Raise(step, m_Moves.ElementAtOrDefault(player.ServerSeatIndex)));
        events.OnNewRound.Add((step, round) => Raise(step, m_Rounds.ElementAtOrDefault(round.round - 1)));
        events.OnDevideWin.Add((step, _) => Raise(step, OnDivideWin));
    }

    /// <summary>Happens when the first hand of the table begins.</summary>
    public AsyncEvent OnNewHand { get; } = new();
    public AsyncEvent OnCardsDealt { get; } = new();

    /// <summary>Happens when the player's turn has begun. The player sits at the server's seat 0, and the villagers at 1 to 4.</summary>
    public AsyncEvent OnUserTurn => m_Turns[0];
    public AsyncEvent OnUserMove => m_Moves[0];
    public AsyncEvent OnBot1Move => m_Moves[1];
    public AsyncEvent OnBot2Move => m_Moves[2];
    public AsyncEvent OnBot3Move => m_Moves[3];
    public AsyncEvent OnBot4Move => m_Moves[4];

    public AsyncEvent OnDealerDealsFlop => m_Rounds[0];
    public AsyncEvent OnDealerDealsTurn => m_Rounds[1];
    public AsyncEvent OnDealerDealsRiver => m_Rounds[2];
    public AsyncEvent OnDivideWin { get; } = new();
    public AsyncEvent OnSitNGoResult { get; } = new();

    private static AsyncEvent[] Make(int count) => [.. Enumerable.Range(0, count).Select(static _ => new AsyncEvent())];

    private static void Raise(TableStep step, AsyncEvent? happened)
    {
        if (happened is not null) step.WhenOver(happened.Invoke);
    }
}
