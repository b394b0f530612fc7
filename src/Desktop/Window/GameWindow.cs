using System.Diagnostics;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Art;
using Quillfern.Desktop.Drawing;
using Quillfern.Engine;
using Color = Microsoft.Xna.Framework.Color;

namespace Quillfern.Desktop.Window;

/// <summary>The window and its frames. One update for each picture; the stage tells the order of everything else.</summary>
internal sealed class GameWindow : Microsoft.Xna.Framework.Game
{
    private static readonly Color m_Sky = new(0x0B, 0x15, 0x26);

    private readonly FrameLimiter m_Limiter = new(60);
    private readonly Options m_Options;
    private Atlas? m_Atlas;
    private ArtStore? m_Art;
    private GamePainter? m_Painter;
    private long m_Before = Stopwatch.GetTimestamp();

    public GameWindow(Options options)
    {
        m_Options = options;
        _ = new GraphicsDeviceManager(this)
        {
            PreferredBackBufferWidth = options.Width,
            PreferredBackBufferHeight = options.Height,
            GraphicsProfile = GraphicsProfile.HiDef,
            SynchronizeWithVerticalRetrace = !options.Offscreen,
            HardwareModeSwitch = false,
        };
        IsFixedTimeStep = false;
        // Tables go on while another window is in front.
        InactiveSleepTime = TimeSpan.Zero;
        IsMouseVisible = true;
        Window.AllowUserResizing = true;
        Window.Title = "Quillfern";
    }

    /// <summary>Null until the window has made its graphics device.</summary>
    public Stage? Stage { get; set; }

    public ArtStore Art => m_Art ?? throw NotReady();
    private GamePainter Painter => m_Painter ?? throw NotReady();

    /// <summary>Called once, when everything can be drawn.</summary>
    public event Action? Ready;

    protected override void LoadContent()
    {
        m_Atlas = new Atlas(GraphicsDevice);
        m_Art = new ArtStore(GraphicsDevice, m_Atlas, m_Options.CacheFolder);
        m_Painter = new GamePainter(GraphicsDevice, m_Atlas, m_Art);
        Window.ClientSizeChanged += (_, _) => Stage?.Resize(Window.ClientBounds.Width, Window.ClientBounds.Height);
        Ready?.Invoke();
    }

    protected override void Dispose(bool disposing)
    {
        m_Art?.Dispose();
        m_Painter?.Dispose();
        m_Atlas?.Dispose();
        base.Dispose(disposing);
    }

    protected override void Draw(Microsoft.Xna.Framework.GameTime time)
    {
        if (Stage is null)
        {
            GraphicsDevice.Clear(m_Sky);
            return;
        }
        var now = Stopwatch.GetTimestamp();
        var seconds = (float)Stopwatch.GetElapsedTime(m_Before, now).TotalSeconds;
        m_Before = now;
        Frame(seconds, !m_Options.Offscreen);
    }

    protected override void EndDraw()
    {
        base.EndDraw();
        m_Limiter.Wait();
    }

    /// <summary>One frame of the stage.</summary>
    public void Frame(float seconds, bool seen)
    {
        if (Stage is not { } stage) return;
        stage.Advance(seconds);
        Art.BeginFrame(stage.Screen.Scale);
        GraphicsDevice.Clear(m_Sky);
        Painter.Begin(stage.Screen, seen);
        stage.Draw(Painter);
        Painter.End();
        stage.EndFrame();
    }

    /// <summary>Steps one more frame and writes what it shows.</summary>
    public void TakePicture(Stream png, float seconds = 0)
    {
        var (width, height) = (Stage!.Screen.PixelWidth, Stage.Screen.PixelHeight);
        using var target = new RenderTarget2D(GraphicsDevice, width, height);
        GraphicsDevice.SetRenderTarget(target);
        Frame(seconds, seen: true);
        GraphicsDevice.SetRenderTarget(null);
        target.SaveAsPng(png, width, height);
    }

    private static InvalidOperationException NotReady() => new("The window has no graphics device yet.");
}
