using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>A request for a seat, either at any table of a kind or at the one that <paramref name="GameID"/> names.</summary>
/// <param name="Buyin">The chips to bring. -1 if the player only wants to return to their seat.</param>
public sealed record TournamentRequest(Tournament Tournament, long Buyin, string GameID = "")
{
    /// <summary>
    /// Whether the game joins the table without being asked by the player, for example after a lost connection. If another table is on the
    /// screen, it usually stays there.
    /// </summary>
    public bool ComesByItself { get; init; }

    /// <summary>The open table whose lost connection is to be replaced. Null if a table is to be opened.</summary>
    public BaseGame? Renewed { get; init; }

    /// <summary>Whether to open a new table that only invited players can find.</summary>
    public bool IsPrivate { get; init; }

    /// <inheritdoc cref="JoinTable.WithTicket"/>
    public bool WithTicket { get; init; }
}
