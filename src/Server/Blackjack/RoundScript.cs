using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <param name="Cards">
/// The cards in the order of the deal: the first card of each seat and of the dealer, then the second card of each, and then the cards that
/// are drawn later.
/// </param>
/// <param name="Moves">The moves of bots, named as in messages.</param>
public sealed record RoundScript(IReadOnlyList<long>? Stacks, IReadOnlyList<Card>? Cards, IEnumerable<(int Seat, string Action, long Value)> Moves)
    : TableScript<string>(Stacks, Cards, Moves);
