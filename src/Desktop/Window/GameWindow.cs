using System.Diagnostics;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Quillfern.Desktop.Drawing;
using Quillfern.Desktop.Hosting;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Window;

/// <summary>The game's window. Steps the stage once for each frame and shows the result.</summary>
internal sealed class GameWindow : Microsoft.Xna.Framework.Game, IDisplay
{
    /// <summary>
    /// How many frames are shown before the game begins to load. The first one may still have the size in which the system has created the
    /// window, and therefore stays black.
    /// </summary>
    private const int OPENING_FRAMES = 2;

    private readonly GraphicsDeviceManager m_Graphics;
    private readonly FrameLimiter m_Limiter;
    private Rectangle m_WindowedSize;

    // Changes of the window that wait for the next frame. They must not happen while a frame is drawn or the system calls the game.
    private Action? m_Change;
    private int m_OpeningFrames;
    private long m_Before = Stopwatch.GetTimestamp();

    public GameWindow(Options options)
    {
        SystemMemory.DisableTrimming();
        options = options.Offscreen ? options with { IsFullScreen = false } : options.FitTo(Sdl.Room, Sdl.Density);
        if (options.IsFullScreen)
        {
            m_WindowedSize = new Rectangle(0, 0, options.Width, options.Height);
            options = options with { Width = DisplayMode.Width, Height = DisplayMode.Height };
        }
        Options = options;
        m_Graphics = new GraphicsDeviceManager(this)
        {
            PreferredBackBufferWidth = options.Width,
            PreferredBackBufferHeight = options.Height,
            GraphicsProfile = GraphicsProfile.HiDef,
            IsFullScreen = options.IsFullScreen,
            SynchronizeWithVerticalRetrace = !options.Offscreen,
            HardwareModeSwitch = false,
            // Everything is flat and is drawn in order, so no depth buffer is needed.
            PreferredDepthStencilFormat = DepthFormat.None,
        };
        View = new StageView(m_Graphics, options);
        m_Limiter = new FrameLimiter(Stage.FRAMES_PER_SECOND);
        IsFixedTimeStep = false;
        // The game keeps its full speed while another window is in front, since its tables go on.
        InactiveSleepTime = TimeSpan.Zero;
        IsMouseVisible = true;
        Window.AllowUserResizing = true;
        Window.Title = "Quillfern";
    }

    /// <summary>The stage to step and draw. Null until the game has begun to load.</summary>
    public Stage? Stage { get; set; }

    public StageView View { get; }

    /// <summary>Whether the player can't see the window, for example because it is minimised.</summary>
    public bool IsCovered { get; private set; }

    /// <summary>The options, with the window's size at the start.</summary>
    public Options Options { get; }

    /// <summary>Seconds that pass from one frame to the next, however long the frames take; null for real time.</summary>
    public float? Step { get; set; }

    /// <summary>The picture that is shown until the game can draw its own.</summary>
    public Opening? Opening { get; set; }

    /// <summary>Raised once, when the first frames are on the screen. The game begins to load only then.</summary>
    public event Action? Ready;

    /// <summary>Raised between two frames.</summary>
    public event Action? FrameEnded;

    public IReadOnlyList<Resolution> Resolutions =>
        [.. GraphicsAdapter.DefaultAdapter.SupportedDisplayModes.Select(static mode => new Resolution(mode.Width, mode.Height))];

    public bool IsFullScreen
    {
        get => m_Graphics.IsFullScreen;
        set => m_Change += () => TurnFullScreen(value);
    }

    public void Resize(int width, int height) => m_Change += () =>
    {
        // The display also offers its own full size. A window of that size would have its lower edge out of sight, below its title bar.
        var (room, titleBar) = (Sdl.Room, Options.TitleBar(Sdl.Density));
        if (!IsFullScreen && room.Height > titleBar) (width, height) = (Math.Min(width, room.Width), Math.Min(height, room.Height - titleBar));
        Apply(width, height, IsFullScreen);
    };

    /// <summary>Runs until the window is closed.</summary>
    /// <exception cref="StartFault">There is no display, or no OpenGL.</exception>
    public void Open() => Guard(Run);

    /// <summary>Prepares the window for frames that the caller steps.</summary>
    /// <exception cref="StartFault">There is no OpenGL.</exception>
    public void OpenForPictures() => Guard(RunOneFrame);

    private static void Guard(Action run)
    {
        try
        {
            run();
        }
        catch (NoSuitableGraphicsDeviceException fault)
        {
            throw new StartFault("The game needs OpenGL, which is missing here. On Debian and Ubuntu: apt install libgl1 libegl1", fault);
        }
    }

    protected override void LoadContent()
    {
        if (!Options.Offscreen && Sdl.VideoDriver is "offscreen" or "dummy")
            throw new StartFault("There is no display to open a window on. With --offscreen the game runs without one.");
        Sdl.Watch(Handle);
        Sdl.Covered += Cover;
        Window.ClientSizeChanged += (_, _) => FollowSize();
    }

    protected override void Draw(Microsoft.Xna.Framework.GameTime time)
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = (float)Stopwatch.GetElapsedTime(m_Before, now).TotalSeconds;
        m_Before = now;
        var change = m_Change;
        m_Change = null;
        change?.Invoke();
        if (m_OpeningFrames >= OPENING_FRAMES && Ready is { } ready)
        {
            Ready = null;
            ready();
            FollowSize();
            ShowIcon();
        }
        var isOpening = Opening is { IsOver: false };
        if (Stage is not null) View.Frame(Stage, Step ?? seconds, seen: !isOpening && !IsCovered && (Options.Drawn || !Options.Offscreen));
        if (Stage is null || isOpening) ShowOpening();
        else Opening?.Dispose();
    }

    /// <summary>
    /// Notes whether the player can see the window. If they can't, the game goes on without drawing and without waiting for the display.
    /// </summary>
    private void Cover(bool covered)
    {
        if (covered == IsCovered) return;
        IsCovered = covered;
        Sdl.WaitForDisplay(!covered);
    }

    private void ShowOpening()
    {
        GraphicsDevice.Clear(m_OpeningFrames == 0 ? Color.Black : StageView.Sky);
        if (m_OpeningFrames > 0) Opening?.Show(GraphicsDevice);
        m_OpeningFrames++;
    }

    protected override void EndDraw()
    {
        base.EndDraw();
        if (Options.Drawn) Sdl.DrawNow();
        FrameEnded.Raise();
        m_Limiter.Wait();
        for (var skipped = 0; skipped < SparePictures; skipped++)
        {
            // Reads new input. If there is any, no frame is left out, so that the player sees its effect immediately.
            Sdl.TakeEvents();
            if (skipped < SparePictures) m_Limiter.Skip();
        }
    }

    private static DisplayMode DisplayMode => GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;

    private int SparePictures => Stage is null || View.Art.IsBusy ? 0 : Stage.SpareFrames;

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        Stage?.Quit();
        // The stage may need some more frames. It closes the window afterwards.
        args.Cancel = Stage is { IsQuitting: false };
        if (!args.Cancel) base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing) View.Dispose();
        base.Dispose(disposing);
    }

    private async void ShowIcon()
    {
        const int SIDE = 128;
        if (Stage is null || Options.Offscreen) return;
        var picture = Stage.Host.Pictures["logo/window_icon"];
        var icon = await View.Art.GetPixels(picture, (SIDE - 2) / picture.Size.X);
        m_Change += () => Sdl.SetIcon(Window.Handle, icon.Bytes, icon.Width);
    }

    private void TurnFullScreen(bool value)
    {
        if (value == IsFullScreen) return;
        if (value) m_WindowedSize = Window.ClientBounds;
        if (value) Apply(DisplayMode.Width, DisplayMode.Height, fullScreen: true);
        else Apply(m_WindowedSize.Width, m_WindowedSize.Height, fullScreen: false);
    }

    private void Apply(int width, int height, bool fullScreen)
    {
        m_Graphics.PreferredBackBufferWidth = width;
        m_Graphics.PreferredBackBufferHeight = height;
        m_Graphics.IsFullScreen = fullScreen;
        m_Graphics.ApplyChanges();
        FollowSize();
    }

    private void FollowSize()
    {
        if (Options.Offscreen) Stage?.Resize(Options.Width, Options.Height);
        else Stage?.Resize(Window.ClientBounds.Width, Window.ClientBounds.Height);
    }

    private void Handle(InputEvent input)
    {
        // The key works when it is released, since a key that is held is reported as pressed again and again.
        if (input is { Kind: InputKind.KeyUp, Key: Key.F11 }) m_Change += () => TurnFullScreen(!IsFullScreen);
        else Stage?.Pointer.Post(input);
    }
}
