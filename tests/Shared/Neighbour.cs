using System.Net.Sockets;
using Quillfern.Protocol.Http;
using Quillfern.Shared.Players;

namespace Quillfern.Shared;

/// <summary>Another player on the same server, simulated without a game.</summary>
public sealed class Neighbour : IDisposable
{
    private readonly string m_Address;

    public Neighbour(ServerInProcess server)
    {
        m_Address = server.Address;
        Player = new HttpPlayer(m_Address, Path.Combine(server.Folder, "server-cert.pem"));
        Finish(() => Player.LogIn());
        Line = Join();
    }

    public HttpPlayer Player { get; }
    public SocialPlayer Line { get; private set; }

    /// <summary>The table where this player sits; null for none.</summary>
    public TablePlayer? Table { get; private set; }

    public int Id => Player.Id;
    public string Name => $"Guest{Id}";

    /// <summary>Reconnects the player if the server has closed their connection, as it does when a connection is silent for long.</summary>
    public void ComeBack()
    {
        try
        {
            Finish(Line.Ping);
        }
        catch (AggregateException cut) when (cut.InnerException is IOException or SocketException)
        {
            Line.Dispose();
            Line = Join();
        }
    }

    public T Ask<T>(HttpRequest<T> request) where T : HttpResult, new() => Finish(() => Player.Ask(request));

    /// <summary>Sits down at a new table and returns its number.</summary>
    public int Sit(int location = 1001, long buyIn = 10_000) => Finish(async () =>
    {
        var game = (await Player.Ask("poker/play-game", new() { ["locationId"] = location, ["buyin"] = buyIn })).Int("id");
        Table = new TablePlayer(m_Address, Player);
        await Table.Sit(game);
        return game;
    });

    private SocialPlayer Join()
    {
        var line = new SocialPlayer(m_Address, Player);
        Finish(line.Join);
        return line;
    }

    /// <summary>Runs work away from the game's thread, which can't continue it while the test waits.</summary>
    public static T Finish<T>(Func<Task<T>> work)
    {
        var done = Task.Run(work);
        Assert.True(done.Wait(TimeSpan.FromSeconds(60)), "The neighbour takes too long.");
        return done.Result;
    }

    public static void Finish(Func<Task> work) => Finish(async () =>
    {
        await work();
        return true;
    });

    public void Dispose()
    {
        Table?.Dispose();
        Line.Dispose();
        Player.Dispose();
    }
}
