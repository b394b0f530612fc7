using System.Globalization;
using System.Net;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop;

/// <summary>The options of the command line, with the stored settings that the first frame needs.</summary>
internal sealed record Options
{
    public const string USAGE = """
        quillfern [--data DIR] [--size 1920x1080] [--offscreen] [--test]
          --drawn                             offscreen, with all the work that a window costs
          --address 127.0.0.5                 where the game's own server listens, and nowhere else
          --server URL [--server-cert FILE]   plays with a server that runs already
          --gallery [NAME]                    shows everything visible with sample data
          --picture "NAME[/STATE]" FILE.png   writes a picture of one exhibit; --seconds 1.5 lets it play first,
                                              --language German sets its language
        """;

    public bool Gallery { get; init; }
    public bool Offscreen { get; init; }
    /// <summary>Whether offscreen frames are really drawn, as for a window, so that their cost can be measured.</summary>
    public bool Drawn { get; init; }
    public int Width { get; init; } = 1920;
    public int Height { get; init; } = 1080;

    /// <summary>Whether the size was given on the command line. It is then used even if the display is too small for it.</summary>
    public bool HasOwnSize { get; init; }
    public string? Exhibit { get; init; }
    public string? PictureFile { get; init; }
    public float Seconds { get; init; } = 1;

    /// <summary>The last size that the window had outside full screen; null if none is stored.</summary>
    public Resolution? LastSize { get; init; }

    /// <summary>Whether the window opens in full screen. Has no effect offscreen.</summary>
    public bool IsFullScreen { get; init; }

    /// <summary>The English name of the language, such as "German"; null if none is given.</summary>
    public string? Language { get; init; }

    /// <summary>Whether scripts can play the game by HTTP, and give orders to its server.</summary>
    public bool Test { get; init; }

    /// <summary>The loopback address at which the game's own server listens; null for any free one.</summary>
    public string? Address { get; init; }

    /// <summary>The address of a server that is already running; null if the option isn't given.</summary>
    public Uri? Server { get; init; }
    public string? ServerCertificate { get; init; }

    /// <summary>Preferences, caches, logs and the local server's data: everything that belongs to one player of this machine.</summary>
    public string DataFolder { get; init; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Quillfern");

    public string CacheFolder => Path.Combine(DataFolder, "cache");

    /// <exception cref="StartFault">An option is unknown, or its value is missing or wrong. The message says which one.</exception>
    public static Options Parse(IReadOnlyList<string> arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out var name)) options = Apply(options, name, rest);
        return options;
    }

    /// <summary>The height that is left free for the window's title bar, in pixels.</summary>
    /// <param name="density">Pixels per unit of the design; more than 1 on displays with small pixels.</param>
    public static int TitleBar(float density) => (int)(40 * density);

    /// <summary>
    /// Chooses the window's size. The size of the last start is used if it fits on the display. Otherwise, the window gets the size of the
    /// design, made smaller if the display has no room for that and a title bar.
    /// </summary>
    /// <param name="display">The free area of the display, in pixels.</param>
    /// <param name="density">Pixels per unit of the design; more than 1 on displays with small pixels.</param>
    public Options FitTo(Resolution display, float density)
    {
        var titleBar = TitleBar(density);
        if (HasOwnSize || display.Height <= titleBar) return this;
        if (LastSize is { Width: >= 320, Height: >= 180 } last && last.Width <= display.Width && last.Height <= display.Height)
            return this with { Width = last.Width, Height = last.Height };
        var scale = Math.Min(density, Screen.ScaleOf(display.Width, display.Height - titleBar));
        return this with { Width = (int)(Screen.Design.X * scale), Height = (int)(Screen.Design.Y * scale) };
    }

    private static Options Apply(Options options, string name, Queue<string> rest)
    {
        return name switch
        {
            "--gallery" => options with { Gallery = true, Exhibit = rest.TryPeek(out var next) && !next.StartsWith('-') ? rest.Dequeue() : null },
            "--offscreen" => options with { Offscreen = true },
            "--drawn" => options with { Offscreen = true, Drawn = true },
            "--size" => Size(options, Next()),
            "--picture" => options with { Offscreen = true, Exhibit = Next(), PictureFile = Next() },
            "--seconds" => options with { Seconds = Number(Next()) },
            "--language" => options with { Language = Next() },
            "--test" => options with { Test = true },
            "--address" => options with { Address = Loopback(Next()) },
            "--server" => options with { Server = Reach(Next()) },
            "--server-cert" => options with { ServerCertificate = ExistingFile(Next()) },
            "--data" => options with { DataFolder = Path.GetFullPath(Next()) },
            _ => throw new StartFault($"{name} is not an option.\n{USAGE}"),
        };

        string Next() => rest.TryDequeue(out var value) ? value : throw new StartFault($"{name} needs a value.");

        float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) && number is >= 0 and <= 3600
            ? number
            : throw new StartFault($"{name} needs a number of seconds, not {text}.");
    }

    private static string Loopback(string text) => IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address)
        ? text
        : throw new StartFault($"--address needs an address of this machine as 127.0.0.5, not {text}.");

    private static Uri Reach(string text) =>
        Uri.TryCreate(text.Contains("://", StringComparison.Ordinal) ? text : $"https://{text}:8443/", UriKind.Absolute, out var address)
        && address.Scheme == "https"
            ? address
            : throw new StartFault($"--server needs an address as https://127.0.0.1:8443/, not {text}.");

    private static string ExistingFile(string path) => File.Exists(path) ? path : throw new StartFault($"There is no file {path}.");

    private static Options Size(Options options, string text)
    {
        var sides = text.Split('x');
        return sides.Length == 2 && int.TryParse(sides[0], out var width) && int.TryParse(sides[1], out var height)
            && width is >= 64 and <= 8192 && height is >= 64 and <= 8192
            ? options with { Width = width, Height = height, HasOwnSize = true }
            : throw new StartFault($"--size needs two numbers as in 1280x720, not {text}.");
    }
}
