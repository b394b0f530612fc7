using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.Server;
using Quillfern.Server.Accounts;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tips;

namespace Quillfern.Shared.Play;

/// <summary>
/// Two players at one table with bots, each with a window of their own. In every second hand they call everything, in the others they fold.
/// </summary>
public sealed class TwoWindows : IDisposable
{
    private const double LONGEST_HAND = 120;
    private const double LONGEST_SHOW = 60;

    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-windows-").FullName;
    private readonly ServerInProcess m_Server = new(TimeProvider.System);
    private readonly PlayedGame[] m_Windows;

    public TwoWindows()
    {
        var (address, certificate) = ($"https://{m_Server.Address}:8443/", m_Server.Config.ServerCertificate!);
        m_Windows = [.. ((string[])["first", "second"]).Select(player =>
            new PlayedGame(Path.Combine(m_Folder, player), "--server", address, "--server-cert", certificate, "--size", "960x540"))];
    }

    /// <summary>Plays hands. After each one, both windows must show the stacks that the server has, and only new levels may bring chips into the game.</summary>
    /// <param name="bots">The number of bots; 0 at a table for two.</param>
    public async Task Play(int hands, int bots = 1)
    {
        m_Server.Switch($$"""{"switch":"bots","perTable":{{bots}},"delay":0}""");
        foreach (var window in m_Windows)
        {
            await window.SignIn();
            await window.SitDown();
        }
        // The other window learns of a top-off only with the next hand.
        m_Server.Ask(static server =>
        {
            foreach (var seat in server.Floor.Tables.Single().Seats.Humans) seat.TopsOff = false;
            // Tips take chips out of the game.
            server.Features.Get<TipsFeature>()!.VillagersShare = 0;
            return true;
        });
        for (var (hand, last) = (Look().Hand + 1, Look().Hand + hands); hand <= last; hand++) await PlayHand(hand);
        foreach (var window in m_Windows) Assert.Empty(await window.Errors());
    }

    public void Dispose()
    {
        foreach (var window in m_Windows) window.Dispose();
        m_Server.Dispose();
        Directory.Delete(m_Folder, recursive: true);
    }

    private async Task PlayHand(int hand)
    {
        m_Server.Switch("""{"switch":"bots","break":false}""");
        var start = await PlayUntil(table => table.Hand == hand && table.IsRunning);
        // The windows get time to show the hand's end, however slow the machine is.
        m_Server.Switch("""{"switch":"bots","break":true}""");
        var end = await PlayUntil(table => table.Hand > hand || !table.IsRunning);
        Assert.Equal((hand, start.Worth), (end.Hand, end.Worth));
        foreach (var window in m_Windows)
        {
            var latest = DateTime.UtcNow.AddSeconds(LONGEST_SHOW);
            for (var shown = ""; shown != Look().Stacks; shown = StacksOn(await window.Look()))
                Assert.True(DateTime.UtcNow < latest, $"After hand {hand} the server has {Look().Stacks}, and a window shows {shown}.");
        }
    }

    private async Task<Told> PlayUntil(Func<Told, bool> condition)
    {
        for (var latest = DateTime.UtcNow.AddSeconds(LONGEST_HAND); DateTime.UtcNow < latest;)
        {
            if (Look() is var table && condition(table)) return table;
            foreach (var window in m_Windows) await Answer(window, Look().Hand % 2 == 0 ? "CallButton" : "FoldButton");
        }
        throw new TimeoutException($"The table stands still: {Look()}");
    }

    /// <summary>Presses an answer, or goes all in if the stack is too small for a call.</summary>
    private static async Task Answer(PlayedGame window, string button)
    {
        var answers = PlayedGame.All(await window.Look()).Where(node => (string?)node["name"] == button || (string?)node["name"] == "RaiseButton");
        if (answers.FirstOrDefault(static answer => (bool)answer["enabled"]!) is { } answer) await window.Click((string)answer["name"]!);
    }

    private Told Look() => m_Server.Ask(Told.By);

    /// <summary>The first text of a seat is the name, the second the stack.</summary>
    private static string StacksOn(JsonNode window) => Told.Join(PlayedGame.All(window)
        .Where(static node => (string?)node["type"] is "PokerPlayerView" or "PokerUserView")
        .Select(static seat => PlayedGame.All(seat).Select(static node => (string?)node["text"]).OfType<string>().ToArray())
        .Select(static texts => (texts[0], texts[1])));

    /// <summary>The table's state on the server.</summary>
    /// <param name="Worth">All chips at the table and in the banks of its players, without those that new levels have paid.</param>
    private sealed record Told(int Hand, bool IsRunning, string Stacks, long Worth)
    {
        public static Told By(GameServer server)
        {
            var table = (PokerTable)server.Floor.Tables.Single();
            var picture = table.RoomFor(table.Seats.Humans.First(), deducted: 0);
            var banks = table.Seats.Humans.Select(seat => server.Accounts.Get(seat.PlayerId))
                .Sum(static player => player.Chips - Levels.ChipsUpTo(player.Level));
            return new Told(
                picture.roundsStarted, picture.potSize > 0,
                Join(table.Seats.Taken.Select(static seat => (seat.Name, seat.Stack.ToString("N0", CultureInfo.InvariantCulture)))),
                banks + table.Seats.Taken.Sum(static seat => seat.Stack) + picture.potSize);
        }

        public static string Join(IEnumerable<(string Name, string Stack)> seats) =>
            string.Join(", ", seats.Select(static seat => $"{seat.Name} {seat.Stack}").Order(StringComparer.Ordinal));
    }
}
