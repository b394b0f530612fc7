using System.Net;
using Quillfern.Game.Core.Configuration;
using Quillfern.Server;
using Quillfern.Server.Core;

namespace Quillfern.Game.Tests.Support;

/// <summary>The real server, in this process, on an address and in a folder of its own. It can be stopped and started again.</summary>
public sealed class ServerInProcess : IDisposable
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-server-").FullName;
    private readonly FileLog m_Log;
    private GameServer? m_Server;

    public ServerInProcess()
    {
        m_Log = new FileLog(Path.Combine(m_Folder, "server.log"));
        Start();
    }

    // Other test runs may be going on at the same time.
    public string Address { get; } = $"127.2.{Random.Shared.Next(1, 255)}.{Random.Shared.Next(1, 255)}";

    /// <summary>What the desktop program tells a game of its server.</summary>
    public BaseConfig Config => new()
    {
        ApiUrl = $"https://{Address}:8443/api/",
        PingUrl = $"https://{Address}:8443/check.txt",
        ServerCertificate = Path.Combine(m_Folder, "server-cert.pem"),
    };

    public void Start()
    {
        m_Server = new GameServer(new ServerOptions(IPAddress.Parse(Address), m_Folder, false, true), new ServerWorld(), m_Log);
        Task.Run(m_Server.Start).Wait(TimeSpan.FromSeconds(20));
    }

    public void Stop()
    {
        var server = m_Server;
        m_Server = null;
        if (server is not null) Task.Run(async () => await server.DisposeAsync()).Wait(TimeSpan.FromSeconds(20));
    }

    public void Dispose()
    {
        Stop();
        m_Log.Dispose();
        Directory.Delete(m_Folder, recursive: true);
    }
}
