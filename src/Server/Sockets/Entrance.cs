using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Sockets;

/// <summary>A part of the server that clients ask for by name when they connect.</summary>
public interface IZone
{
    string Name { get; }

    /// <summary>Somebody has logged in.</summary>
    IZoneClient Enter(Line line);
}

/// <summary>What a zone does with one client that has logged in.</summary>
public interface IZoneClient
{
    /// <summary>A <see cref="Refusal"/> thrown here is told to the client.</summary>
    void Handle(string command, SocketObject payload);

    void Lost();
}

/// <summary>Leads clients to their zones, and knows everybody who is connected.</summary>
public sealed class Entrance
{
    private readonly Dictionary<string, IZone> m_Zones = [];
    private readonly List<Line> m_Lines = [];

    public IReadOnlyList<Line> Lines => m_Lines;

    public void Add(IZone zone) => m_Zones.Add(zone.Name, zone);

    public IZone? Find(string zone) => m_Zones.GetValueOrDefault(zone);

    public void Greet(Line line) => m_Lines.Add(line);

    public void Remove(Line line) => m_Lines.Remove(line);

    /// <summary>Ends all connections of a player, and tells him why.</summary>
    public void PushOut(int player, Refusal why)
    {
        foreach (var line in m_Lines.Where(line => line.PlayerId == player).ToArray())
        {
            line.Refuse(why);
            line.Close();
        }
    }
}
