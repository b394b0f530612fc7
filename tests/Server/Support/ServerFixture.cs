using System.Net;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tests.Support;

/// <summary>A real server on an address of its own, for all tests of a class.</summary>
public sealed class ServerFixture : IAsyncLifetime
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-server-").FullName;
    private FileLog? m_Log;
    private GameServer? m_Server;

    // Other test runs may be going on at the same time.
    public string Address { get; } = $"127.1.{Random.Shared.Next(1, 255)}.{Random.Shared.Next(1, 255)}";

    public async Task InitializeAsync()
    {
        m_Log = new(Path.Combine(m_Folder, "server.log"));
        m_Server = new(new(IPAddress.Parse(Address), m_Folder, false, false), new(), m_Log);
        await m_Server.Start();
    }

    public async Task DisposeAsync()
    {
        if (m_Server is not null) await m_Server.DisposeAsync();
        m_Log?.Dispose();
        Directory.Delete(m_Folder, true);
    }

    public HttpPlayer NewPlayer() => new(Address, Path.Combine(m_Folder, "server-cert.pem"));
}
