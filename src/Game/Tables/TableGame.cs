using Quillfern.Engine;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Game.Tables;

/// <summary>One of the games that are played at tables: how a table of it is asked for, opened and shown.</summary>
/// <param name="JoinPath">Of the call that asks for a seat.</param>
/// <param name="MostTables">The setting that tells how many of its tables may be open.</param>
/// <param name="Open">Makes the table at which the player has got a seat.</param>
public sealed record TableGame(string JoinPath, string MostTables, Func<Seating, BaseGame> Open)
{
    /// <summary>What a table looks like. Without it tables play unseen.</summary>
    public Func<BaseGame, Node>? Dress { get; init; }

    /// <summary>A table's small picture among the open ones.</summary>
    public required Func<BaseGame, MultiTableSelectable> Tile { get; init; }

    /// <summary>A way to a first table of this game, beside the open ones of others.</summary>
    public TableEntrance? Entrance { get; init; }

    /// <summary>What the menu shows at these tables in place of the ranking of poker hands.</summary>
    public HamburgerEntry? Rules { get; init; }

    /// <summary>Opens the popups that only tables of this game ask for.</summary>
    public Func<BaseGame, IPopupManager, Component>? Notices { get; init; }

    /// <summary>Whether the player wants his stack to be filled up from his purse.</summary>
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
