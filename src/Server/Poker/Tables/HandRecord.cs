using Quillfern.Cards;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Converts the result of a poker hand into the record that features such as missions receive.</summary>
internal static class HandRecord
{
    /// <param name="dealtIn">The players who were dealt in, by seat. Some may have left since.</param>
    public static PlayedHand Of(PokerTable table, Divided end, IReadOnlyList<Seat?> dealtIn) => new(
        table.Id, table.Kind.Saloon, table.Kind.Template, table.Blinds.Big, table.LeagueMultiplier,
        [
            .. from result in end.Results
               let seat = dealtIn[result.Seat]
               let hand = seat?.Hand as HandPlayer
               where seat is { IsBot: false, TakesPart: true } && hand is not null
               select new PlayerHand(seat.PlayerId, seat.Number, seat.Line is not null, hand.SawFlop, result.Betted,
                   result.Wins.Sum(static share => share.Amount), result.Category)
               {
                   HeldCategory = HandEvaluator.Evaluate(CardSet.Of(end.TableCards) | CardSet.Of(hand.Cards)).Category,
                   IsAllIn = hand.IsAllIn,
               },
        ])
    {
        IsForMoney = table.Kind.IsForMoney,
    };
}
