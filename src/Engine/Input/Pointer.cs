using System.Collections.Concurrent;
using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Input;

/// <summary>
/// Passes input events on, in order, to the nodes that they concern. A node that is pressed keeps the pointer until the release, or until
/// a drag ends the press.
/// </summary>
public sealed class Pointer
{
    private const int LEFT = 1;

    /// <summary>Canvas units that a press may move before it becomes a drag.</summary>
    private const float DRAG_DISTANCE = 12;

    /// <summary>
    /// Canvas units that a press on a control may move and still count, since not every hand is steady. A list around the control already
    /// follows the pointer after <see cref="DRAG_DISTANCE"/>.
    /// </summary>
    private const float PRESS_DISTANCE = 40;

    private const double SECONDS_BETWEEN_LOOKS = 0.1;

    /// <summary>Two presses within this time, and not too far apart, make a double click.</summary>
    internal const double DOUBLE_CLICK_SECONDS = 0.5;
    private const float DOUBLE_CLICK_DISTANCE = 24;

    private static readonly Vector2 m_Nowhere = new(float.MinValue / 4);

    private readonly Stage m_Stage;
    private readonly ConcurrentQueue<InputEvent> m_Events = new();
    private readonly AsyncLocal<(double At, Vector2 From)?> m_Asked = new();
    private Node? m_Hovered;
    private Node? m_Pressed;
    private Node? m_Dragged;
    private Node? m_Source;
    private Vector2 m_PressPlace;
    private double m_NextLook;

    /// <summary>
    /// The last press that counted or that has stopped a fast list: where it was, what it reached, when it began and in which frame it ended.
    /// </summary>
    private (Vector2 Place, PressTarget Target, double At, long Frame)? m_LastPress;

    /// <summary>Whether the press that is held now is the second one of a double click.</summary>
    private bool m_IsSecond;

    internal Pointer(Stage stage) => m_Stage = stage;

    /// <summary>The pointer's place on the canvas, or a point far outside if it has left the window.</summary>
    public Vector2 Place { get; private set; } = m_Nowhere;

    /// <summary>Whether the player holds the left mouse button. The other buttons have no effect.</summary>
    public bool IsHeld { get; private set; }

    public int Presses { get; private set; }

    /// <summary>
    /// When the player gave the input that has started the running code, in the stage's real time. This stays known after any number of
    /// awaits. Null if no input has started the code, or only a movement of the pointer.
    /// </summary>
    public double? AskedAt => m_Asked.Value?.At;

    /// <summary>Where the pointer was at that input. Far outside the canvas if no input has started the code.</summary>
    public Vector2 AskedFrom => m_Asked.Value?.From ?? m_Nowhere;

    /// <summary>
    /// Grows with everything that the player does with mouse and keys. If it stays the same, the player has done nothing.
    /// </summary>
    public long Moves { get; private set; }

    /// <summary>Whether the player has done something that the next frame will answer.</summary>
    public bool HasNews => !m_Events.IsEmpty;

    /// <summary>
    /// Whether a press at this place would be ignored, since nobody can have read yet what is there: its target is in <see cref="Haste"/>
    /// or in a list that glides past, or the press would be the second one of a double click, and the target has appeared or changed its
    /// meaning since the first.
    /// </summary>
    public bool IsTooSoon(Vector2 place)
    {
        var (under, haste) = m_Stage.PressAt(place);
        return haste is not null || IsTooSoon(place, under);
    }

    /// <summary>
    /// The node that the last press has reached. Null if there is none, if a drag has ended the press, or if the node has
    /// <see cref="IPress.Lasts"/>.
    /// </summary>
    internal Node? LastPressed => m_LastPress?.Target.What as Node;

    /// <summary>
    /// Records that a node has replaced, in this frame, the one that was pressed last. To the player both are the same, so the new one
    /// answers the next quick press, too.
    /// </summary>
    internal void PressedBefore(Node node)
    {
        if (m_LastPress is { } last) m_LastPress = last with { Target = last.Target with { What = node, CameAt = m_Stage.Time.Frame } };
    }

    /// <summary>Queues an event for the next frame. Any thread may call this.</summary>
    public void Post(InputEvent input) => m_Events.Enqueue(input);

    internal void Dispatch()
    {
        while (m_Stage.Keyboard.TryTakeEarly(out var input) || m_Events.TryDequeue(out input))
        {
            m_Stage.KeepFullFrameRate();
            if (input.Kind is not (InputKind.Move or InputKind.Leave)) m_Asked.Value = (m_Stage.Time.Real, Place);
            if (input.Kind is not InputKind.Leave) Moves++;
            // An earlier event of this frame may have changed the layout, which must be right before the next event looks for its target.
            if (input.Kind is InputKind.Down) m_Stage.Layouts.Run();
            switch (input.Kind)
            {
                case InputKind.Move: Move(m_Stage.Screen.FromPixels(input.Place)); break;
                case InputKind.Down: Press(m_Stage.Screen.FromPixels(input.Place), input.Button); break;
                case InputKind.Up: Release(m_Stage.Screen.FromPixels(input.Place), input.Button); break;
                case InputKind.Wheel: Turn(input.Place); break;
                case InputKind.Leave: Leave(); break;
                default: m_Stage.Keyboard.Handle(input); break;
            }
            if (m_Asked.Value is not null) m_Asked.Value = null;
        }
        // Nodes also appear and disappear under a resting pointer, so check regularly which node it is over.
        if (m_Stage.Time.Real < m_NextLook) return;
        m_NextLook = m_Stage.Time.Real + SECONDS_BETWEEN_LOOKS;
        Hover(new PointerEvent(Place));
    }

    private Node? Under() => m_Stage.At(Place);

    private void Move(Vector2 place)
    {
        var at = new PointerEvent(place, place - Place);
        Place = place;
        if (m_Dragged is not null)
        {
            EndPress(at);
            if (m_Dragged.AnswersInput) Notify<IDrag>(m_Dragged, at, static (node, at) => node.Drag(at));
            return;
        }
        Hover(at);
        if (m_Source is not null && Vector2.Distance(place, m_PressPlace) > DRAG_DISTANCE) BeginDrag(at);
    }

    private void Leave()
    {
        if (!IsHeld) Move(m_Nowhere);
    }

    private void Hover(in PointerEvent at)
    {
        var now = Above<IPress>(Under());
        // While a node is pressed or dragged, no other one lights up.
        if ((m_Pressed ?? m_Dragged) is not null && now != m_Pressed) now = null;
        if (now == m_Hovered) return;
        var before = m_Hovered;
        m_Hovered = now;
        Notify<IPress>(before, at, static (node, at) => node.Exit(at));
        Notify<IPress>(now, at, static (node, at) => node.Enter(at));
    }

    private void Press(Vector2 place, int button)
    {
        if (IsHeld || button != LEFT) return;
        Move(place);
        IsHeld = true;
        Presses++;
        m_PressPlace = place;
        (m_Source, var haste) = m_Stage.PressAt(place);
        m_IsSecond = IsSecond(place);
        haste?.Extend();
        var isTooSoon = haste is not null || IsTooSoon(place, m_Source);
        // Nobody has read yet what comes to rest under the pointer, so the second press of a double click must not reach it either.
        if (RushesPast(m_Source)) m_LastPress = (place, default, m_Stage.Time.Real, m_Stage.Time.Frame);
        // Any press stops the lists under it that glide on after a drag.
        foreach (var list in ScrollView.Around(m_Source)) list.Velocity = Vector2.Zero;
        // An ignored press can still become a drag, which only moves things.
        if (isTooSoon) return;
        var at = new PointerEvent(place) { IsDouble = m_IsSecond };
        var met = PressTarget.Of(m_Source);
        // A node that only covers others, such as the one between two popups, doesn't answer presses. A press on such a node isn't
        // recorded.
        if (m_Source is null || met.What is not null) m_LastPress = (place, met, m_Stage.Time.Real, m_Stage.Time.Frame);
        m_Stage.Keyboard.FocusPressed(m_Source);
        m_Pressed = Above<IPress>(m_Source);
        Notify<IPress>(m_Pressed, at, static (node, at) => node.Down(at));
    }

    /// <summary>
    /// Whether a press at this place is the second one of a double click. If frames take long, a press in the frame after the first one
    /// also counts, since the player hasn't yet seen what the first one has changed.
    /// </summary>
    private bool IsSecond(Vector2 place) => m_LastPress is { } last && Vector2.Distance(place, last.Place) < DOUBLE_CLICK_DISTANCE
        && (m_Stage.Time.Real - last.At < DOUBLE_CLICK_SECONDS || m_Stage.Time.Frame <= last.Frame + 1);

    private bool IsTooSoon(Vector2 place, Node? under)
    {
        if (RushesPast(under)) return true;
        if (!IsSecond(place) || m_LastPress is not { } last) return false;
        var now = PressTarget.Of(m_Stage.At(last.Place));
        // If the pointer has moved on to another control, the player means that one.
        return now != last.Target && now == PressTarget.Of(under);
    }

    private static bool RushesPast(Node? node) => ScrollView.Around(node).Any(static list => list.RushesPast);

    private void Turn(Vector2 notches) =>
        Notify<IWheel>(Above<IWheel>(Under()), new PointerEvent(Place, notches), static (node, at) => node.Wheel(at));

    private void BeginDrag(in PointerEvent at)
    {
        var start = new PointerEvent(m_PressPlace, at.Place - m_PressPlace);
        for (var node = Above<IDrag>(m_Source); node is not null; node = Above<IDrag>(node.Parent))
        {
            if (!Takes(node, start)) continue;
            m_Dragged = node;
            break;
        }
        m_Source = null;
        if (m_Dragged is null) return;
        EndPress(at);
        Notify<IDrag>(m_Dragged, start with { Moved = default }, static (node, at) => node.BeginDrag(at));
        Notify<IDrag>(m_Dragged, start with { Place = at.Place }, static (node, at) => node.Drag(at));
    }

    /// <summary>
    /// Ends the press because of the drag, so that it can be neither a click nor the first half of a double click. If the press is on a
    /// control inside of what is dragged, does so only after <see cref="PRESS_DISTANCE"/>.
    /// </summary>
    private void EndPress(in PointerEvent at)
    {
        var isOnControl = m_Pressed is not null && m_Pressed != Above<IPress>(m_Dragged);
        if (isOnControl && Vector2.Distance(at.Place, m_PressPlace) <= PRESS_DISTANCE) return;
        m_LastPress = null;
        var pressed = m_Pressed;
        m_Pressed = null;
        Notify<IPress>(pressed, at, static (node, at) => node.Up(at));
    }

    private void Release(Vector2 place, int button)
    {
        if (!IsHeld || button != LEFT) return;
        if (place != Place) Move(place);
        var at = new PointerEvent(place);
        var (pressed, dragged) = (m_Pressed, m_Dragged);
        (m_Pressed, m_Dragged, m_Source, IsHeld) = (null, null, null, false);
        if (pressed is not null && m_LastPress is { } last) m_LastPress = last with { Frame = m_Stage.Time.Frame };
        if (dragged is not null) Notify<IDrag>(dragged, at with { IsPress = pressed is not null }, static (node, at) => node.EndDrag(at));
        Notify<IPress>(pressed, at, static (node, at) => node.Up(at));
        // The target may also have changed its meaning while the press was held.
        var (under, haste) = m_Stage.PressAt(place);
        var isMeant = haste is null && (!m_IsSecond || m_LastPress?.Target == PressTarget.Of(under));
        if (pressed is not null && isMeant && Above<IPress>(under) == pressed) Notify<IPress>(pressed, at, static (node, at) => node.Click(at));
        Hover(at);
    }

    internal static bool Answers<T>(Node node) where T : class => node is T || node.GetComponent<T>() is not null;

    /// <summary>
    /// Returns the nearest node, from this one upwards, that answers events of this type. Nodes under one that isn't interactable don't
    /// count.
    /// </summary>
    private static Node? Above<T>(Node? node) where T : class
    {
        Node? found = null;
        for (; node is not null; node = node.Parent)
        {
            if (!node.Interactable) found = null;
            else if (found is null && Answers<T>(node)) found = node;
        }
        return found;
    }

    private static bool Takes(Node node, in PointerEvent start)
    {
        if (node is IDrag self && self.Takes(start)) return true;
        foreach (var component in node.Components)
            if (component is IDrag drag && drag.Takes(start)) return true;
        return false;
    }

    private static void Notify<T>(Node? node, in PointerEvent at, Action<T, PointerEvent> step) where T : class
    {
        if (node is null || node.IsDestroyed) return;
        if (node is T self) Guarded(self, at, step);
        for (var i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is T component) Guarded(component, at, step);
    }

    private static void Guarded<T>(T listener, in PointerEvent at, Action<T, PointerEvent> step) where T : class
    {
        try
        {
            step(listener, at);
        }
        catch (Exception fault)
        {
            Log.Error($"{listener.GetType().Name} failed at an event of the pointer.", fault);
        }
    }
}
