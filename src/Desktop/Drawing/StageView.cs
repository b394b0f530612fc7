using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Art;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Color = Microsoft.Xna.Framework.Color;

namespace Quillfern.Desktop.Drawing;

/// <summary>Steps a stage and draws it with one graphics device.</summary>
internal sealed class StageView : IDisposable
{
    /// <summary>The colour of a frame before anything is drawn.</summary>
    public static readonly Color Sky = new(0x0B, 0x15, 0x26);

    private static readonly TimeSpan m_LongestWait = TimeSpan.FromSeconds(60);

    private readonly IGraphicsDeviceService m_Graphics;
    private readonly Atlas m_Atlas;
    private GamePainter? m_Painter;

    /// <summary>Must not use the graphics device, which doesn't exist yet when the window creates its view.</summary>
    public StageView(IGraphicsDeviceService graphics, Options options)
    {
        m_Graphics = graphics;
        m_Atlas = new Atlas(graphics);
        Art = new ArtStore(graphics, m_Atlas, options.CacheFolder, Screen.ScaleOf(options.Width, options.Height));
    }

    public ArtStore Art { get; }
    private GraphicsDevice Device => m_Graphics.GraphicsDevice;
    private GamePainter Painter => m_Painter ??= new GamePainter(Device, m_Atlas, Art);

    /// <summary>How long the game itself has worked on the last frame: update, layout and calls for drawing.</summary>
    public TimeSpan Worked { get; private set; }

    /// <summary>Bytes that the game thread has taken from the managed heap in the last frame.</summary>
    public long Allocated { get; private set; }

    /// <summary>
    /// Raised when a frame is ready to be drawn. Only then does a picture show what players see: what the end of a frame changes is arranged
    /// and started in the next one.
    /// </summary>
    public event Action? FrameReady;

    /// <summary>
    /// Steps the stage and draws it. If the frame isn't <paramref name="seen"/>, the game does all its work, but the graphics card has
    /// nothing to draw.
    /// </summary>
    public void Frame(Stage stage, float seconds, bool seen = true)
    {
        var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        stage.Advance(seconds);
        Art.BeginFrame(stage.Screen.Scale);
        var (worked, taken) = (Stopwatch.GetElapsedTime(start), GC.GetAllocatedBytesForCurrentThread() - allocated);
        FrameReady.Raise();
        (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        Paint(stage, seen);
        stage.EndFrame();
        Worked = worked + Stopwatch.GetElapsedTime(start);
        Allocated = taken + GC.GetAllocatedBytesForCurrentThread() - allocated;
    }

    /// <summary>Writes a picture of the stage as it is now.</summary>
    public void TakePicture(Stage stage, Stream png)
    {
        using var picture = TakePicture(stage);
        picture.SaveAsPng(png, picture.Width, picture.Height);
    }

    public RenderTarget2D TakePicture(Stage stage)
    {
        var target = new RenderTarget2D(Device, stage.Screen.PixelWidth, stage.Screen.PixelHeight);
        Device.SetRenderTarget(target);
        Paint(stage, seen: true);
        Device.SetRenderTarget(null);
        return target;
    }

    /// <summary>
    /// Steps frames in which no time passes until every needed picture has its pixels, but for a minute at most. For tests, benchmarks and
    /// pictures of exhibits, which need complete frames.
    /// </summary>
    public void WaitForArt(Stage stage)
    {
        var start = Stopwatch.GetTimestamp();
        // Nodes that have just appeared or changed their size request their pictures a few frames later.
        for (var quiet = 0; quiet < ArtStore.FRAMES_TO_SETTLE + 5; quiet++)
        {
            Frame(stage, 0, seen: false);
            if (!Art.IsBusy) continue;
            quiet = 0;
            Thread.Sleep(1);
            if (Stopwatch.GetElapsedTime(start) < m_LongestWait) continue;
            Log.Error("Some pictures were not ready in time.");
            return;
        }
    }

    private void Paint(Stage stage, bool seen)
    {
        Painter.Begin(stage.Screen, seen);
        stage.Draw(Painter);
        Painter.End();
    }

    public void Dispose()
    {
        Art.Dispose();
        m_Painter?.Dispose();
        m_Atlas.Dispose();
    }
}
