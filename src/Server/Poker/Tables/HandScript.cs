using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <param name="Cards">The cards in the order of the deal, then flop, turn and river.</param>
public sealed record HandScript(
    int? Button, IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, HandAction Action, long Value)> Moves)
    : TableScript<HandAction>(Stacks, Cards, Moves)
{
    /// <summary>How long each bot waits before its move.</summary>
    public TimeSpan Delay { get; init; }
}
