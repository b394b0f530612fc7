using Quillfern.Cards;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>The record of a finished hand for features such as missions: who has played, and with what result.</summary>
/// <param name="Saloon">The type of the table: one of <see cref="Protocol.Lobby.SaloonTypes"/>.</param>
/// <param name="Template">The number of the table's template.</param>
/// <param name="Players">The people who have taken part, without villagers and without players who were away all the time.</param>
public sealed record PlayedHand(int Table, string Saloon, int Template, long BigBlind, int LeagueMultiplier, IReadOnlyList<PlayerHand> Players)
{
    /// <summary>
    /// Whether the chips are worth something outside the table. False in cups: features that count chips ignore their hands.
    /// </summary>
    public bool IsForMoney { get; init; } = true;

    /// <summary>
    /// Messages that are sent at the table once the hand is stored. Each is for one player, or for everybody at the table if the player is
    /// null.
    /// </summary>
    public List<(int? Player, string Command, SocketRecord Message)> Messages { get; } = [];

    public void Add(int player, string command, SocketRecord message) => Messages.Add((player, command, message));

    public void TellAll(string command, SocketRecord message) => Messages.Add((null, command, message));
}

/// <param name="IsConnected">Whether the player's client is connected.</param>
/// <param name="SawFlop">Whether the player was still in when the flop was dealt.</param>
/// <param name="PutIn">What the player has put into the pots, without what they got back.</param>
/// <param name="Won">What the player has won from all pots.</param>
/// <param name="Category">The player's poker hand. Null if their cards were not shown.</param>
public sealed record PlayerHand(int Player, int Seat, bool IsConnected, bool SawFlop, long PutIn, long Won, HandCategory? Category)
{
    public bool HasWon => Won > 0;

    /// <summary>
    /// The player's poker hand, even if it wasn't shown. Nobody but the player may learn it. Null for games other than poker.
    /// </summary>
    public HandCategory? HeldCategory { get; init; }

    /// <summary>Whether the player had put in all their chips, including any that came back uncalled.</summary>
    public bool IsAllIn { get; init; }

    /// <summary>Whether the player was dealt a blackjack. False for other games.</summary>
    public bool IsBlackjack { get; init; }
}
