using Quillfern.Engine;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Hosting;

namespace Quillfern.GameBase.Tables;

/// <summary>A game that is played at tables, with how its tables are joined, opened and shown.</summary>
/// <param name="JoinPath">The path of the request for a seat.</param>
/// <param name="MostTables">The name of the setting that limits how many tables of this game the player may have open.</param>
/// <param name="Open">Makes the table at which the player has got a seat.</param>
public sealed record TableGame(string JoinPath, string MostTables, Func<Seating, BaseGame> Open)
{
    /// <summary>Makes the view of a table. Null if the tables are only played, and not shown.</summary>
    public Func<BaseGame, TableView>? Dress { get; init; }

    /// <summary>Makes a table's tile in the list of open tables.</summary>
    public required Func<BaseGame, MultiTableSelectable> Tile { get; init; }

    /// <summary>
    /// The button that leads to a first table of this game while the player sits at tables of another game. Null if there is no such
    /// button.
    /// </summary>
    public TableEntrance? Entrance { get; init; }

    /// <summary>The menu entry that replaces the ranking of poker hands at these tables. Null to keep the ranking.</summary>
    public HamburgerEntry? Rules { get; init; }

    /// <summary>Makes the component that opens the popups of this game's tables. Null if they need none.</summary>
    public Func<BaseGame, Component>? Notices { get; init; }

    /// <summary>Whether the player wants their stack to be filled up from their purse.</summary>
    public Func<bool> TopsOff { get; init; } = static () => false;
}

/// <param name="Icon">The name of a picture.</param>
/// <param name="Open">Lets the player choose a table.</param>
public sealed record TableEntrance(string Icon, Action Open);

/// <summary>The seat that the server keeps for the player.</summary>
public sealed record Seating(string GameId, Tournament Tournament, string ServerIp, long BuyIn, bool AutoTopOff)
{
    public int ServerPort { get; init; } = ServerPorts.TABLES;
}
