using System.Net;
using System.Text.Json.Nodes;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.Protocol.Http;
using Quillfern.Server;
using Quillfern.Server.Core;
using Quillfern.Server.Testing;
using Quillfern.Shared.Players;

namespace Quillfern.Shared;

/// <summary>The real server in this process, with an address and a folder of its own, and all its switches for tests.</summary>
public sealed class ServerInProcess : IDisposable
{
    private static readonly TimeSpan m_Longest = TimeSpan.FromMinutes(3);

    private readonly FileLog m_Log;
    private readonly ServerHost m_Host;

    public ServerInProcess(TimeProvider time)
    {
        m_Log = new FileLog(Path.Combine(Folder, "server.log"));
        var options = new ServerOptions(IPAddress.Parse(Address), Folder, IsWithGame: false, IsTest: true)
        {
            Time = time,
            // Simulated players send no pings.
            Patience = TimeSpan.FromMinutes(5),
        };
        m_Host = new ServerHost(options, m_Log);
        Switches = new Switches(m_Host, m_Host.Faults!);
        Start();
    }

    public string Address { get; } = OwnAddress.New();

    /// <summary>The folder with the server's database, log and certificate.</summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("quillfern-server-").FullName;

    /// <summary>The server's addresses, as the desktop program passes them to the game.</summary>
    public BaseConfig Config => new()
    {
        ApiUrl = $"https://{Address}:8443/api/",
        PingUrl = $"https://{Address}:8443/check.txt",
        ServerCertificate = Path.Combine(Folder, "server-cert.pem"),
    };

    public Faults Faults => m_Host.Faults!;

    public Switches Switches { get; }

    /// <inheritdoc cref="ServerHost.IsIdle"/>
    public bool IsIdle => m_Host.IsIdle;

    /// <summary>Uses one of the server's switches, written as for its test door.</summary>
    public void Switch(string order) => Finish(() => Switches.Turn(JsonText.Parse(order)));

    /// <summary>Returns everything that a player owns and has done.</summary>
    public JsonObject Ledger(long player)
    {
        JsonObject ledger = [];
        Finish(async () => ledger = await Switches.Turn(JsonText.Parse($$"""{"switch":"ledger","userId":{{player}}}""")));
        return ledger;
    }

    /// <summary>Stops the server at once. What isn't stored is lost.</summary>
    public void Stop() => Finish(async () => await m_Host.DisposeAsync());

    public void Start() => Finish(m_Host.Start);

    /// <summary>Restarts the server with other features than the usual ones.</summary>
    public void StartWith(IReadOnlyList<Func<Services, Server.Feature>> features)
    {
        Stop();
        m_Host.World.Features = features;
        Start();
    }

    /// <summary>The time that the server reports to players.</summary>
    public DateTimeOffset Now => m_Host.World.Clock.Now;

    /// <summary>Asks the server for something, on its own thread.</summary>
    public T Ask<T>(Func<GameServer, T> question)
    {
        var answer = Task.Run(() => m_Host.Server.Loop.Run(() => question(m_Host.Server)));
        Assert.True(answer.Wait(m_Longest), "The server takes too long.");
        return answer.Result;
    }

    public void Dispose()
    {
        Stop();
        m_Log.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    /// <summary>Runs work away from the game's thread, which can't continue it while the test waits.</summary>
    private static void Finish(Func<Task> work) => Assert.True(Task.Run(work).Wait(m_Longest), "The server takes too long.");
}
