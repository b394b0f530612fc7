using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Net.Socket;
using Quillfern.Game.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>What the parts of one poker table's logic share.</summary>
public sealed class PokerTable(string gameId, Tournament tournament, PokerClientServerServiceComponent server, TableQueue queue)
    : BaseTable(gameId, tournament, queue)
{
    public PokerClientServerServiceComponent Server { get; } = server;
    public override PokerEvents Events { get; } = new();

    /// <summary>The open cards of the running hand.</summary>
    public List<PokerCardData> TableCards { get; } = [];

    /// <summary>Those of them that the player has seen turned.</summary>
    public IReadOnlyList<PokerCardData> SeenCards { get; private set; } = [];

    /// <summary>The blinds as the table plays them.</summary>
    public long SmallBlind { get; internal set; } = tournament.SmallBlind;
    public long BigBlind { get; internal set; } = tournament.BigBlind;

    /// <summary>All chips put in during the running hand.</summary>
    public long Pot { get; internal set; }

    /// <summary>Whoever still has cards when the first ones lie open has paid to see them.</summary>
    public override bool HasUserBet => Pot > 0 && Seats.User is { HasCards: true } user && (user.CurrentBetAmount > 0 || TableCards.Count > 0);

    /// <summary>When the first hand will be dealt, by the game's own clock, while that is counted down.</summary>
    public double? BeginsAt { get; internal set; }

    /// <summary>What the player's place in a tournament has brought him in experience.</summary>
    public long PlacementExperience { get; internal set; }

    /// <summary>The division of the last hand, for those who want to look again.</summary>
    public Division? LastHand { get; internal set; }

    /// <summary>All cards that have come until now lie before the player's eyes.</summary>
    internal void ShowCards()
    {
        SeenCards = [.. TableCards];
        Events.CardsSeen();
    }
}
