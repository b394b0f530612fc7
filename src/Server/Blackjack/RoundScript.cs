using Quillfern.Cards;

namespace Quillfern.Server.Blackjack;

/// <summary>What a test has laid down for one round. What is null stays to chance and to the players.</summary>
/// <param name="Stacks">By seat. Bots come and go for it.</param>
/// <param name="Cards">The first ones by seat, the dealer's last, then the second ones, then as they are drawn.</param>
/// <param name="Moves">For bots only, by the names of the wire; people at these seats play themselves.</param>
public sealed record RoundScript(IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, string Action, long Value)> Moves)
{
    private readonly List<(int Seat, string Action, long Value)> m_Moves = [.. Moves];

    public (string Action, long Value)? NextMove(int seat)
    {
        var at = m_Moves.FindIndex(move => move.Seat == seat);
        if (at < 0) return null;
        var (_, action, value) = m_Moves[at];
        m_Moves.RemoveAt(at);
        return (action, value);
    }
}
