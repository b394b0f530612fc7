using System.Net;
using System.Net.Sockets;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Protocol.Hosting;
using Quillfern.Weather.Tests.Play;

namespace Quillfern.Weather.Tests;

public sealed class FirstStartTests
{
    /// <summary>What other people's computers tell every program that starts there.</summary>
    [DrawnTheory]
    [InlineData("https_proxy=http://127.0.0.1:1", "all_proxy=http://127.0.0.1:1")]
    [InlineData("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1")]
    public async Task A_first_start_leads_to_the_lobby_on_every_computer(params string[] computer)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        using (var game = new PlayedGame(computer, folder, "--address", PlayedGame.FreeAddress())) await game.SignIn();
        PlayedGame.Forget(folder);
    }

    /// <summary>Many servers for development take the same ports. One that listens everywhere is in the way at every address.</summary>
    [DrawnTheory]
    [InlineData(1)]
    [InlineData(9)]
    public async Task Other_programs_on_its_ports_keep_nobody_from_a_table(int addresses)
    {
        var others = Enumerable.Range(1, addresses).SelectMany(static number => Occupy($"127.0.0.{number}")).ToList();
        var folder = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        using (var game = new PlayedGame(folder))
        {
            await game.SignIn();
            await game.SitDown();
        }
        PlayedGame.Forget(folder);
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
                // Somebody is there already, which does as well.
            }
            yield return other;
        }
    }
}
