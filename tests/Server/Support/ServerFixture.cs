using System.Net;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Testing;

namespace Quillfern.Server.Tests.Support;

/// <summary>A real server on an address of its own, for all tests of a class. It plays without pauses and bots unless a test wants them.</summary>
public sealed class ServerFixture : IAsyncLifetime
{
    private readonly FileLog m_Log;
    private readonly ServerHost m_Host;
    private readonly Switches m_Switches;
    private readonly IDisposable m_Flow;

    public ServerFixture()
    {
        m_Log = new(LogFile);
        var options = new ServerOptions(IPAddress.Parse(Address), Folder, IsWithGame: false, IsTest: true)
        {
            Time = Clock,
            // Test players send no pings, and some are silent for long while they wait for others.
            Patience = TimeSpan.FromMinutes(5),
        };
        m_Host = new(options, m_Log);
        m_Switches = new(m_Host, m_Host.Faults!);
        Clock.IsIdle = () => m_Host.IsIdle;
        m_Flow = Clock.Flow();
    }

    /// <summary>The time of the server and its players. It passes while all of them wait.</summary>
    public TestClock Clock { get; } = new(ServerDay.Start);

    public string Address { get; } = OwnAddress.New();

    public string Folder { get; } = Directory.CreateTempSubdirectory("quillfern-server-").FullName;

    public string CertificateFile => Path.Combine(Folder, "server-cert.pem");

    public string Log => Read(LogFile);

    /// <summary>The time that the server reports to players.</summary>
    public DateTimeOffset Now => m_Host.World.Clock.Now;

    /// <summary>The server's features from its next start on, instead of the usual ones.</summary>
    public IReadOnlyList<Func<Services, Feature>> Features { init => m_Host.World.Features = value; }

    private string LogFile => Path.Combine(Folder, "server.log");

    public async ValueTask InitializeAsync()
    {
        await m_Host.Start();
        await Switch("""{"switch":"bots","perTable":0,"delay":0,"pauses":false}""");
    }

    public async ValueTask DisposeAsync()
    {
        await m_Host.DisposeAsync();
        m_Flow.Dispose();
        m_Log.Dispose();
        Directory.Delete(Folder, true);
    }

    /// <summary>Kills the server and starts it again with the data that it has stored.</summary>
    public async Task Restart()
    {
        var starts = Log.Split("The server listens").Length;
        m_Host.Restart(TimeSpan.Zero);
        await WaitForLog("The server listens", starts);
    }

    /// <summary>Reads a file that the server may be writing to.</summary>
    public static string Read(string path)
    {
        using var file = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return file.ReadToEnd();
    }

    public Task<JsonObject> Switch(string order) => m_Switches.Turn(JsonText.Parse(order));

    public Task Pause(double seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), Clock);

    /// <summary>Sets the server's clock forward to noon on this weekday, by 7 to 13 days.</summary>
    public Task ForwardTo(DayOfWeek day) => Switch($$"""{"switch":"clock","forwardSeconds":{{ServerDay.SecondsTo(day, Now)}}}""");

    /// <summary>Asks the server for something, on its own thread.</summary>
    public Task<T> Ask<T>(Func<GameServer, T> question) => m_Host.Server.Loop.Run(() => question(m_Host.Server));

    public async Task WaitForLog(string text, int times = 1)
    {
        for (var i = 0; i < 6000; i++)
        {
            if (Log.Split(text).Length > times) return;
            await Pause(0.01);
        }
        throw new TimeoutException($"The log hasn't said \"{text}\" {times} times.");
    }

    public HttpPlayer NewPlayer() => new(Address, CertificateFile) { Time = Clock };

    /// <summary>Makes a guest who has logged in.</summary>
    public async Task<HttpPlayer> NewGuest()
    {
        var player = NewPlayer();
        await player.LogIn();
        return player;
    }

    /// <summary>Waits until a hand is running at a table. Cards that a test prepares after that are for the next hand.</summary>
    public async Task UntilPlaying(int game)
    {
        for (var left = 6000; left > 0; left--)
        {
            if (await Ask(server => server.Floor.Find(game)?.Seats.Taken.Any(static seat => seat.Hand is not null) == true)) return;
            await Pause(0.01);
        }
        throw new TimeoutException("No hand begins.");
    }

    /// <summary>Seats guests at a new table, in these seats. When it returns, two of them are playing.</summary>
    /// <param name="seconds">The time for each turn.</param>
    public async Task<TablePlayer[]> Seat(int[] seats, long buyIn = 10_000, int seconds = 60)
    {
        await Switch($$"""{"switch":"table","saloonId":1001,"userDecisionTime":{{seconds}}}""");
        var tables = new List<TablePlayer>();
        foreach (var seat in seats)
        {
            var player = await NewGuest();
            await Switch($$"""{"switch":"seat","userId":{{player.Id}},"seatIndex":{{seat}}}""");
            var join = tables.Count == 0
                ? new JsonObject { ["locationId"] = 1001, ["buyin"] = buyIn, ["privacyLevel"] = 1 }
                : new JsonObject { ["id"] = $"{tables[0].GameId}", ["buyin"] = buyIn };
            var game = await player.Ask("poker/play-game", join);
            var table = new TablePlayer(Address, player);
            await table.Sit(game.Int("id"));
            tables.Add(table);
        }
        if (tables.Count > 1) await UntilPlaying(tables[0].GameId);
        return [.. tables];
    }
}
