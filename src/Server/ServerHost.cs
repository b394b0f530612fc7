using Quillfern.Server.Testing;

namespace Quillfern.Server;

/// <summary>Runs the server. A test can stop the server as in a crash, and let it start again later.</summary>
public sealed class ServerHost : IAsyncDisposable
{
    private readonly ServerOptions m_Options;
    private readonly ILoggerProvider m_Logs;
    private readonly ILogger m_Log;
    private readonly HttpFaults? m_HttpFaults;
    private GameServer? m_Server;
    private Task m_Restart = Task.CompletedTask;

    public ServerHost(ServerOptions options, ILoggerProvider logs)
    {
        (m_Options, m_Logs, m_Log, World) = (options, logs, logs.CreateLogger("Host"), new(options));
        if (!options.IsTest) return;
        Faults = new(World.Clock);
        (m_HttpFaults, SocketFaults) = (new(Faults), new(Faults));
    }

    /// <summary>
    /// The server's clock, schedule, pace and tables, as tests have changed them. They stay the same when a test restarts the server.
    /// </summary>
    public ServerWorld World { get; }

    /// <summary>The faults that tests have ordered. Null if the server isn't started for tests.</summary>
    public Faults? Faults { get; }

    public SocketFaults? SocketFaults { get; }

    public GameServer Server => m_Server ?? throw new InvalidOperationException("The server is down.");

    /// <summary>Whether the game loop has nothing to do now.</summary>
    public bool IsIdle => m_Server?.Loop.IsIdle != false;

    public async Task Start()
    {
        try
        {
            m_Server = new(m_Options, World, m_Logs, m_HttpFaults, SocketFaults);
            await m_Server.Start();
            m_Log.LogInformation("The server listens on {Url}", m_Options.Url);
        }
        catch (Exception fault)
        {
            m_Log.LogCritical(fault, "The server can't start");
            throw;
        }
    }

    /// <summary>Stops the server immediately and starts it again after the pause. Everything that isn't stored is lost.</summary>
    public void Restart(TimeSpan pause)
    {
        Server.Loop.Stop();
        m_Restart = Task.Run(async () =>
        {
            await DisposeServer();
            await World.Clock.Pause(pause);
            await Start();
        });
    }

    public async ValueTask DisposeAsync()
    {
        await m_Restart;
        await DisposeServer();
    }

    private async Task DisposeServer()
    {
        if (m_Server is null) return;
        await m_Server.DisposeAsync();
        m_Server = null;
    }
}
