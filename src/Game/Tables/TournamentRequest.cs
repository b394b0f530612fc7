using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>The player's wish to sit down: at any table of a kind, or at the one that <paramref name="GameID"/> names.</summary>
/// <param name="Buyin">-1 where he still sits.</param>
public sealed record TournamentRequest(Tournament Tournament, long Buyin, string GameID = "")
{
    /// <summary>The player hasn't asked for it just now: it takes the screen from no table that he plays at.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>At a new table that only friends find.</summary>
    public bool IsPrivate { get; init; }

    /// <inheritdoc cref="JoinTable.WithTicket"/>
    public bool WithTicket { get; init; }
}
