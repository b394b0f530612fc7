using Quillfern.Cards;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Poker.Tables;

/// <summary>What a test or a lesson has laid down for one hand. What is null stays to chance and to the players.</summary>
/// <param name="Stacks">By seat. Bots come and go for it.</param>
/// <param name="Cards">In the order of the deal, then flop, turn and river.</param>
/// <param name="Moves">For bots only; people at these seats play themselves.</param>
public sealed record HandScript(int? Button, IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, HandAction Action, long Value)> Moves)
{
    /// <summary>What a bot takes to think.</summary>
    public TimeSpan Delay { get; init; }

    private readonly List<(int Seat, HandAction Action, long Value)> m_Moves = [.. Moves];

    public BotMove? NextMove(int seat)
    {
        var at = m_Moves.FindIndex(move => move.Seat == seat);
        if (at < 0) return null;
        var (_, action, value) = m_Moves[at];
        m_Moves.RemoveAt(at);
        return new(action, value, Delay);
    }
}
