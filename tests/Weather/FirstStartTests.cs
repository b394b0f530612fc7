using System.Net;
using System.Net.Sockets;
using Quillfern.Protocol.Hosting;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Weather.Tests;

public sealed class FirstStartTests
{
    private const string DEAD_PROXY = "http://127.0.0.1:1";

    /// <summary>
    /// Starts the game for the first time under the conditions of different computers. Each time, the player must reach the lobby and a
    /// table.
    /// </summary>
    /// <param name="told">Environment variables of this computer.</param>
    /// <param name="taken">The number of addresses at which other programs use the game's ports. A program that listens everywhere uses them at all addresses.</param>
    /// <param name="late">Seconds that the server needs for its first answer.</param>
    [DrawnTheory]
    [InlineData($"https_proxy={DEAD_PROXY} all_proxy={DEAD_PROXY}")]
    [InlineData("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1")]
    [InlineData("", 1)]
    [InlineData("", 9)]
    [InlineData("", 0, 30)]
    public async Task A_first_start_leads_to_a_table_on_every_computer(string told, int taken = 0, int late = 0)
    {
        var others = Enumerable.Range(1, taken).SelectMany(static number => Occupy($"127.0.0.{number}")).ToList();
        using var slow = late > 0 ? new ServerInProcess(TimeProvider.System) : null;
        slow?.Switch($$"""{"switch":"delay","path":"config/get-config","milliseconds":{{late * 1000}},"times":1}""");
        string[] options = slow is not null ? ["--server", $"https://{slow.Address}:{ServerPorts.WEB}/", "--server-cert", slow.Config.ServerCertificate!]
            : taken > 0 ? [] : ["--address", OwnAddress.New()];
        var folder = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        using (var game = new PlayedGame(told.Split(' ', StringSplitOptions.RemoveEmptyEntries), folder, options))
        {
            if (slow is not null) await game.Expect("LoadingTimedOut");
            await game.SignIn();
            await game.SitDown();
        }
        PlayedGame.DeleteFolder(folder);
        others.ForEach(static other => other.Dispose());
    }

    private static IEnumerable<TcpListener> Occupy(string address)
    {
        foreach (var port in (int[])[ServerPorts.WEB, ServerPorts.TABLES])
        {
            var other = new TcpListener(IPAddress.Parse(address), port);
            try
            {
                other.Start();
            }
            catch (SocketException)
            {
                // Another program uses this port already, which serves the test just as well.
            }
            yield return other;
        }
    }
}
