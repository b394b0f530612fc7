using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine;

/// <summary>
/// The live tree, and what happens in each frame. A host calls <see cref="Advance"/>, <see cref="Draw"/> and <see cref="EndFrame"/> in
/// turn; tests that draw nothing call <see cref="Step"/>. The order within a frame is: input, starts and updates, routines, tweens, awaited
/// continuations, layout, drawing, waits for the end of the frame, destruction.
/// </summary>
public sealed class Stage
{
    /// <summary>How many frames the host shows each second while it leaves none out.</summary>
    public const int FRAMES_PER_SECOND = 60;

    private const double SECONDS_TO_CALM = 1, SECONDS_TO_SLEEP = 20;

    private static Stage? m_Current;

    private readonly List<Node> m_ToDestroy = [];
    private readonly DrawOrder m_DrawOrder = new();
    private double m_LastMotion;
    private bool m_IsAskedToQuit;

    /// <summary>Creates the stage of this process, and ends an earlier one. The calling thread becomes the game thread.</summary>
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

    /// <summary>The node that fills the canvas. It holds the current scene and, in front of the scene, <see cref="Kept"/>.</summary>
    public Node Root { get; }

    /// <summary>Holds the nodes that stay when the scene changes.</summary>
    public Node Kept { get; }

    /// <summary>Raised when the game is about to end. The host doesn't wait for anything that a handler leaves running.</summary>
    public readonly Event Quitting = new();

    public bool IsQuitting { get; private set; }

    /// <summary>
    /// What the game still has to do after the player has chosen to quit, such as giving back a seat. Managers add their part with +=. Frames
    /// go on until all tasks have ended, so each needs a time limit. Null if there is nothing to do.
    /// </summary>
    public Func<Task>? BeforeQuitting { get; set; }

    /// <summary>
    /// Whether the last second was calm: only scenery has moved, the player has done nothing, and no scene is being loaded.
    /// </summary>
    public bool IsCalm => Time.Real - m_LastMotion > SECONDS_TO_CALM && !Pointer.HasNews && Scenes.Coming is null;

    /// <summary>
    /// How many frames the host may leave out after each frame that it draws. After a long calm there are more, since the player hardly
    /// looks at the game then.
    /// </summary>
    public int SpareFrames => !IsCalm ? 0 : Time.Real - m_LastMotion > SECONDS_TO_SLEEP ? 2 : 1;

    internal Routines Routines { get; } = new();
    internal AwaitedWaits Waits { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>
    /// The waits for the end of the frame. Their continuations run immediately, since queued ones would have to wait for the next frame.
    /// </summary>
    internal AwaitedWaits EndOfFrameWaits { get; } = new(TaskCreationOptions.None);

    /// <summary>Lasts as long as any pause in which presses are ignored somewhere.</summary>
    internal Haste AnyHaste { get; } = new();
    internal Loop Loop { get; } = new();
    internal Layouts Layouts { get; } = new();

    /// <summary>
    /// Makes the host draw all frames of the next second, because something moves that the player looks at. Tweens, particles and input
    /// call this themselves.
    /// </summary>
    public void KeepFullFrameRate() => m_LastMotion = Time.Real;

    public void Resize(int width, int height)
    {
        Screen.Set(width, height);
        Root.Size = Screen.Canvas;
        // Many nodes place themselves by the shape of the window, even if their own size stays the same.
        foreach (var node in Root.Find<Node>())
            if (node is { IsActiveInTree: true, Arranges: true }) Layouts.Add(node);
        Screen.Announce();
    }

    public void Advance(float seconds)
    {
        SynchronizationContext.SetSynchronizationContext(Thread);
        Time.Advance(seconds);
        Pointer.Dispatch();
        StartNew();
        Loop.Step();
        Routines.Step(endOfFrame: false);
        Tweens.Step(Time.Delta, Time.RealDelta);
        Waits.Step();
        Thread.Drain();
        HideLeaving();
        StartNew();
        Tweens.Settle();
        HideLeaving();
        Layouts.Run();
    }

    /// <summary>
    /// Hides the nodes that are destroyed at the end of this frame. Otherwise, they would be drawn once more beside what replaces them.
    /// </summary>
    private void HideLeaving()
    {
        for (var i = 0; i < m_ToDestroy.Count; i++) m_ToDestroy[i].Active = false;
    }

    /// <summary>
    /// Starts new objects before they are updated or drawn for the first time. The layout is done first, so that the objects know their size
    /// when they start.
    /// </summary>
    private void StartNew()
    {
        if (!Loop.HasNew) return;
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

    /// <summary>Runs a whole frame without drawing it.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        Advance(seconds);
        EndFrame();
    }

    /// <summary>Returns the topmost node at a point of the canvas that catches the pointer, or null.</summary>
    public Node? At(Vector2 canvas) => PressAt(canvas).Node;

    /// <summary>
    /// Returns the pause in which a press at a point of the canvas is ignored now. Null if there is none. Most of the time there is no pause
    /// anywhere, and this returns without a search, so that controls can ask in each frame.
    /// </summary>
    public Haste? HasteAt(Vector2 canvas) => AnyHaste.IsOver ? null : PressAt(canvas).Haste;

    /// <summary>Returns what <see cref="At"/> and <see cref="HasteAt"/> do, in one search.</summary>
    internal (Node? Node, Haste? Haste) PressAt(Vector2 canvas) => m_DrawOrder.At(Root, canvas);

    /// <summary>Ends the game, as soon as <see cref="BeforeQuitting"/> is done.</summary>
    public async void Quit()
    {
        if (m_IsAskedToQuit) return;
        m_IsAskedToQuit = true;
        foreach (var last in Delegate.EnumerateInvocationList(BeforeQuitting))
        {
            try
            {
                await last();
            }
            catch (Exception fault)
            {
                Log.Error("The game quits without having done everything.", fault);
            }
        }
        IsQuitting = true;
        Quitting.Raise();
        Host.Quit();
    }

    internal void DestroyLater(Node node)
    {
        if (!node.IsDestroyed && !m_ToDestroy.Contains(node)) m_ToDestroy.Add(node);
    }
}
