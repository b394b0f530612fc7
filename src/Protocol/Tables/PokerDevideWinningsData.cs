using System.Collections.Immutable;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tables;

/// <summary>
/// The end of a hand: how much each player has won, and which hand they had. Players get chips from a pot only by this message.
/// </summary>
public sealed class PokerDevideWinningsData : SocketRecord
{
    public int numWinners = -1;
    public string name = "";
    public int timeToShowWin = -1;
    public bool premature;
    public int lastBettingPlayerIndex = -1;
    /// <summary>The part of the largest bet that no other player has matched, and that is returned; 0 for none.</summary>
    public long maxBettingPlayerGetsBack = -1;
    /// <summary>The seat of the player who gets it back; -1 for none.</summary>
    public int maxBettingPlayerGetsBackAtIndex = -1;
    /// <summary>The winners, each with their share of every pot.</summary>
    public List<WinningPlayerData> players = [];
    /// <summary>The results of all players who got cards.</summary>
    public List<WinningPlayerData> lastHandResult = [];
    public List<PokerCardData> TableCards = [];

    /// <summary>Returns the rank of a hand by its name, from 0 for a high card; -1 for any other text.</summary>
    public static int getHandRank(string name) => WinningPlayerData.HAND_NAMES.IndexOf(name);

    protected override void Fields(SocketKeys keys)
    {
        numWinners = keys.Int("num_winners", numWinners, unless: -1);
        name = keys.Text("name", name, unless: "");
        timeToShowWin = keys.Int("timeToShowWin", timeToShowWin, unless: -1);
        premature = keys.Bool("premature", premature, unless: false);
        lastBettingPlayerIndex = keys.Int("lastBettingPlayerIndex", lastBettingPlayerIndex, unless: -1);
        maxBettingPlayerGetsBack = keys.Long("MaxBettingPlayerGetsBack", maxBettingPlayerGetsBack);
        maxBettingPlayerGetsBackAtIndex = keys.Int("MaxBettingPlayerGetsBackAtIndex", maxBettingPlayerGetsBackAtIndex);
        players = keys.List("players", players);
        lastHandResult = keys.List("handResult", lastHandResult);
        TableCards = keys.Cards("tableCards", TableCards);
    }
}

/// <summary>A player's share of a pot. Pot 0 is the main pot.</summary>
public readonly record struct WinData(long winAmount, int potIndex);

/// <summary>
/// The cards, bets and wins of a player in a hand. If the cards weren't shown, the cards and the name of the hand are missing.
/// </summary>
public sealed class WinningPlayerData : SocketRecord
{
    /// <summary>The names of hands, from the lowest to the highest.</summary>
    public static readonly ImmutableArray<string> HAND_NAMES =
        ["highcard", "pair", "twopairs", "trips", "straight", "flush", "fullhouse", "quads", "straightflush", "royalflush"];

    /// <summary>One of <see cref="HAND_NAMES"/>; empty if the cards weren't shown.</summary>
    public string handType = "";
    /// <summary>The winner's place among the winners, from 0 on.</summary>
    public int winnerOrder;
    public int handTypeInt;
    public int handHi;
    public int index = -1;
    public int userId = -1;
    public string name = "UNKNOWN";
    public string facebookId = "";
    public int hatId = -1;
    public int avatarId = -1;
    /// <summary>The chips that the player has put into the pots, without any that were returned.</summary>
    public long betted;
    public string handCards = "UNKNOWN";
    public string avatarUrl = "";
    /// <summary>The player's own two cards.</summary>
    public List<PokerCardData> pocketCards = [];
    /// <summary>The player's share of each pot; empty if they have won nothing.</summary>
    public List<WinData> win = [];
    /// <summary>The player's best five cards.</summary>
    public List<PokerCardData> cards = [];

    public int handRank => handType.Length == 0 ? 0 : PokerDevideWinningsData.getHandRank(handType);
    public long totalWon => win.Sum(share => share.winAmount);

    protected override void Fields(SocketKeys keys)
    {
        handType = keys.Text("hand_type", handType);
        winnerOrder = keys.Int("winnerOrder", winnerOrder);
        handTypeInt = keys.Int("hand_type_int", handTypeInt, unless: 0);
        handHi = keys.Int("hand_hi", handHi, unless: 0);
        index = keys.Int("index", index);
        userId = keys.Int("userId", userId);
        name = keys.Name("name", name);
        facebookId = keys.Text("facebookId", facebookId, unless: "");
        hatId = keys.Int("hatId", hatId, unless: -1);
        avatarId = keys.Int("avatarId", avatarId);
        betted = keys.Long("betted", betted);
        handCards = keys.Text("hand_cards", handCards, unless: "UNKNOWN");
        avatarUrl = Portraits.AddressOf(keys.Text("avatarUrl", avatarUrl), avatarId);
        pocketCards = keys.Cards("pocketcards", pocketCards);
        win = keys.List("win", win, ReadShare, share => new SocketObject
        {
            ["win_amount"] = share.winAmount,
            ["pot_index"] = share.potIndex,
        });
        cards = keys.Cards("cards", cards);
    }

    private static WinData ReadShare(SocketValue element)
    {
        var share = element.Get<SocketObject>();
        return new(share.Long("win_amount"), share.Int("pot_index"));
    }
}
