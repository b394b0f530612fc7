/*
 * Times a stage with 1,000 one-pixel images and 1,000 empty nodes against a MonoGame SpriteBatch
 * that draws as many pixels. Measure fills the stage once and then runs both in turn in one loop,
 * so that a slow spell of the machine hits both. Median reduces each series to one figure, and the
 * ratio and the bytes allocated per frame are held against limits.
 */
using System.Diagnostics;
using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Frames;

/// <summary>
/// Draws 1,000 sprites of one pixel and 1,000 nodes that stand still, compared with the same sprites drawn by MonoGame's own batch.
/// </summary>
internal static class Sprites
{
    private const int COUNT = 1000, ROUNDS = 2000;

    public static void Measure()
    {
        using var window = new GameWindow(new Options { Offscreen = true, DataFolder = Path.Combine(Path.GetTempPath(), "quillfern-frames") });
        window.OpenForPictures();
        var stage = new Stage(new DesktopHost(window, Path.GetTempPath()));
        stage.Resize(1920, 1080);
        Fill(stage.Root);
        window.View.WaitForArt(stage);

        using var batch = new SpriteBatch(window.GraphicsDevice);
        using var pixel = new Texture2D(window.GraphicsDevice, 1, 1);
        pixel.SetData([Microsoft.Xna.Framework.Color.White]);
        var (ours, theirs) = (new double[ROUNDS], new double[ROUNDS]);
        long allocated = 0;
        // The rounds from -2000 to -1 only warm up: both sides run, but the continue below keeps
        // their figures out of the arrays and the byte count.
        for (var i = -ROUNDS; i < ROUNDS; i++)
        {
            window.View.Frame(stage, 1 / 60f);
            var frame = window.View.Worked.TotalMicroseconds;
            var start = Stopwatch.GetTimestamp();
            Draw(batch, pixel);
            var sprites = Stopwatch.GetElapsedTime(start).TotalMicroseconds;
            if (i % 100 == 0) window.GraphicsDevice.Present();
            if (i < 0) continue;
            (ours[i], theirs[i]) = (frame, sprites);
            allocated += window.View.Allocated;
        }
        var factor = Median(ours) / Median(theirs);
        Console.WriteLine($"{COUNT} sprites and {COUNT} still nodes: {Median(ours):f0} µs a frame");
        Console.WriteLine($"{COUNT} sprites by MonoGame's batch:      {Median(theirs):f0} µs; ours takes {factor:f2} times as long {Bars.Hold(factor, 2)}");
        // Without the cast, 500 bytes in 2,000 frames would be divided to 0 instead of 0.25 and
        // would pass unseen.
        Console.WriteLine($"allocated in an idle frame: {(double)allocated / ROUNDS:f1} bytes {Bars.Hold((double)allocated / ROUNDS, 0)}");
    }

    /// <summary>
    /// Sorts the caller's array in place, so the order of the rounds is lost. Of an even count it
    /// takes the upper middle value, here index 1,000 of 2,000. An empty array throws.
    /// </summary>
    public static double Median(double[] values)
    {
        Array.Sort(values);
        return values[values.Length / 2];
    }

    private static void Fill(Node root)
    {
        var picture = Stage.Current.Host.Pictures["icons/plus"];
        for (var i = 0; i < COUNT; i++)
        {
            root.Add(new Node { Position = PlaceOf(i) });
            root.Add(new Image(picture) { Position = PlaceOf(i), Size = Vector2.One, Scaling = Scaling.Stretched });
        }
    }

    private static void Draw(SpriteBatch batch, Texture2D pixel)
    {
        batch.GraphicsDevice.Clear(Microsoft.Xna.Framework.Color.Black);
        batch.Begin();
        for (var i = 0; i < COUNT; i++) batch.Draw(pixel, new Microsoft.Xna.Framework.Vector2(i % 40 * 20, i / 40 * 20), Microsoft.Xna.Framework.Color.White);
        batch.End();
    }

    /// <summary>
    /// Rows of 40, with steps of 20: index 41 is column 1 in row 1, which gives (-380, -230). Draw
    /// uses the same grid without the shift.
    /// </summary>
    private static Vector2 PlaceOf(int i) => new(i % 40 * 20 - 400, i / 40 * 20 - 250);
}
