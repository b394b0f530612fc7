/*
 * Compares the frame time of a stage with one table to that of a stage with four, three of them
 * far off the screen. Measure has MedianOf do both on the same window. MedianOf builds a new stage
 * each time, so tables of an earlier call don't count, and lets it run for a while before it takes
 * figures.
 */
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Game.Gallery;

namespace Quillfern.Frames;

/// <summary>Measures how much longer a frame takes when three more tables play out of sight.</summary>
internal static class Tables
{
    private const int ROUNDS = 2000;
    private const float NEXT_TABLE = -6000;

    public static void Measure()
    {
        var folder = Path.Combine(Path.GetTempPath(), "quillfern-frames");
        using var window = new GameWindow(new Options { Offscreen = true, DataFolder = folder });
        window.OpenForPictures();
        // The first round isn't measured, since the code is still being compiled.
        MedianOf(window, 4);
        var (one, four) = (MedianOf(window, 1), MedianOf(window, 4));
        Console.WriteLine($"one table: {one.Frame:f0} µs a frame, {one.Allocated:f1} bytes");
        // A ratio depends less on the speed of the machine than a time does: 1,000 µs and 1,250 µs
        // give 1.25, which is within 1.3.
        var factor = four.Frame / one.Frame;
        Console.WriteLine($"four tables: {four.Frame:f0} µs, {four.Allocated:f1} bytes; {factor:f2} times as long {Bars.Hold(factor, 1.3)}");
    }

    private static (double Frame, double Allocated) MedianOf(GameWindow window, int tables)
    {
        var stage = new Stage(new DesktopHost(window, Path.GetTempPath()));
        stage.Resize(1920, 1080);
        var exhibit = Exhibits.All.Single(static one => one.Name == "Table");
        for (var i = 0; i < tables; i++)
        {
            var table = exhibit.Build();
            exhibit.States.Single(static state => state.Name == "my turn").Show(table);
            // The first table stays at 0, and the others go to -6000, -12000 and -18000, far
            // beyond a height of 1080.
            table.Y = i * NEXT_TABLE;
            stage.Root.Add(table);
        }
        // These 200 frames are a little over 3 seconds of stage time, which keeps the work of
        // starting up out of the figures.
        for (var i = 0; i < 200; i++) window.View.Frame(stage, 1 / 60f);
        window.View.WaitForArt(stage);

        var frames = new double[ROUNDS];
        long allocated = 0;
        for (var i = 0; i < ROUNDS; i++)
        {
            // The steps are so short that the player's time doesn't run out.
            window.View.Frame(stage, 1 / 1000f);
            if (i % 100 == 0) window.GraphicsDevice.Present();
            frames[i] = window.View.Worked.TotalMicroseconds;
            allocated += window.View.Allocated;
        }
        return (Sprites.Median(frames), (double)allocated / ROUNDS);
    }
}
