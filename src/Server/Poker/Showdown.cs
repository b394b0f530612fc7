using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <summary>Pays the winners and lists the results of all players.</summary>
internal static class Showdown
{
    public static Divided Divide(IReadOnlyList<HandPlayer> players, IReadOnlyList<Card> tableCards)
    {
        var table = CardSet.Of(tableCards);
        var ranks = players.ToDictionary(player => player, player => HandEvaluator.Evaluate(table | CardSet.Of(player.Cards)));
        var (owner, uncalled) = Pots.Uncalled(players);
        var betted = players.ToDictionary(player => player, player => player.PutIn - (player == owner ? uncalled : 0));
        var wins = Pots.Divide(players, player => betted[player], player => ranks[player]);

        var order = players.OrderByDescending(player => wins.Contains(player))
            .ThenByDescending(player => player.HasShown).ThenByDescending(player => player.HasShown ? ranks[player] : default);
        SeatResult[] results = [.. order.Select((player, place) => player.HasShown
            ? new SeatResult(player.Seat, place, ranks[player].Category, betted[player], [.. wins[player]], BestOf(table, player), player.Cards)
            : new SeatResult(player.Seat, place, null, betted[player], [.. wins[player]], [], []))];

        foreach (var player in players) player.Settle(wins[player].Sum(win => win.Amount) + (player == owner ? uncalled : 0));
        return new(results, [.. tableCards], uncalled, owner?.Seat ?? -1);
    }

    private static Card[] BestOf(CardSet table, HandPlayer player)
    {
        Span<Card> five = stackalloc Card[5];
        return five[..HandEvaluator.BestFive(table | CardSet.Of(player.Cards), five)].ToArray();
    }
}
