using System.Net;
using System.Net.Sockets;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>The address and the ports of the game's own server.</summary>
internal sealed record ServerPlace(string Address, int WebPort = ServerPorts.WEB, int TablePort = ServerPorts.TABLES)
{
    private const int ADDRESSES = 9;

    /// <summary>
    /// Returns the first of nine loopback addresses at which no other program uses the usual ports. If there is none, returns 127.0.0.1
    /// with two free ports.
    /// </summary>
    public static ServerPlace FindFree()
    {
        var usual = Enumerable.Range(1, ADDRESSES).Select(static number => new ServerPlace($"127.0.0.{number}"));
        return usual.FirstOrDefault(static place => place.IsFree()) ?? WithOtherPorts();
    }

    private static ServerPlace WithOtherPorts()
    {
        using TcpListener web = new(IPAddress.Loopback, 0), tables = new(IPAddress.Loopback, 0);
        web.Start();
        tables.Start();
        return new($"{IPAddress.Loopback}", PortOf(web), PortOf(tables));
    }

    private static int PortOf(TcpListener listener) => ((IPEndPoint)listener.LocalEndpoint).Port;

    private bool IsFree()
    {
        var address = IPAddress.Parse(Address);
        using TcpListener web = new(address, WebPort), tables = new(address, TablePort);
        try
        {
            web.Start();
            tables.Start();
            return true;
        }
        catch (SocketException)
        {
            // The ports are taken or forbidden, or the address isn't one of this machine. In any case, the server can't use them.
            return false;
        }
    }
}
