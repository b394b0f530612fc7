using Quillfern.Cards;

namespace Quillfern.Server.Tables;

/// <summary>What a test or a lesson prescribes for the next hand or round. Whatever is null is left to chance and to the players.</summary>
/// <param name="Stacks">The stacks by seat. Bots come and go to match them.</param>
/// <param name="Moves">The moves of bots. People at these seats play for themselves.</param>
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
