using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine;

/// <summary>
/// The live tree and its frame. A host calls <see cref="Advance"/>, <see cref="Draw"/> and <see cref="EndFrame"/> in turn; tests without
/// a picture call <see cref="Step"/>. Within a frame: input, starts and updates, routines, tweens, awaited continuations, layout,
/// drawing, waits for the end of the frame, destruction.
/// </summary>
public sealed class Stage
{
    private const double SECONDS_TO_CALM = 1, SECONDS_TO_SLEEP = 20;

    private static Stage? m_Current;

    private readonly List<Node> m_ToDestroy = [];
    private readonly DrawOrder m_DrawOrder = new();
    private double m_LastMotion;

    /// <summary>Makes the stage of this process; an earlier one ends. The calling thread is the game thread.</summary>
    public Stage(IHost host)
    {
        m_Current?.Root.DestroyNow();
        m_Current = this;
        Host = host;
        Thread = new GameThread();
        SynchronizationContext.SetSynchronizationContext(Thread);
        Root = new Node { Name = "Root", IsRoot = true, Size = Screen.Design };
        Kept = new Node { Name = "Kept", Stretch = default };
        Scenes = new Scenes(this);
        Pointer = new Pointer(this);
        Keyboard = new Keyboard(this);
        Root.SetLive(true);
        Root.Add(Kept);
    }

    public static Stage Current => m_Current ?? throw new InvalidOperationException("No stage has been made yet.");

    public IHost Host { get; }
    public GameThread Thread { get; }
    public GameTime Time { get; } = new();
    public Screen Screen { get; } = new();
    public Scenes Scenes { get; }
    public Pointer Pointer { get; }
    public Tweens Tweens { get; } = new();
    public Keyboard Keyboard { get; }

    /// <summary>The whole canvas. The current scene lies under everything that is kept.</summary>
    public Node Root { get; }

    /// <summary>What outlives scenes.</summary>
    public Node Kept { get; }

    /// <summary>Called when the game is about to end; the host waits for nothing.</summary>
    public readonly Event Quitting = new();

    public bool IsQuitting { get; private set; }

    /// <summary>For a moment nothing has moved but scenery, and the player has done nothing.</summary>
    public bool IsCalm => Time.Real - m_LastMotion > SECONDS_TO_CALM && !Pointer.HasNews && Scenes.Coming is null;

    /// <summary>How many frames can be left out after each: more when it has been calm for so long that hardly anybody looks.</summary>
    public int SpareFrames => !IsCalm ? 0 : Time.Real - m_LastMotion > SECONDS_TO_SLEEP ? 2 : 1;

    internal Routines Routines { get; } = new();
    internal AwaitedWaits Waits { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Go on at once, since the next turn of awaited continuations comes in the next frame.</summary>
    internal AwaitedWaits EndOfFrameWaits { get; } = new(TaskCreationOptions.None);
    internal Loop Loop { get; } = new();
    internal Layouts Layouts { get; } = new();

    /// <summary>Something moves that the eye follows. Tweens, particles and the player's own doings tell this by themselves.</summary>
    public void KeepFullFrameRate() => m_LastMotion = Time.Real;

    public void Resize(int width, int height)
    {
        Screen.Set(width, height);
        Root.Size = Screen.Canvas;
        Root.LayoutChanged();
        Screen.Announce();
    }

    public void Advance(float seconds)
    {
        SynchronizationContext.SetSynchronizationContext(Thread);
        Time.Advance(seconds);
        Pointer.Dispatch();
        Loop.Step();
        Routines.Step(endOfFrame: false);
        Tweens.Step(Time.Delta, Time.RealDelta);
        Waits.Step();
        Thread.Drain();
        if (Loop.HasNew) StartNew();
        Tweens.Settle();
        Layouts.Run();
    }

    /// <summary>Nothing is drawn before it has been started, and whatever starts knows its size.</summary>
    private void StartNew()
    {
        Layouts.Run();
        Loop.Start();
    }

    public void Draw(Painter painter) => m_DrawOrder.Draw(Root, painter);

    public void EndFrame()
    {
        Routines.Step(endOfFrame: true);
        EndOfFrameWaits.Step();
        for (var i = 0; i < m_ToDestroy.Count; i++) m_ToDestroy[i].DestroyNow();
        m_ToDestroy.Clear();
    }

    /// <summary>A whole frame without a picture.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        Advance(seconds);
        EndFrame();
    }

    /// <summary>The topmost node under a point of the canvas that meets the pointer.</summary>
    public Node? At(Vector2 canvas) => m_DrawOrder.At(Root, canvas);

    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Quitting.Raise();
        Host.Quit();
    }

    internal void DestroyLater(Node node)
    {
        if (!node.IsDestroyed && !m_ToDestroy.Contains(node)) m_ToDestroy.Add(node);
    }
}
