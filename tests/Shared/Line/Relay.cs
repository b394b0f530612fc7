using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.Server.Http;
using Quillfern.Shared.Players;

namespace Quillfern.Shared.Line;

/// <summary>Forwards all commands and socket messages between a game and its server, and disturbs the connection on purpose.</summary>
public sealed class Relay : IDisposable
{
    private const int COMMANDS = 8443;
    private const int TABLES = 9933;

    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-relay-").FullName;
    private readonly string m_Address = OwnAddress.New();
    private readonly ConcurrentBag<TcpClient> m_Guests = [];
    private readonly TcpListener[] m_Listeners;
    private readonly CommandLine m_Commands;

    /// <param name="server">The server's real addresses.</param>
    /// <param name="time">By which the relay delays messages.</param>
    public Relay(BaseConfig server, TimeProvider time)
    {
        var host = new Uri(server.ApiUrl).Host;
        m_Commands = new CommandLine(server, m_Address, Certificate.Load(m_Folder, IPAddress.Parse(m_Address)), Weather, time);
        var tables = new TableLine(host, TABLES, Weather, time);
        m_Listeners = [Listen(COMMANDS, m_Commands.Serve), Listen(TABLES, tables.Serve)];
        Requests = tables.Requests;
    }

    public Weather Weather { get; } = new();

    /// <summary>The addresses by which a game reaches the server through the relay.</summary>
    public BaseConfig Config => new()
    {
        ApiUrl = $"https://{m_Address}:{COMMANDS}/api/",
        PingUrl = $"https://{m_Address}:{COMMANDS}/check.txt",
        ServerCertificate = Path.Combine(m_Folder, "server-cert.pem"),
    };

    /// <summary>All commands that the game has posted, repeats included.</summary>
    public ConcurrentQueue<Posted> Posts => m_Commands.Posts;

    /// <summary>The names of all requests that the game has sent to tables or over the social connection.</summary>
    public ConcurrentQueue<string> Requests { get; }

    public void Dispose()
    {
        foreach (var listener in m_Listeners) listener.Stop();
        foreach (var guest in m_Guests) guest.Dispose();
        Weather.Turn(Fault.None);
        m_Commands.Dispose();
        Directory.Delete(m_Folder, recursive: true);
    }

    private TcpListener Listen(int port, Func<TcpClient, Task> serve)
    {
        var listener = new TcpListener(IPAddress.Parse(m_Address), port);
        listener.Start();
        _ = Task.Run(() => Accept(listener, serve));
        return listener;
    }

    private async Task Accept(TcpListener listener, Func<TcpClient, Task> serve)
    {
        try
        {
            while (true)
            {
                var guest = await listener.AcceptTcpClientAsync();
                guest.NoDelay = true;
                m_Guests.Add(guest);
                _ = Task.Run(() => Serve(guest, serve));
            }
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // The relay has been closed.
        }
    }

    private static async Task Serve(TcpClient guest, Func<TcpClient, Task> serve)
    {
        try
        {
            await serve(guest);
        }
        catch (Exception fault) when (fault is IOException or SocketException or ObjectDisposedException or HttpRequestException or OperationCanceledException)
        {
            // One side has closed its connection, so the other one is closed, too.
        }
        finally
        {
            guest.Dispose();
        }
    }
}
