using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>What every feature may use.</summary>
/// <param name="Sockets">Where clients reach the socket server.</param>
public sealed record Services(
    Database Database, AccountStore Accounts, Purse Purse, Floor Floor, ServerClock Clock, PlayerDays Days, Rations Rations, Schedule Schedule,
    IPEndPoint Sockets, ILogger Log, Admission Admission, RequestLog Requests)
{
    /// <summary>Another feature, where one builds on it. Those that stand before it in the list are there, unless they have failed.</summary>
    public Func<Type, Feature?> Find { get; init; } = static _ => null;

    public ServerSettings Settings { get; init; } = new();

    /// <summary>Where browsers find the pages, once the server listens.</summary>
    public Func<string> Pages { get; init; } = static () => "";

    public T? Get<T>() where T : Feature => (T?)Find(typeof(T));
}

/// <summary>
/// One feature of the server, with all that it brings; it leaves out what it doesn't have. One that fails is away until the next start, and
/// everything else goes on.
/// </summary>
public abstract class Feature
{
    /// <summary>By which the feature's storage is known; never changed.</summary>
    public abstract string Name { get; }

    /// <summary>The feature's storage, statement by statement. What has been released stays as it is; changes follow it.</summary>
    public virtual IReadOnlyList<string> Storage => [];

    /// <summary>Called once, when the feature's storage is ready.</summary>
    public virtual void Begin() { }

    public virtual void AddTo(Commands commands) { }

    /// <summary>A command has changed what its player owns. What he should know before he gets the answer is put first.</summary>
    public virtual void TellOwned(CommandCall call) { }

    /// <summary>What clients can reach over a socket beside the tables.</summary>
    public virtual IEnumerable<IZone> Zones => [];

    /// <summary>Who answers over HTTPS beside the commands.</summary>
    public virtual IEnumerable<IHttpEndpoint> HttpEndpoints => [];

    /// <summary>What the feature shows to browsers.</summary>
    public virtual IEnumerable<IPage> Pages => [];

    /// <summary>The server has begun to work. Called on the game loop.</summary>
    public virtual void Open() { }

    /// <summary>The account of this player is about to be deleted. The rows that name him go by themselves.</summary>
    public virtual void DeletePlayer(int player) { }

    /// <summary>Adds settings that clients need before the log-in.</summary>
    public virtual void Configure(JsonObject dataPairs, JsonObject gameConfig) { }

    /// <summary>Called with each log-in. Adds what the client has to know at once, before it asks for anything.</summary>
    public virtual void Admit(int player, JsonObject loggedIn) { }

    /// <summary>Adds the feature's part to what a player gets after the log-in.</summary>
    public virtual void AddGameData(Account player, JsonObject gameData) { }

    /// <summary>
    /// A client asks how its player stands, as it may have missed something. Adds the results that it has read at the log-in, each as things are
    /// now: nothing changes by it, and the player may not even be there.
    /// </summary>
    public virtual void CatchUp(CommandCall call) { }

    /// <summary>Adds the feature's part to what everybody may know of a player.</summary>
    public virtual void Describe(int player, JsonObject profile) { }

    /// <summary>Adds what the others at a table see of a player. Villagers are introduced as well.</summary>
    public virtual void Introduce(PokerPlayerData seated) { }

    /// <summary>Takes what a player's client says at a table and the game there doesn't know. Undone when it fails.</summary>
    /// <returns>False for a command of somebody else.</returns>
    public virtual bool Handle(Table table, Seat seat, string command, SocketObject payload) => false;

    /// <summary>Called in the transaction that stores the hand. What it adds to the hand's messages is told afterwards.</summary>
    public virtual void Count(PlayedHand hand) { }

    /// <summary>Adds what a player owns of its things, for tests.</summary>
    public virtual void Audit(int player, JsonObject ledger) { }

    /// <summary>Carries out an order of a test and tells what that brings. Null when the order isn't for this feature.</summary>
    public virtual JsonObject? Turn(string name, JsonElement order) => null;
}
