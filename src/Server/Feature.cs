using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The services that every feature can use.</summary>
/// <param name="Sockets">The address and port at which clients reach the socket server.</param>
public sealed record Services(
    Database Database, AccountStore Accounts, Purse Purse, Floor Floor, ServerClock Clock, PlayerDays Days, Rations Rations, Schedule Schedule,
    IPEndPoint Sockets, ILogger Log, Admission Admission, RequestLog Requests)
{
    /// <summary>
    /// Returns another feature, null if it isn't available. A feature can use the features above it in <see cref="Features.All"/>, unless
    /// they have failed.
    /// </summary>
    public Func<Type, Feature?> Find { get; init; } = static _ => null;

    public ServerSettings Settings { get; init; } = new();

    public DailyOpening Openings { get; } = new(Rations, Days);

    /// <summary>The address at which the server answers commands and serves files, with a slash at its end.</summary>
    public string Url { get; init; } = "";

    /// <summary>Returns the address of the web pages, empty until the server listens.</summary>
    public Func<string> Pages { get; init; } = static () => "";

    public T? Get<T>() where T : Feature => (T?)Find(typeof(T));
}

/// <summary>
/// A feature of the server, which overrides only the members that it needs. If it fails to start, it's missing until the next start, and
/// everything else works.
/// </summary>
public abstract class Feature
{
    /// <summary>The name under which the feature's storage is known. It must never change.</summary>
    public abstract string Name { get; }

    /// <summary>
    /// The SQL statements that create and change the feature's tables. Statements that have been released stay as they are; new ones are
    /// added at the end.
    /// </summary>
    public virtual IReadOnlyList<string> Storage => [];

    /// <summary>Called once, when the feature's storage is ready.</summary>
    public virtual void Begin() { }

    public virtual void AddTo(Commands commands) { }

    /// <summary>
    /// Called when a command has changed what its player owns. Results that the player should get before the answer go to
    /// <see cref="CommandCall.First"/>.
    /// </summary>
    public virtual void AddChangedItems(CommandCall call) { }

    /// <summary>The zones that clients can enter over a socket, besides the one for poker tables.</summary>
    public virtual IEnumerable<IZone> Zones => [];

    /// <summary>The endpoints that answer requests over HTTPS, besides the commands.</summary>
    public virtual IEnumerable<IHttpEndpoint> HttpEndpoints => [];

    /// <summary>The feature's web pages.</summary>
    public virtual IEnumerable<IPage> Pages => [];

    /// <summary>Called on the game loop when the tables have been restored, before clients can connect.</summary>
    public virtual void Open() { }

    /// <summary>
    /// Called before a player's account is deleted. Rows that belong to the player are deleted without the feature's help.
    /// </summary>
    public virtual void DeletePlayer(int player) { }

    /// <summary>Adds settings that clients need before the log-in.</summary>
    public virtual void Configure(JsonObject dataPairs, JsonObject gameConfig) { }

    /// <summary>Called at each log-in. Adds what the client has to know before it sends any other request.</summary>
    public virtual void Admit(int player, LoggedIn loggedIn) { }

    /// <summary>Adds the feature's part to what a player gets after the log-in.</summary>
    public virtual void AddGameData(Account player, JsonObject gameData) { }

    /// <summary>
    /// Called when a client may have missed something. Adds the results that it got at the log-in, with their current values. This must not
    /// begin or count anything for the player, since they may not even be present.
    /// </summary>
    public virtual void CatchUp(CommandCall call) { }

    /// <summary>Adds the feature's part to what everybody may know of a player.</summary>
    public virtual void Describe(int player, JsonObject profile) { }

    /// <summary>Adds what the other players at a table see of a player. Also called for villagers.</summary>
    public virtual void Introduce(PokerPlayerData seated) { }

    /// <summary>
    /// Handles a command that a client has sent to a table, and that the game at the table doesn't know. If this throws, its changes are
    /// undone.
    /// </summary>
    /// <returns>False if the feature doesn't know the command.</returns>
    public virtual bool Handle(Table table, Seat seat, string command, SocketObject payload) => false;

    /// <summary>
    /// Counts a finished hand, in the transaction that stores it. Messages that the feature adds to the hand are sent afterwards.
    /// </summary>
    public virtual void Count(PlayedHand hand) { }

    /// <summary>
    /// Makes games load their player's state again, after a change that was reported neither by an answer nor by a table.
    /// </summary>
    public virtual void AskToReload(params IEnumerable<int> players) { }

    /// <summary>
    /// Returns the factor by which the feature raises league points at tables of this kind, and experience at cash tables. 1 if it doesn't.
    /// </summary>
    public virtual int FactorAt(TableKind kind) => 1;

    /// <summary>Adds what a player owns in this feature, for tests.</summary>
    public virtual void Audit(int player, JsonObject ledger) { }

    /// <summary>Carries out an order of a test and returns what the test wants to know. Null if the order isn't for this feature.</summary>
    public virtual JsonObject? Turn(string name, JsonElement order) => null;
}
