using Quillfern.Server.Accounts;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The whole server from start to stop. What it has to remember lies in its data folder.</summary>
public sealed class GameServer : IAsyncDisposable
{
    private readonly GameLoop m_Loop;
    private readonly Database m_Database;
    private readonly WebFront m_Web;
    private readonly SocketFront m_Sockets;
    private readonly ServerOptions m_Options;
    private readonly ILoggerProvider m_Logs;

    public GameServer(ServerOptions options, ILoggerProvider logs)
    {
        (m_Options, m_Logs) = (options, logs);
        m_Loop = new(logs.CreateLogger("Loop"));
        m_Database = new(Path.Combine(options.Data, "server.db"));
        var clock = new ServerClock();
        var accounts = new AccountStore(m_Database, clock);
        var statistics = new Statistics(m_Database);
        var answers = new AnswerStore(m_Database, clock);
        answers.Clean();
        var catalogue = new TableCatalogue();
        var floor = new Floor(new(m_Database, accounts, statistics, new Pace(), logs.CreateLogger("Table")), catalogue);
        var files = new PlainFiles();

        var commands = new Dictionary<string, Command>(StringComparer.OrdinalIgnoreCase);
        new ConfigCommand(options.Url, files.TextsVersion, Floor.MOST_TABLES, 5000).AddTo(commands);
        new AccountCommands(accounts, statistics, floor.SeatsOf).AddTo(commands);
        CatalogueCommands.AddTo(commands, catalogue);
        new JoinCommands(floor, $"{options.Address}").AddTo(commands);

        var runner = new CommandRunner(m_Database, accounts, answers, commands, logs.CreateLogger("Command"));
        m_Web = new(m_Loop, clock, runner, files, logs.CreateLogger("Web"));
        var lines = logs.CreateLogger("Line");
        m_Sockets = new(m_Loop, connection => new TableLine(connection, floor, accounts, clock, lines), logs.CreateLogger("Socket"));
    }

    public async Task Start()
    {
        await m_Web.Start(m_Options.Address, Certificate.Load(m_Options.Data, m_Options.Address), m_Logs);
        m_Sockets.Start(m_Options.Address);
    }

    /// <summary>Ends at once. A running hand is void, as after a crash.</summary>
    public async ValueTask DisposeAsync()
    {
        m_Sockets.Dispose();
        m_Loop.Dispose();
        await m_Web.DisposeAsync();
        m_Database.Dispose();
    }
}
