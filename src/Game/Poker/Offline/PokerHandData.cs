namespace Quillfern.Game.Poker.Offline;

/// <summary>A player's best hand.</summary>
public sealed class PokerHandInfo
{
    public PokerPlayerInfo? PlayerInfo { get; internal set; }
    public HandValue HandValue { get; internal set; }

    /// <summary>The cards that make the hand.</summary>
    public List<CardInfo> CardsForResult { get; } = [];

    /// <summary>The kickers, which decide between hands that are otherwise equal.</summary>
    public List<CardInfo> SideCards { get; } = [];

    public override string ToString() =>
        $"{PlayerInfo?.Name}: {HandNames.GetHandNameByNumber(HandValue)}, {string.Join(" | ", CardsForResult)} ( {string.Join(" | ", SideCards)} )";
}

/// <summary>Evaluates hands and compares them card by card.</summary>
public static class PokerHandData
{
    // The number of cards that make each hand, from high card to royal flush.
    private static readonly int[] m_CardsNeededForResult = [1, 2, 4, 3, 5, 5, 5, 4, 5, 5];

    public static PokerHandInfo GetHandValue(IEnumerable<CardInfo> tableCards, IEnumerable<CardInfo> playerCards)
    {
        var result = new PokerHandInfo();
        if (ChanceCalculator.Instance.GetBestHand([.. tableCards, .. playerCards]).Made is not { FoundHand: { } found } made) return result;
        result.HandValue = (HandValue)found[0];
        var needed = m_CardsNeededForResult[found[0]];
        result.CardsForResult.AddRange(made.FoundHandCards.Take(needed));
        result.SideCards.AddRange(made.FoundHandCards.Skip(needed));
        return result;
    }

    /// <summary>Returns the best hand, or all hands that share the win.</summary>
    public static IReadOnlyList<PokerHandInfo> GetWinners(IEnumerable<PokerPlayerInfo> players, IReadOnlyList<CardInfo> tableCards)
    {
        List<PokerHandInfo> hands = [];
        foreach (var player in players)
        {
            player.LastHandResult = GetHandValue(tableCards, player.HandCards);
            player.LastHandResult.PlayerInfo = player;
            hands.Add(player.LastHandResult);
        }
        if (hands.Count == 0) return hands;
        var best = hands.Max(static hand => hand.HandValue);
        hands.RemoveAll(hand => hand.HandValue < best);
        KeepHighest(hands, static hand => hand.CardsForResult);
        KeepHighest(hands, static hand => hand.SideCards);
        return hands;
    }

    private static void KeepHighest(List<PokerHandInfo> hands, Func<PokerHandInfo, List<CardInfo>> cards)
    {
        for (var i = 0; i < cards(hands[0]).Count && hands.Count > 1; i++)
        {
            var highest = hands.Max(hand => cards(hand)[i].Value);
            hands.RemoveAll(hand => cards(hand)[i].Value < highest);
        }
    }
}
