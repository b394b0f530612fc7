using System.Collections.Concurrent;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using SkiaSharp;

namespace Quillfern.Desktop.Tests.Support;

/// <summary>
/// The only window of the test process, without a display and on a thread of its own. A second one in the same process would crash it.
/// </summary>
internal sealed class OneWindow
{
    private const float FRAME = 1 / 60f;
    private static readonly BlockingCollection<Action<OneWindow>> m_Work = [];
    private static readonly string m_Data = Directory.CreateTempSubdirectory("quillfern-tests-").FullName;

    // All tests share the pictures, so that each one is made only once.
    private static readonly PictureBook m_Pictures = new(Path.Combine(AppContext.BaseDirectory, "art"));

    static OneWindow()
    {
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => Directory.Delete(m_Data, recursive: true);
        if (OpenGl.Missing is null) new Thread(Serve) { IsBackground = true, Name = "Window" }.Start();
    }

    private OneWindow(GameWindow window) => Window = window;

    public GameWindow Window { get; }

    /// <summary>Runs a test on the window's thread, with a stage of its own. The test fails if an error is logged while it runs.</summary>
    public static void With(Action<OneWindow, Stage> test, int width = 960, int height = 540)
    {
        Assert.Null(OpenGl.Missing);
        var done = new TaskCompletionSource();
        m_Work.Add(window =>
        {
            var errors = new ConcurrentQueue<LogLine>();
            void Record(LogLine line)
            {
                if (line.Level == LogLevel.Error) errors.Enqueue(line);
            }
            Log.Written.Add(Record);
            try
            {
                var stage = new Stage(new DesktopHost(window.Window, m_Data, []) { Pictures = m_Pictures });
                stage.Resize(width, height);
                test(window, stage);
                stage.Root.DestroyNow();
                Assert.Empty(errors);
                done.SetResult();
            }
            catch (Exception fault)
            {
                done.SetException(fault);
            }
            Log.Written.Remove(Record);
        });
        done.Task.GetAwaiter().GetResult();
    }

    /// <summary>Steps the stage for this time, then waits until its pictures have been drawn.</summary>
    public void Play(Stage stage, float seconds = 0.1f)
    {
        for (var left = seconds; left > 0; left -= FRAME) Window.View.Frame(stage, FRAME, seen: false);
        Window.View.WaitForArt(stage);
    }

    public SKBitmap Look(Stage stage)
    {
        using var drawn = Window.View.TakePicture(stage);
        var pixels = new byte[4 * drawn.Width * drawn.Height];
        drawn.GetData(pixels);
        var picture = new SKBitmap(new SKImageInfo(drawn.Width, drawn.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        pixels.CopyTo(picture.GetPixelSpan());
        return picture;
    }

    private static void Serve()
    {
        Sdl.DrawOffscreen();
        var window = new GameWindow(new Options { Offscreen = true, DataFolder = m_Data });
        window.OpenForPictures();
        var one = new OneWindow(window);
        foreach (var work in m_Work.GetConsumingEnumerable())
        {
            work(one);
            // The textures that a test has disposed of are only released when a frame is presented.
            window.GraphicsDevice.Present();
        }
    }
}
