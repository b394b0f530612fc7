using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Gallery;

namespace Quillfern.Frames;

/// <summary>
/// Compares how long frames of the board take, at rest and while its street scrolls, with frames of the lobby. The three take turns, so
/// that other programs slow down all of them.
/// </summary>
internal static class Board
{
    private const int TURNS = 10, ROUNDS = 200;

    /// <summary>The speed of the scrolling street in tiles per frame, as after a strong push with the mouse.</summary>
    private const float SPEED = 0.15f;

    public static void Measure()
    {
        var folder = Path.Combine(Path.GetTempPath(), "quillfern-frames");
        using var window = new GameWindow(new Options { Offscreen = true, DataFolder = folder });
        window.OpenForPictures();
        var (lobby, rest, rolling) = (new List<double>(), new List<double>(), new List<double>());
        for (var turn = 0; turn <= TURNS; turn++)
        {
            var figures = (FramesOf(window, "LobbyHub", 0), FramesOf(window, "BoardwalkPopup", 0), FramesOf(window, "BoardwalkPopup", SPEED));
            // The first round isn't measured, since the code is still being compiled.
            if (turn == 0) continue;
            lobby.AddRange(figures.Item1);
            rest.AddRange(figures.Item2);
            rolling.AddRange(figures.Item3);
        }
        var (beside, still, moving) = (Sprites.Median([.. lobby]), Sprites.Median([.. rest]), Sprites.Median([.. rolling]));
        Console.WriteLine($"lobby: {beside:f0} µs a frame");
        Console.WriteLine($"board at rest: {still:f0} µs, {still / beside:f2} times as long {Bars.Hold(still / beside, 1.5)}");
        Console.WriteLine($"board rolling: {moving:f0} µs, {moving / beside:f2} times as long {Bars.Hold(moving / beside, 3)}");
    }

    private static double[] FramesOf(GameWindow window, string name, float speed)
    {
        var stage = new Stage(new DesktopHost(window, Path.GetTempPath()));
        stage.Resize(1920, 1080);
        var exhibit = Exhibits.All.Single(one => one.Name == name);
        var node = exhibit.Build();
        exhibit.States.FirstOrDefault(static state => state.Name == "Ready")?.Show(node);
        stage.Root.Add(node);
        // The first child is the backdrop behind the board. The game doesn't draw it either while the board is open.
        if (name != "LobbyHub") node.Children[0].Active = false;
        for (var i = 0; i < 120; i++) window.View.Frame(stage, 1 / 60f);
        window.View.WaitForArt(stage);
        var street = stage.Root.Find<BoardView>().FirstOrDefault();
        var frames = new double[ROUNDS];
        for (var i = 0; i < ROUNDS; i++)
        {
            if (speed > 0) street!.Centre += speed;
            window.View.Frame(stage, 1 / 60f);
            if (i % 50 == 0) window.GraphicsDevice.Present();
            frames[i] = window.View.Worked.TotalMicroseconds;
        }
        return frames;
    }
}
