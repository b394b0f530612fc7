using System.Text.Json;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Tables;

/// <summary>Asks for a seat at any table of a location, or at one given table. Each game has a path of its own for it.</summary>
public sealed class JoinTable : HttpRecord
{
    /// <summary>The given table's; empty for any.</summary>
    public string GameId = "";
    public int LocationId;

    /// <summary>-1 for who still sits there.</summary>
    public long BuyIn;

    /// <summary>A table that only those find who know its number.</summary>
    public bool IsPrivate;

    /// <summary>A ticket pays for it, and never chips.</summary>
    public bool WithTicket;

    protected override void Fields(JsonKeys keys)
    {
        GameId = keys.Text("id", GameId, unless: "");
        LocationId = keys.Int("locationId", LocationId, unless: 0);
        BuyIn = keys.Long("buyin", BuyIn);
        IsPrivate = keys.Int("privacyLevel", IsPrivate ? 1 : 0) != 0;
        WithTicket = keys.Bool("ticket", WithTicket, unless: false);
    }
}

/// <summary>Where the table stands, or the news that its location is in maintenance. Each game calls it by a name of its own.</summary>
public sealed class TableJoined : HttpRecord
{
    public int GameId;

    /// <summary>Blackjack tells the table's number as a text.</summary>
    public bool IsIdText;
    public string ServerIp = "";
    public int ServerPort = ServerPorts.TABLES;
    public IReadOnlyList<LocationState> States = [];

    protected override void Fields(JsonKeys keys)
    {
        var number = keys.Int("id", GameId, unless: 0);
        GameId = int.TryParse(keys.Text("id", $"{number}", unless: IsIdText ? null : $"{number}"), out var id) ? id : 0;
        ServerIp = keys.Text("serverIp", ServerIp, unless: "");
        ServerPort = keys.Int("serverPort", ServerPort, unless: ServerPorts.TABLES);
        States = keys.List("locationStates", States);
    }

    protected override void Check()
    {
        if (States.Count == 0 && (GameId <= 0 || ServerIp.Length == 0)) throw new JsonException("A join was answered without a table.");
    }
}
