using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>A winner of a hand, with the cards that made it.</summary>
/// <param name="Player">The winner. Null if they have already left the table.</param>
/// <param name="Place">The winner's place on the screen.</param>
/// <param name="Amount">The chips that the player wins, over all pots.</param>
/// <param name="HandType">The kind of hand, such as "flush". Empty if the cards weren't shown.</param>
/// <param name="Best">The best five cards. Those that make the hand come first. Empty if the cards weren't shown.</param>
/// <param name="OwnCards">The indexes of the player's own cards that belong to the winning hand.</param>
/// <param name="TableCards">The indexes of the table cards that belong to the winning hand.</param>
public sealed record WinningPlayer(
    PokerPlayerData? Player, int Place, long Amount, string HandType, IReadOnlyList<PokerCardData> Best, IReadOnlyList<int> OwnCards,
    IReadOnlyList<int> TableCards)
{
    /// <summary>The rank of the hand, from 0 for a high card to 9 for a royal flush.</summary>
    public int Ranking => Math.Max(0, PokerDevideWinningsData.getHandRank(HandType));

    /// <summary>
    /// Whether the hand has beaten others. False if all others had folded, even if the winner showed their cards, and for players who only
    /// get back what they have bet.
    /// </summary>
    public bool HasWinningCards => OwnCards.Count + TableCards.Count > 0;
}

/// <summary>How the pots of a hand are divided among its winners.</summary>
/// <param name="Data">The server's message.</param>
/// <param name="Winners">The winners, the strongest hand first.</param>
/// <param name="TableCards">The indexes of the table cards that belong to a winning hand.</param>
/// <param name="UserCards">The local player's two cards, even if nobody else has seen them.</param>
public sealed record Division(
    PokerDevideWinningsData Data, IReadOnlyList<WinningPlayer> Winners, IReadOnlyList<int> TableCards, IReadOnlyList<PokerCardData> UserCards)
{
    /// <summary>The number of the hand at its table.</summary>
    public int HandNumber { get; init; }

    /// <summary>Whether nobody has shown their cards, since all others have folded.</summary>
    public bool IsUnseen => Winners.All(static winner => winner.HandType.Length == 0);

    /// <summary>
    /// Divides the pots: gives each winner their chips, returns chips that nobody has called, and finds the cards that won.
    /// </summary>
    internal static Division Make(PokerDevideWinningsData data, TableSeats seats, IReadOnlyList<PokerCardData> tableCards)
    {
        var winners = data.players.Select(entry => Pay(entry, seats, tableCards, seats.IsContested)).ToArray();
        if (data.maxBettingPlayerGetsBack > 0 && seats.At(data.maxBettingPlayerGetsBackAtIndex) is { } bettor)
            bettor.UserChips += data.maxBettingPlayerGetsBack;
        foreach (var player in seats.Players) (player.CurrentBetAmount, player.IncreasedBetAmount) = (0, 0);
        return new Division(
            data,
            [.. winners.OrderByDescending(winner => winner.Ranking)],
            [.. winners.SelectMany(static winner => winner.TableCards).Distinct().Order()],
            [.. seats.User?.UserCards ?? []]);
    }

    private static WinningPlayer Pay(
        WinningPlayerData entry, TableSeats seats, IReadOnlyList<PokerCardData> tableCards, bool isShowdown)
    {
        var player = seats.At(entry.index);
        if (player is not null) player.UserChips += entry.totalWon;
        List<int> own = [], onTable = [];
        if (isShowdown && entry.betted < entry.totalWon)
        {
            foreach (var card in entry.cards)
            {
                if (IndexOf(tableCards, card) is >= 0 and var open) onTable.Add(open);
                else if (player is not null && IndexOf(player.UserCards, card) is >= 0 and var inHand) own.Add(inHand);
            }
        }
        return new WinningPlayer(player, seats.PlaceOf(entry.index), entry.totalWon, entry.handType, entry.cards, own, onTable);
    }

    private static int IndexOf(IReadOnlyList<PokerCardData> cards, PokerCardData card)
    {
        for (var i = 0; i < cards.Count; i++)
            if (cards[i] == card) return i;
        return -1;
    }
}
