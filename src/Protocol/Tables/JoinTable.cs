using System.Text.Json;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Protocol.Tables;

/// <summary>Asks for a seat at any table of a location, or at a certain table. Each game has its own path for this request.</summary>
public sealed class JoinTable : HttpRecord
{
    public const string POKER = "poker/play-game", BLACKJACK = "blackjack/play-game-qf";

    /// <summary>The number of the table; empty for any table.</summary>
    public string GameId = "";
    public int LocationId;

    /// <summary>
    /// The chips that the player brings to the table. -1 if they only want to return to their seat, and don't want to buy in again if they have
    /// lost it.
    /// </summary>
    public long BuyIn;

    /// <summary>Whether a new table should be private, so that only players who know its number can find it.</summary>
    public bool IsPrivate;

    /// <summary>Whether the seat may be paid for only with a ticket, and never with chips.</summary>
    public bool WithTicket;

    protected override void Fields(JsonKeys keys)
    {
        GameId = keys.Text("id", GameId, unless: "");
        LocationId = keys.Int("locationId", LocationId, unless: 0);
        BuyIn = keys.Long("buyin", BuyIn);
        IsPrivate = keys.Int("privacyLevel", IsPrivate ? 1 : 0) != 0;
        WithTicket = keys.Bool("ticket", WithTicket, unless: false);
        // A table that the server shouldn't choose. The game never names one.
        if (GameId.Length == 0) keys.Text("ignoreGame", "");
    }
}

/// <summary>
/// The address of the table, or the information that its location is closed for maintenance. Each game has its own name for this result.
/// </summary>
public sealed class TableJoined : HttpRecord
{
    /// <summary>The name of the result if the location is closed for maintenance.</summary>
    public const string CLOSED = "OnSaloonMaintenance";

    /// <summary>The number of the table, from 1 on.</summary>
    public long GameId;

    /// <summary>Whether the table's number is sent as a text. This is so at blackjack.</summary>
    public bool IsIdText;

    /// <summary>The host of the table's connection, without a port.</summary>
    public string ServerIp = "";
    public int ServerPort = ServerPorts.TABLES;
    public IReadOnlyList<LocationState> States = [];

    private string m_Name = "";

    /// <summary>Whether the location is closed for maintenance, so that there is no table. Some servers don't send the states then.</summary>
    public bool IsClosed => m_Name == CLOSED || States.Count > 0;

    protected override void Fields(JsonKeys keys)
    {
        m_Name = keys.Text("cmd", m_Name, unless: "");
        var number = keys.Long("id", GameId, unless: 0);
        GameId = long.TryParse(keys.Text("id", $"{number}", unless: IsIdText ? null : $"{number}"), out var id) ? id : 0;
        ServerIp = keys.Text("serverIp", ServerIp, unless: "");
        ServerPort = keys.Int("serverPort", ServerPort, unless: ServerPorts.TABLES);
        States = keys.List("locationStates", States);
    }

    protected override void Check()
    {
        if (!IsClosed && (GameId <= 0 || ServerIp.Length == 0)) throw new JsonException("The answer to a join names no table.");
    }
}
