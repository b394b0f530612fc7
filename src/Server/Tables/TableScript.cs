using Quillfern.Cards;

namespace Quillfern.Server.Tables;

/// <summary>What a test or a lesson has laid down for the next hand or round. What is null stays to chance and to the players.</summary>
/// <param name="Stacks">By seat. Bots come and go for it.</param>
/// <param name="Moves">For bots only; people at these seats play themselves.</param>
public abstract record TableScript<T>(IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, T Action, long Value)> Moves)
{
    private readonly List<(int Seat, T Action, long Value)> m_Moves = [.. Moves];

    public (T Action, long Value)? NextMove(int seat)
    {
        var at = m_Moves.FindIndex(move => move.Seat == seat);
        if (at < 0) return null;
        var (_, action, value) = m_Moves[at];
        m_Moves.RemoveAt(at);
        return (action, value);
    }
}
