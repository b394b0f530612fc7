using System.Net;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Lobby;
using Quillfern.Server.Social;
using Quillfern.Server.Sockets;
using Quillfern.Server.Storage;
using Quillfern.Server.Tables;

namespace Quillfern.Server;

/// <summary>The whole server from start to stop. Everything that it has to remember is in its data folder.</summary>
public sealed class GameServer : IAsyncDisposable
{
    private readonly ServerOptions m_Options;
    private readonly ServerClock m_Clock;
    private readonly ILoggerProvider m_Logs;
    private readonly Database m_Database;
    private readonly WebFront m_Web;
    private readonly SocketFront m_Sockets;

    public GameServer(
        ServerOptions options, ServerWorld world, ILoggerProvider logs, ICommandFilter? commandFilter = null, IOutgoingFilter? socketFilter = null)
    {
        (m_Options, m_Clock, m_Logs) = (options, world.Clock, logs);
        // Read first, so that invalid settings leave no database open.
        var settings = ServerSettings.Read(options.Data);
        var file = new DatabaseFile(Path.Combine(options.Data, "server.db"), logs.CreateLogger("Storage"));
        m_Database = file.Open();
        Accounts = new(m_Database, world.Clock);
        var answers = new AnswerStore(m_Database);
        answers.Clean();
        var requests = new RequestLog(m_Database);
        Purse = new(m_Database, Accounts);
        var days = new PlayerDays(m_Database, world.Clock);
        var statistics = new Statistics(m_Database);
        var tables = new TableStore(m_Database, Purse);
        var log = logs.CreateLogger("Feature");
        Features = new(m_Database, log);
        Floor = new(new(m_Database, Accounts, Purse, tables, statistics, world.Clock, world.Pace, Features, logs.CreateLogger("Table")), world.Catalogue);
        var admission = new Admission(m_Database, Accounts, days, Features);
        Features.Begin(
            new(m_Database, Accounts, Purse, Floor, world.Clock, days, new(m_Database, world.Clock, days), world.Schedule, Sockets, log, admission, requests)
            {
                Settings = settings,
                Url = options.Url,
                Pages = () => Pages,
            }, world.Features);
        file.BackUp(m_Database);
        Accounts.OnDeleted += () => file.Purge(m_Database);

        var lines = logs.CreateLogger("Line");
        Entrance.Add(new TableZone(TableCommands.ZONE, Floor, world.Clock, lines));
        Features.Each(feature => feature.Zones.ToList().ForEach(Entrance.Add));
        Accounts.OnTokenReplaced += player => m_Database.Afterwards(() => Entrance.PushOut(player, Refusal.UnknownToken()));

        var files = new PlainFiles();
        var commands = MakeCommands(world, statistics, admission, files.TextsVersion);
        Loop = new(logs.CreateLogger("Loop"));
        var runner = new CommandRunner(
            Loop, m_Database, Accounts.OfToken, Purse.Of, answers, commands, () => world.Catalogue.IsServerClosed, Features, logs.CreateLogger("Command"));
        var endpoints = new List<IHttpEndpoint>();
        Features.Each(feature => endpoints.AddRange(feature.HttpEndpoints));
        List<IPage> pages = [.. PlainPage.All];
        Features.Each(feature => pages.AddRange(feature.Pages));
        var web = logs.CreateLogger("Web");
        m_Web = new(world.Clock, runner, files, new(Loop, pages, commandFilter, web), new(Loop, m_Database, endpoints, log), commandFilter, web);
        m_Sockets = new(Loop, world.Clock, connection =>
            new Line(connection, Entrance, Accounts, Purse, requests, world.Clock, lines), socketFilter, logs.CreateLogger("Socket"))
        {
            MostConnections = options.MostConnections,
            Patience = options.Patience,
        };
    }

    /// <summary>The game loop. The properties below may only be used on it.</summary>
    public GameLoop Loop { get; }

    public Database Database => m_Database;

    public FeatureSet Features { get; }

    public Floor Floor { get; }

    /// <summary>The connections of all clients that have logged in.</summary>
    public Entrance Entrance { get; } = new();

    public AccountStore Accounts { get; }

    public Purse Purse { get; }

    private string Pages => m_Web.Pages;

    private IPEndPoint Sockets => new(m_Options.Address, m_Options.TablePort);

    public async Task Start()
    {
        await Loop.Run(Floor.Restore);
        await Loop.Run(() => Features.Each(static feature => feature.Open()));
        await m_Web.Start(new(m_Options.Address, m_Options.WebPort), Certificate.Load(m_Options.Data, m_Options.Address), m_Logs);
        m_Sockets.Start(Sockets);
    }

    /// <summary>Plays all running hands to their end, so that nobody takes back a bet by closing the game.</summary>
    /// <param name="closer">The number of the player who closes the game.</param>
    public async Task PlayOut(int closer)
    {
        try
        {
            await Loop.Run(() => Floor.PlayOut(closer)).WaitAsync(GameLoop.LastWork);
        }
        catch (Exception fault) when (fault is TimeoutException or OperationCanceledException)
        {
            m_Logs.CreateLogger("Host").LogError(fault, "Running hands were not played to their end");
        }
    }

    /// <summary>Stops the server immediately. Running hands are void, as after a crash.</summary>
    public async ValueTask DisposeAsync()
    {
        Loop.Dispose();
        m_Clock.Release();
        m_Sockets.Dispose();
        await m_Web.DisposeAsync();
        m_Database.Dispose();
    }

    private Commands MakeCommands(ServerWorld world, Statistics statistics, Admission admission, int textsVersion)
    {
        var commands = new Commands();
        new ConfigCommand(m_Options.Url, () => Pages, textsVersion, Floor.MOST_TABLES, Features).AddTo(commands);
        new AccountCommands(Accounts, Purse, statistics, admission, Floor.SeatsOf, Floor.Store.TakeLostSeats, Features).AddTo(commands);
        new ProfileCommand(Accounts, statistics, world.Clock, Features).AddTo(commands);
        new ReportedEvents(m_Database, world.Clock).AddTo(commands);
        commands[JoinTable.POKER] = new JoinCommand(Floor, "PlayPokerGame", new() { ServerIp = $"{Sockets.Address}", ServerPort = Sockets.Port }).ToCommand();
        commands.On<LeaveTable, TableLeft>((call, request) =>
        {
            // If the player has already left, only the answer was lost, and with it what they have brought home.
            call.TellsBank = true;
            return new() { HasStayed = !Floor.Leave(call.Player.Id, request.GameId, request.UnlessBegun) };
        });
        CatalogueCommands.AddTo(commands, world.Catalogue);
        Features.Each(feature => feature.AddTo(commands));
        return commands;
    }
}
