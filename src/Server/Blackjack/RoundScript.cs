using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <param name="Cards">The first ones by seat, the dealer's last, then the second ones, then as they are drawn.</param>
/// <param name="Moves">By the names of the wire.</param>
public sealed record RoundScript(IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, string Action, long Value)> Moves)
    : TableScript<string>(Stacks, Cards, Moves);
