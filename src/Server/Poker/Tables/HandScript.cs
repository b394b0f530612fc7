using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <param name="Cards">In the order of the deal, then flop, turn and river.</param>
public sealed record HandScript(
    int? Button, IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, HandAction Action, long Value)> Moves)
    : TableScript<HandAction>(Stacks, Cards, Moves)
{
    /// <summary>What a bot takes to think.</summary>
    public TimeSpan Delay { get; init; }
}
