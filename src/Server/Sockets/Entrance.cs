using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Sockets;

/// <summary>A part of the server that clients ask for by name when they connect.</summary>
public interface IZone
{
    string Name { get; }

    /// <summary>Called when a client has logged in. Returns the object that handles the client's commands from now on.</summary>
    IZoneClient Enter(Line line);
}

/// <summary>Handles one client that has logged in to a zone.</summary>
public interface IZoneClient
{
    /// <summary>Handles a command of the client. If this throws a <see cref="Refusal"/>, the refusal is sent to the client.</summary>
    void Handle(string command, SocketObject payload);

    /// <summary>Handles a message from the player to one of their buddies. Tables have none.</summary>
    void Handle(BuddyMessage message) { }

    void Lost();
}

/// <summary>All zones, and the connections of all clients that have logged in.</summary>
public sealed class Entrance
{
    private readonly Dictionary<string, IZone> m_Zones = [];
    private readonly List<Line> m_Lines = [];

    public IReadOnlyList<Line> Lines => m_Lines;

    public void Add(IZone zone) => m_Zones.Add(zone.Name, zone);

    public IZone? Find(string zone) => m_Zones.GetValueOrDefault(zone);

    public void Greet(Line line) => m_Lines.Add(line);

    public void Remove(Line line) => m_Lines.Remove(line);

    /// <summary>Closes all connections of a player, and tells them why.</summary>
    public void PushOut(int player, Refusal why)
    {
        foreach (var line in m_Lines.Where(line => line.PlayerId == player).ToArray())
        {
            line.Refuse(why);
            line.Close();
        }
    }
}
