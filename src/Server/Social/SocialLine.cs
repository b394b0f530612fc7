using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Social;

/// <summary>
/// The line that each player has wherever he is in the game. Features speak over it by commands of their own. Nothing that is told is
/// repeated: who comes back asks anew.
/// </summary>
public sealed class SocialLine(Services services) : IZone
{
    /// <summary>Clients come back after 7 seconds.</summary>
    private static readonly TimeSpan m_ShortAbsence = TimeSpan.FromSeconds(15);

    private readonly Dictionary<string, Action<int, SocketObject>> m_Commands = [];

    /// <summary>Who counts as online. Those who have just lost their line have none here.</summary>
    private readonly Dictionary<int, SocialClient?> m_Players = [];

    public string Name => SocialCommands.ZONE;

    /// <summary>Called for each new connection, also after a short absence.</summary>
    public event Action<int>? Joined;

    /// <summary>Called when a player is online no more.</summary>
    public event Action<int>? Left;

    public IReadOnlyCollection<int> Players => m_Players.Keys;

    public bool IsOnline(int player) => m_Players.ContainsKey(player);

    /// <summary>
    /// Takes a command of players, who are known by their log-in. It is carried out as a whole or not at all, and refused by the answer
    /// that it has of its own: nobody hears a <see cref="Refusal"/> here.
    /// </summary>
    public void On<T>(string command, Action<int, T> take) where T : SocketRecord, new() =>
        m_Commands.Add(command, (player, payload) => take(player, SocketRecord.Read<T>(payload)));

    /// <summary>Tells something once what runs now is stored. Whoever isn't connected misses it.</summary>
    public void Send(int player, string command, SocketRecord record) => Send([player], command, record);

    /// <inheritdoc cref="Send(int, string, SocketRecord)"/>
    public void Send(IEnumerable<int> players, string command, SocketRecord record)
    {
        SocialClient[] clients = [.. players.Select(player => m_Players.GetValueOrDefault(player)).OfType<SocialClient>()];
        if (clients.Length == 0) return;
        var message = new Outgoing(new ExtensionMessage(command, record.ToSocketObject()));
        var asker = Array.Find(clients, client => client.Line.PlayerId == services.Requests.Asker);
        var answer = asker is null ? message : services.Requests.Record(command, record);
        services.Database.Afterwards(() => Array.ForEach(clients, client => client.Line.Send(client == asker ? answer : message)));
    }

    IZoneClient IZone.Enter(Line line)
    {
        line.Send(SocialCommands.ON_ZONE_JOINED, new EmptyRecord());
        return new SocialClient(line, this);
    }

    internal void Join(SocialClient client)
    {
        var player = client.Line.PlayerId;
        // A player has one line. The old one may not have noticed yet that it is dead.
        var old = m_Players.GetValueOrDefault(player);
        m_Players[player] = client;
        old?.Line.Close();
        client.Line.Send(SocialCommands.ON_SERVER_JOINED, new EmptyRecord());
        Each(Joined, player);
    }

    internal void Handle(int player, string command, SocketObject payload)
    {
        if (m_Commands.TryGetValue(command, out var take)) Try(player, command, () => take(player, payload));
        else services.Log.LogInformation("Player {Player} sent the unknown command {Command}", player, command);
    }

    internal void Lose(SocialClient client)
    {
        var player = client.Line.PlayerId;
        if (m_Players.GetValueOrDefault(player) != client) return;
        m_Players[player] = null;
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(m_ShortAbsence);
            if (!m_Players.TryGetValue(player, out var back) || back is not null) return;
            m_Players.Remove(player);
            Each(Left, player);
        });
    }

    private void Each(Action<int>? listeners, int player)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Try(player, "presence", () => listener(player));
    }

    /// <summary>What one feature does wrong harms no other, and leaves nothing half done.</summary>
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
