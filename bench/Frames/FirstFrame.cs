using System.Diagnostics;
using System.Globalization;
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Frames;

/// <summary>From the start of the process to the end of the first frame: the game against an empty window of MonoGame.</summary>
internal static class FirstFrame
{
    private const int RUNS = 7;

    public static void Compare()
    {
        var data = Directory.CreateTempSubdirectory("quillfern-first-").FullName;
        Console.WriteLine($"first frame at the very first start: {Run("game", data):f0} ms");
        var (game, empty) = (new double[RUNS], new double[RUNS]);
        for (var i = 0; i < RUNS; i++) (empty[i], game[i]) = (Run("empty"), Run("game", data));
        Directory.Delete(data, recursive: true);
        Console.WriteLine($"first frame with filled caches:      {Sprites.Median(game):f0} ms");
        Console.WriteLine($"first frame of an empty window:      {Sprites.Median(empty):f0} ms; "
            + $"ours takes {Sprites.Median(game) / Sprites.Median(empty):f2} times as long (bar: 1.5)");
    }

    public static void OfEmptyWindow()
    {
        using var window = new EmptyWindow();
        window.Run();
    }

    public static void OfGame(string data) =>
        GameStart.Play(new Options { Offscreen = true, DataFolder = data, Server = new Uri("https://127.0.0.1:8443/") }, static window => window.FrameEnded += () =>
        {
            Tell();
            window.Exit();
        });

    private static void Tell() =>
        Console.WriteLine($"first {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds.ToString(CultureInfo.InvariantCulture)}");

    private static double Run(params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
        var first = process.StandardOutput.ReadToEnd().Split('\n').First(static line => line.StartsWith("first ", StringComparison.Ordinal));
        process.WaitForExit();
        return double.Parse(first[6..], CultureInfo.InvariantCulture);
    }

    private sealed class EmptyWindow : Microsoft.Xna.Framework.Game
    {
        public EmptyWindow() => _ = new Microsoft.Xna.Framework.GraphicsDeviceManager(this)
        { PreferredBackBufferWidth = 1920, PreferredBackBufferHeight = 1080 };

        protected override void Draw(Microsoft.Xna.Framework.GameTime time) => GraphicsDevice.Clear(Microsoft.Xna.Framework.Color.Black);

        protected override void EndDraw()
        {
            base.EndDraw();
            Tell();
            Exit();
        }
    }
}
