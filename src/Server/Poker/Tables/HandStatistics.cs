using Quillfern.Cards;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Adds a hand to the players' statistics.</summary>
internal static class HandStatistics
{
    private const int SEVEN = 5;
    private const int ACE = 12;

    private static readonly Dictionary<HandCategory, string> m_Wins = new()
    {
        [HandCategory.TwoPairs] = "winWithTwopairs",
        [HandCategory.Straight] = "winWithStraight",
        [HandCategory.Flush] = "winWithFlush",
        [HandCategory.FullHouse] = "winWithFullhouse",
    };

    /// <param name="dealtIn">The players who were dealt in, by seat. Some may have left since. Hands of players who are away don't count.</param>
    /// <param name="isForMoney">Whether the chips are worth something outside the table.</param>
    public static void Count(Statistics statistics, Divided end, IReadOnlyList<Seat?> dealtIn, bool isForMoney)
    {
        var busted = dealtIn.Count(seat => seat is { Stack: 0 });
        foreach (var result in end.Results)
        {
            if (dealtIn[result.Seat] is not { IsBot: false, TakesPart: true, Hand: HandPlayer hand } seat) continue;
            var player = seat.PlayerId;
            var values = hand.Cards.Select(card => card.Value).Order().ToArray();
            statistics.Add(player, "totalHandsPlayed");
            if (hand.HasFolded && values is [ACE, ACE]) statistics.Add(player, "foldwithaa");
            // A player who wins before the flop can only show two cards, which aren't a hand yet.
            if (result.BestCards.Count == 5) statistics.RaiseBestHand(player, result.BestCards);
            if (result.Category == HandCategory.RoyalFlush) statistics.Add(player, "getRoyalFlush");
            if (result.Wins.Count == 0) continue;

            var won = result.Wins.Sum(share => share.Amount);
            statistics.Add(player, "winHand");
            if (isForMoney)
            {
                statistics.Add(player, "winChips", Math.Max(0, won - result.Betted));
                statistics.Raise(player, "biggestHandWon", won);
            }
            if (result.Category is { } best && m_Wins.TryGetValue(best, out var name)) statistics.Add(player, name);
            if (values is [0, SEVEN]) statistics.Add(player, "winWith72");
            if (result.Order == 0 && busted > 0) statistics.Add(player, "bustPlayer", busted);
        }
    }
}
