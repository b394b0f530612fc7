using Quillfern.Cards;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Tables;

/// <summary>A hand that is over, as features count it: who was there and how he fared.</summary>
/// <param name="Saloon">The type of the table: one of <see cref="Protocol.Catalogue.SaloonTypes"/>.</param>
/// <param name="Template">The number of the table's template.</param>
/// <param name="Players">The persons who have taken part, without the villagers and without who was away all the time.</param>
public sealed record PlayedHand(int Table, string Saloon, int Template, long BigBlind, int LeagueMultiplier, IReadOnlyList<PlayerHand> Players)
{
    /// <summary>False in tournaments, whose chips are worth nothing outside: whatever counts chips leaves such a hand out.</summary>
    public bool IsForMoney { get; init; } = true;

    /// <summary>Told at the table when the hand is stored, each to one player only, or to all who sit there.</summary>
    public List<(int? Player, string Command, SocketRecord Message)> Messages { get; } = [];

    public void Add(int player, string command, SocketRecord message) => Messages.Add((player, command, message));

    public void TellAll(string command, SocketRecord message) => Messages.Add((null, command, message));
}

/// <param name="IsConnected">His client is there and hears what is told.</param>
/// <param name="SawFlop">He was still in when the table cards came.</param>
/// <param name="PutIn">What went from him into the pots, without what was given back.</param>
/// <param name="Won">From all pots.</param>
/// <param name="Category">Null when his cards were not shown.</param>
public sealed record PlayerHand(int Player, int Seat, bool IsConnected, bool SawFlop, long PutIn, long Won, HandCategory? Category)
{
    public bool HasWon => Won > 0;

    /// <summary>The player's poker hand, shown or not. Only the player may learn of it. Null at other games.</summary>
    public HandCategory? HeldCategory { get; init; }

    /// <summary>Whether the player had put in all their chips, including any that came back uncalled.</summary>
    public bool IsAllIn { get; init; }

    /// <summary>An ace and a ten, as dealt. Only at that game.</summary>
    public bool IsBlackjack { get; init; }
}
