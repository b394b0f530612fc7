using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Social;

/// <summary>
/// The connection that each player has wherever they are in the game. Features add their own commands to it. A message that a client has
/// missed isn't sent again, unless it answers a numbered request: a client that connects again asks for what it needs.
/// </summary>
public sealed class SocialLine(Services services) : IZone
{
    /// <summary>How long players count as online after losing their connection. Clients connect again after 7 seconds.</summary>
    private static readonly TimeSpan m_ShortAbsence = TimeSpan.FromSeconds(15);

    private readonly Dictionary<string, Action<int, SocketObject>> m_Commands = [], m_BuddyMessages = [];

    /// <summary>The players who are online, each with their latest connection, which may have been lost a moment ago.</summary>
    private readonly Dictionary<int, SocialClient> m_Players = [];

    public string Name => SocialCommands.ZONE;

    /// <summary>
    /// Raised for each new connection, even after a short interruption. What is sent now arrives before the client learns that it has joined.
    /// </summary>
    public event Action<int>? Joining;

    /// <summary>Raised for each new connection when its client knows that it has joined.</summary>
    public event Action<int>? Joined;

    /// <summary>Raised when a player isn't online any more.</summary>
    public event Action<int>? Left;

    /// <summary>The players who count as online, also during a short absence.</summary>
    public IReadOnlyCollection<int> Players => m_Players.Keys;

    /// <summary>The players whose connection is open right now.</summary>
    public IEnumerable<int> Connected => m_Players.Where(static player => !player.Value.IsLost).Select(static player => player.Key);

    public bool IsOnline(int player) => m_Players.ContainsKey(player);

    /// <summary>
    /// Adds a command that clients can send. The command is carried out completely or not at all. If it can refuse something, it needs an
    /// answer of its own for that, because a <see cref="Refusal"/> is only logged here.
    /// </summary>
    public void On<T>(string command, Action<int, T> take) where T : SocketRecord, new() =>
        m_Commands.Add(command, (player, payload) => take(player, SocketRecord.Read<T>(payload)));

    /// <summary>Adds a message that clients can send to a buddy. As with a command, nothing is sent on by itself.</summary>
    public void OnBuddyMessage<T>(string text, Action<int, T> take) where T : SocketRecord, new() =>
        m_BuddyMessages.Add(text, (player, data) => take(player, SocketRecord.Read<T>(data)));

    /// <summary>Sends a message once the current transaction is stored. Players who aren't connected miss it.</summary>
    public void Send(int player, string command, SocketRecord record) => Send([player], command, record);

    /// <inheritdoc cref="Send(int, string, SocketRecord)"/>
    public void Send(IEnumerable<int> players, string command, SocketRecord record)
    {
        var clients = ClientsOf(players);
        if (clients.Length == 0) return;
        var message = new Outgoing(new ExtensionMessage(command, record.ToSocketObject()));
        var asker = Array.Find(clients, client => client.Line.PlayerId == services.Requests.Asker);
        var answer = asker is null ? message : services.Requests.Record(command, record);
        services.Database.Afterwards(() => Array.ForEach(clients, client => client.Line.Send(client == asker ? answer : message)));
    }

    /// <summary>Sends messages about or from buddies once the current transaction is stored. Players who aren't connected miss them.</summary>
    public void Send(IEnumerable<int> players, params IEnumerable<Envelope> messages)
    {
        var clients = ClientsOf(players);
        Outgoing[] all = clients.Length == 0 ? [] : [.. messages.Select(static message => new Outgoing(message))];
        services.Database.Afterwards(() =>
        {
            foreach (var client in clients) Array.ForEach(all, client.Line.Send);
        });
    }

    /// <summary>Puts a player into the room with this number. Their client then sends the requests about it there.</summary>
    public void PutInto(int room, int player)
    {
        if (m_Players.GetValueOrDefault(player) is { IsLost: false } client)
            services.Database.Afterwards(() => client.Line.Send(new RoomEntry(room, $"{room}").ToJoined()));
    }

    IZoneClient IZone.Enter(Line line)
    {
        line.Send(SocialCommands.ON_ZONE_JOINED, new EmptyRecord());
        return new SocialClient(line, this);
    }

    internal void Join(SocialClient client)
    {
        var player = client.Line.PlayerId;
        // A player has only one connection. The old connection may be dead without the server having noticed it yet, so it is closed.
        var old = m_Players.GetValueOrDefault(player);
        m_Players[player] = client;
        old?.Line.Close();
        Each(Joining, player);
        // Games expect a list of users already here. The real one follows by itself.
        client.Line.Send(SocialCommands.ON_SERVER_JOINED, new PlayerStatusUpdate());
        Each(Joined, player);
    }

    internal void Handle(int player, string command, SocketObject payload) => Handle(m_Commands, player, command, payload);

    internal void Handle(int player, BuddyMessage message) => Handle(m_BuddyMessages, player, message.Text, message.Data);

    private void Handle(Dictionary<string, Action<int, SocketObject>> commands, int player, string command, SocketObject payload)
    {
        if (commands.TryGetValue(command, out var take)) Try(player, command, () => take(player, payload));
        else services.Log.LogInformation("Player {Player} sent the unknown command {Command}", player, command);
    }

    internal void Lose(SocialClient client)
    {
        var player = client.Line.PlayerId;
        if (m_Players.GetValueOrDefault(player) != client) return;
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(m_ShortAbsence);
            // If the player has come back since, only the loss of their new connection counts.
            if (m_Players.GetValueOrDefault(player) != client) return;
            m_Players.Remove(player);
            Each(Left, player);
        });
    }

    private SocialClient[] ClientsOf(IEnumerable<int> players) =>
        [.. players.Select(player => m_Players.GetValueOrDefault(player)).OfType<SocialClient>().Where(static client => !client.IsLost)];

    private void Each(Action<int>? listeners, int player)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Try(player, "presence", () => listener(player));
    }

    /// <summary>
    /// Runs the work of one feature in a transaction. If the work fails, its changes are undone, and the work of other features isn't
    /// affected.
    /// </summary>
    private void Try(int player, string what, Action work)
    {
        try
        {
            services.Database.Atomically(work);
        }
        catch (Exception fault) when (fault is not SocketDataException && !Database.IsBeyondRepair(fault))
        {
            services.Log.LogError(fault, "{What} of player {Player} failed", what, player);
        }
    }
}
