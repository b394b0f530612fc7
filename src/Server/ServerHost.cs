using Quillfern.Server.Testing;

namespace Quillfern.Server;

/// <summary>Runs the server. A test can stop the server as in a crash, and let it start again later.</summary>
/// <param name="faults">The faults that tests have ordered. Null if the server isn't started for tests.</param>
public sealed class ServerHost(ServerOptions options, ILoggerProvider logs, Faults? faults = null) : IAsyncDisposable
{
    private readonly HttpFaults? m_HttpFaults = faults is null ? null : new(faults);
    private readonly ILogger m_Log = logs.CreateLogger("Host");
    private GameServer? m_Server;
    private Task m_Restart = Task.CompletedTask;

    /// <summary>
    /// The server's clock, schedule, pace and tables, as tests have changed them. They stay the same when a test restarts the server.
    /// </summary>
    public ServerWorld World { get; } = new(options.IsTest);

    public SocketFaults? SocketFaults { get; } = faults is null ? null : new(faults);

    public GameServer Server => m_Server ?? throw new InvalidOperationException("The server is down.");

    public async Task Start()
    {
        try
        {
            m_Server = new(options, World, logs, m_HttpFaults, SocketFaults);
            await m_Server.Start();
            m_Log.LogInformation("The server listens on {Url}", options.Url);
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
            await Task.Delay(pause);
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
