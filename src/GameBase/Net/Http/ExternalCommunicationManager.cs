using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http.Cache;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>
/// Sends all HTTP commands to the game server. Services use <see cref="Ask{T}"/> or <see cref="Call{T}"/>. The reply is a typed record, a
/// refusal or empty, or it says that the command was given up.
/// </summary>
public sealed class ExternalCommunicationManager : Singleton<ExternalCommunicationManager>, IAccess
{
    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(20);
    private static readonly Delivery m_Heartbeat = new() { Overtakes = true, RetriesAfterTimeOut = 4 };

    private readonly JsonObject m_MasterVariables = [];
    private readonly ResultListeners m_Listeners = new();
    private int m_CmdID;
    private Line? m_Line;
    private bool m_WasDown;

    private sealed record Line(ApiClient Client, Reachability Reachability, CommandQueue Queue, TokenWatch Token, FileFetcher Files);

    public IReachability Reachability => Open.Reachability;

    /// <summary>Whether a command has been sent and not been answered yet.</summary>
    public bool IsBusy => m_Line?.Queue.IsBusy == true;

    /// <summary>Whether the server's address is known.</summary>
    public bool IsOpen => m_Line is not null;

    /// <summary>Whether a player has logged in since the game last started or restarted.</summary>
    public bool TokenIsSet => m_Line?.Token.TokenIsSet == true;
    public bool IsTokenExpired => Open.Token.State != TokenState.Active;

    /// <summary>Raised when only a restart of the game can restore the connection.</summary>
    public readonly Event Lost = new();

    private Line Open => m_Line ?? throw new InvalidOperationException("The connection to the server has not been opened yet.");

    public void Init(BaseConfig config, IConnectionBoxes boxes)
    {
        var client = new ApiClient(config, Stage.Current.Host.Time);
        var reachability = Node.AddComponent(new Reachability(client, config.PingUrl));
        var queue = Node.AddComponent(new CommandQueue(config, client, reachability, boxes, m_Listeners));
        var token = Node.AddComponent(new TokenWatch(reachability, boxes, SendHeartbeat, () => queue.IsBusy));
        token.Lost += () =>
        {
            Log.Warning($"The log-in can't be confirmed. The network's status is {reachability.Status}.");
            Lost.Raise();
        };
        m_Line = new Line(client, reachability, queue, token, new FileFetcher(config, client, CacheManager.Instance.Cache, Stage.Current.Host.Time));
        Hear(reachability.StatusChanged, status =>
        {
            if (m_WasDown && status == NetStatus.NetVerified) boxes.ShowReconnected();
            m_WasDown = status != NetStatus.NetVerified;
        });
    }

    /// <summary>Sets a value that every later request contains.</summary>
    public void SetMasterVariable(string key, JsonNode value) => m_MasterVariables[key] = value;

    /// <summary>Subscribes to all results of this type that no command has asked for, until the game restarts.</summary>
    public void Listen<T>(Action<T> take) where T : HttpResult, new() => m_Listeners.Add(take);

    /// <summary>Queues a command whose request and result are records shared with the server.</summary>
    /// <param name="delivery">
    /// How the command is sent, if not as usual. <see cref="Delivery.Renewal"/> is for data that the game fetches again by itself.
    /// </param>
    public Task<Reply<T>> Ask<T>(HttpRequest<T> request, TimeSpan? limit = null, Delivery? delivery = null) where T : HttpResult, new() =>
        Wallet.Instance.Await(Call(request.Path, request.ToJson(), HttpRecord.Read<T>, limit, new T().Name, delivery ?? request.Delivery));

    /// <summary>Queues a command. <paramref name="read"/> turns its result into a record, outside the game thread.</summary>
    /// <param name="answer">Name of the result that answers this command. Null if results with different names may answer it.</param>
    public Task<Reply<T>> Call<T>(
        string path, JsonObject body, Func<JsonElement, T> read, TimeSpan? limit = null, string? answer = null, Delivery? delivery = null) where T : class
    {
        var command = new Command<T>(path, Write, limit ?? m_Limit, read, answer, delivery ?? Delivery.Awaited);
        Open.Queue.Add(command);
        if (command.Delivery.IsAwaited) ExternalCommunicationEvents.OnAsked.Raise(command.Reply);
        return command.Reply;

        (int, string) Write()
        {
            var id = ++m_CmdID;
            body["cmdId"] = id;
            body["addToQueueTime"] = TimeManager.Instance.ServerTime.ToString("0.####", CultureInfo.InvariantCulture);
            foreach (var (key, value) in m_MasterVariables) body[key] = value?.DeepClone();
            var user = UserManager.Instance.Information;
            body["clientStats"] = new JsonObject { ["gold"] = user.HalvestraMoney, ["chips"] = user.Chips };
            Log.Info($"The server is asked: {id} {path}");
            return (id, Checksum.Seal(JsonText.Print(body)));
        }
    }

    /// <summary>Queues a command whose caller only needs to know that it has been answered.</summary>
    public Task<Reply<string>> Call(string path, JsonObject? body = null, Delivery? delivery = null) =>
        Call(path, body ?? [], static result => result.Text("cmd"), delivery: delivery);

    /// <inheritdoc cref="FileFetcher.Fetch"/>
    public Task<T?> Fetch<T>(
        string address, int mostBytes, TimeSpan limit, Func<byte[], T> read, CancellationToken cancelled, bool mayChange = false)
        where T : class
    {
        var files = Open.Files;
        return Task.Run(() => files.Fetch(address, mostBytes, limit, read, cancelled, mayChange), CancellationToken.None);
    }

    /// <summary>Sets the log-in token that all later requests contain, and starts to check that the server still accepts it.</summary>
    public void SetToken(long userId, string token)
    {
        Log.KeepSecret(token);
        SetMasterVariable("userId", userId);
        SetMasterVariable("token", token);
        Open.Token.TokenIsSet = true;
        Open.Token.Reset();
    }

    /// <summary>Records that a table's server has just accepted the token.</summary>
    public void ResetTokenExpiringTime() => Open.Token.Confirm();

    public void CheckTokenExpired() => Open.Token.Check();

    /// <summary>Stops checking the token, so that the game sends no heartbeats while the server is in maintenance.</summary>
    public void StopTokenWatch() => Open.Token.IsPaused = true;

    public void ResetValuesDuringRestartGame()
    {
        Open.Queue.Reset();
        m_Listeners.Clear();
        // There is no token to check until a player logs in.
        Open.Token.TokenIsSet = false;
        Open.Token.Reset();
    }

    protected override void OnDestroy()
    {
        m_Line?.Client.Dispose();
        m_Line?.Files.Dispose();
    }

    private async void SendHeartbeat()
    {
        if (Open.Queue.Has(Heartbeat.PATH)) return;
        var reply = await Call(Heartbeat.PATH, new JsonObject { ["checkForOffer"] = false }, m_Heartbeat);
        if (reply.Kind == ReplyKind.Result && !IsDestroyed) Open.Token.Confirm();
    }
}
