using System.Globalization;
using System.Net;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Server;

/// <param name="Data">The folder that holds everything the server keeps.</param>
/// <param name="IsWithGame">Whether the server was started by the game, and ends when its standard input closes.</param>
/// <param name="IsTest">Whether tests can give the server orders.</param>
public sealed record ServerOptions(IPAddress Address, string Data, bool IsWithGame, bool IsTest)
{
    public const int USUAL_CONNECTIONS = 1000;
    public static readonly TimeSpan UsualPatience = TimeSpan.FromSeconds(20);

    /// <summary>
    /// How many socket connections of players the server accepts at a time. A player has one for everything social, and one for each table.
    /// </summary>
    public int MostConnections { get; init; } = USUAL_CONNECTIONS;

    /// <summary>How long a client may stay silent before its connection is closed.</summary>
    public TimeSpan Patience { get; init; } = UsualPatience;

    /// <summary>Tells the server the time, and ends its waits.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    public int WebPort { get; init; } = ServerPorts.WEB;

    public int TablePort { get; init; } = ServerPorts.TABLES;

    public string Url => $"https://{new IPEndPoint(Address, WebPort)}/";

    /// <summary>
    /// Reads the arguments of the command line. Throws an <see cref="ArgumentException"/> with a sentence for the person who started the
    /// server.
    /// </summary>
    public static ServerOptions Parse(IReadOnlyList<string> args)
    {
        var options = new ServerOptions(IPAddress.Loopback, DefaultData, false, false);
        for (var i = 0; i < args.Count; i++)
            options = args[i] switch
            {
                "--with-game" => options with { IsWithGame = true },
                "--test" => options with { IsTest = true },
                "--address" when i + 1 < args.Count => options with { Address = Loopback(args[++i]) },
                "--ports" when i + 1 < args.Count => Ports(options, args[++i]),
                "--data" when i + 1 < args.Count => options with { Data = Path.GetFullPath(args[++i]) },
                "--connections" when i + 1 < args.Count => options with { MostConnections = Count(args[++i]) },
                var unknown => throw new ArgumentException(
                    $"{unknown} is not understood. Use --address ADDRESS, --ports WEB,TABLES, --data DIR, --connections NUMBER, --with-game, --test."),
            };
        return options;
    }

    private static ServerOptions Ports(ServerOptions options, string text) =>
        text.Split(',') is [var web, var tables]
        && ushort.TryParse(web, CultureInfo.InvariantCulture, out var webPort)
        && ushort.TryParse(tables, CultureInfo.InvariantCulture, out var tablePort)
        && webPort > 0 && tablePort > 0
            ? options with { WebPort = webPort, TablePort = tablePort }
            : throw new ArgumentException($"{text} are no two ports like {ServerPorts.WEB},{ServerPorts.TABLES}.");

    private static int Count(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var count) && count > 0
        ? count
        : throw new ArgumentException($"{text} is no number of connections.");

    private static string DefaultData =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Quillfern", "server");

    /// <summary>The table connections are not encrypted, so they stay on this machine.</summary>
    private static IPAddress Loopback(string text) => IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address)
        ? address
        : throw new ArgumentException($"{text} is no loopback address like 127.0.0.1.");
}
