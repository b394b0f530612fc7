using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Input;

/// <summary>A node that can have the keyboard's focus.</summary>
public interface IFocus
{
    bool CanFocus { get; }

    /// <summary>Whether Tab reaches the node only after all others, because the player seldom needs it.</summary>
    bool ComesLast => false;
    void Focus(bool byKey) { }
    void Blur() { }

    /// <summary>Handles a key. Returns whether it had an effect, so that nothing else answers it.</summary>
    bool KeyDown(in InputEvent key) => false;
}

/// <summary>A node in which the player writes. It also gets the focus when it is pressed.</summary>
public interface ITextInput : IFocus
{
    void Type(string text);
}

/// <summary>Passes keys and text to the focused node, moves the focus with Tab, and lets the latest listener answer Escape.</summary>
public sealed class Keyboard
{
    /// <summary>Seconds without a key after which the player is no longer typing.</summary>
    private const double TYPING_PAUSE = 0.5;

    /// <summary>Seconds for which keys wait for a text field that is about to open.</summary>
    private const double LONGEST_WAIT = 1;

    private readonly Stage m_Stage;
    private readonly List<EscapeListener> m_Escape = [];

    /// <summary>
    /// The places to which Tab returns, the latest last: in lists and windows under a popup, and where a press has removed the control.
    /// </summary>
    private readonly List<Place> m_Earlier = [];

    /// <summary>The place of the focused control.</summary>
    private Place m_Place;

    /// <summary>What the player has typed for a text field that hasn't opened yet, the earliest first.</summary>
    private readonly List<InputEvent> m_Early = [];

    /// <summary>Until when <see cref="m_Early"/> waits for the field. Null if no field is about to open.</summary>
    private double? m_WaitsUntil;

    /// <summary>When the player last typed into a text field, or went on typing after the field had lost the focus.</summary>
    private double m_TypedAt = double.NegativeInfinity;

    /// <summary>When the last Enter or Space was taken by a control or has raised <see cref="ContinuePressed"/>.</summary>
    private double m_WentOnAt = double.NegativeInfinity;

    /// <summary>The target of the last Enter or Space, and when the key was pressed.</summary>
    private (PressTarget Target, double At) m_LastPress;

    internal Keyboard(Stage stage) => m_Stage = stage;

    public Node? Focused { get; private set; }

    /// <summary>Whether the cursor is in a text field.</summary>
    public bool IsWriting => Focused is ITextInput;

    /// <summary>Whether the focused node got the focus by Tab, and so has a ring.</summary>
    public bool IsFocusedByKey { get; private set; }

    /// <summary>Whether a node has to draw its <see cref="FocusRing"/>.</summary>
    public bool Marks(Node node) => IsFocusedByKey && node == Focused;

    /// <summary>Raised for keys that nothing else has answered.</summary>
    public readonly Event<InputEvent> Unanswered = new();

    /// <summary>
    /// Raised with text that the player types while no text field has the focus. A listener that opens a field for it calls
    /// <see cref="AwaitField"/>.
    /// </summary>
    public readonly Event<string> Unwritten = new();

    /// <summary>
    /// Raised when Enter or Space goes down and no control has taken it. Not raised by a held key, by the second of two quick presses, or
    /// while the player is still typing.
    /// </summary>
    public readonly Event ContinuePressed = new();

    /// <summary>
    /// Calls <paramref name="answer"/> on Escape until the result is disposed of. If there are several listeners, only the latest one is
    /// called.
    /// </summary>
    public IDisposable OnEscape(Action answer)
    {
        var listener = new EscapeListener(this, answer);
        m_Escape.Add(listener);
        return listener;
    }

    /// <summary>Does what the Escape key does. Returns false if there is no listener.</summary>
    public bool Escape()
    {
        if (m_Escape.Count == 0) return false;
        m_Escape[^1].Answer();
        return true;
    }

    /// <summary>
    /// Keeps the text for which <see cref="Unwritten"/> is being raised, and all keys after it, for a text field that is about to open. The
    /// field gets them in their order as soon as it has the focus. If none does within a second, they are dropped.
    /// </summary>
    public void AwaitField() => m_WaitsUntil = m_Stage.Time.Real + LONGEST_WAIT;

    public void Focus(Node? node, bool byKey = false)
    {
        if (node == Focused) return;
        var before = Focused;
        m_Earlier.RemoveAll(place => place.IsGone || place.Node == before);
        if (before is not null && !byKey && (m_Place.Window is not null || ListsAround(before).Any())) m_Earlier.Add(m_Place);
        Focused = node is IFocus { CanFocus: true } ? node : null;
        // A control that replaces another one may get the focus before it has its place.
        if (Focused is { IsActiveInTree: true }) m_Place = Place.Of(Focused);
        IsFocusedByKey = Focused is not null && byKey;
        (before as IFocus)?.Blur();
        (Focused as IFocus)?.Focus(byKey);
    }

    /// <summary>
    /// Moves the focus to the next or previous node that the pointer could press. Lists scroll to their controls immediately. When a popup
    /// over a list or another window has closed, the focus first returns to the control that had it before. When a press has removed the
    /// focused control, Tab reaches the one that is now nearest to its place, such as the same button of the next row.
    /// </summary>
    public void FocusNext(bool backwards = false)
    {
        for (var i = m_Earlier.Count - 1; Focused is null && i >= 0; i--)
        {
            if (Return(m_Earlier[i]) is not { } before) continue;
            m_Earlier.RemoveAt(i);
            Focus(before, byKey: true);
            return;
        }
        var all = m_Stage.Root.Find<Node>().Where(CanAnswer)
            .OrderByDescending(IsAmongFirst).ThenBy(static node => ((IFocus)node).ComesLast).ToList();
        if (Focused is not null)
        {
            // Controls that act on a choice follow it.
            var acting = all.ToLookup(ChoiceBefore);
            all = [.. acting[null].SelectMany(node => acting[node].Prepend(node))];
        }
        if (backwards) all.Reverse();
        var at = Focused is null ? -1 : all.IndexOf(Focused);
        for (var i = 1; i <= all.Count; i++)
        {
            var next = all[(at + i) % all.Count];
            if (!Reach(next)) continue;
            Focus(next, byKey: true);
            return;
        }
    }

    /// <summary>Lets Tab return to <paramref name="after"/> instead of <paramref name="before"/>, whose place it takes.</summary>
    internal void Replace(Node before, Node after)
    {
        var index = m_Earlier.FindIndex(place => place.Node == before);
        if (index >= 0) m_Earlier[index] = m_Earlier[index] with { Node = after };
    }

    internal void FocusPressed(Node? node)
    {
        if (IsWriting && IsUnder(node, static above => above.LeavesCursor)) return;
        while (node is not null and not ITextInput { CanFocus: true }) node = node.Parent;
        Focus(node);
        m_Earlier.Clear();
    }

    /// <summary>Takes the next key that was pressed for a text field before the field had opened. False if there is none.</summary>
    internal bool TryTakeEarly(out InputEvent input)
    {
        input = default;
        if (m_WaitsUntil is { } end)
        {
            // A field that has just opened can't be reached before it has been drawn.
            var isOpen = IsWriting && IsReachable(Focused!);
            if (!isOpen && m_Stage.Time.Real < end) return false;
            if (!isOpen) m_Early.Clear();
            m_WaitsUntil = null;
        }
        if (m_Early.Count == 0) return false;
        input = m_Early[0];
        m_Early.RemoveAt(0);
        return true;
    }

    internal void Handle(in InputEvent input)
    {
        if (m_WaitsUntil is not null)
        {
            m_Early.Add(input);
            return;
        }
        // The player may have scrolled away from the focused node. Its list scrolls back, so that Tab goes on from this node. If a press has
        // ended the node's row, which may have moved to the end of its list, Tab goes on at the place of the press instead.
        if (Focused is not null && CanAnswer(Focused) && input is { Kind: InputKind.KeyDown, Key: Key.Tab }) ScrollTo(Focused);
        // A popup may have covered the focused node since it got the focus. Keys must not reach a covered node.
        if (Focused is not null && !(input.Kind == InputKind.KeyDown ? IsReachable(Focused) : Focused.AnswersInput)) Focus(null);
        if (Focused is not null) m_Place = Place.Of(Focused);
        var isTyping = IsWriting || m_Stage.Time.Real - m_TypedAt < TYPING_PAUSE;
        if (isTyping && input.Kind != InputKind.KeyUp) m_TypedAt = m_Stage.Time.Real;
        try
        {
            if (input.Kind == InputKind.Text) Type(input);
            else if (input.Kind == InputKind.KeyDown) Press(input);
        }
        catch (Exception fault)
        {
            Log.Error($"The key {input.Key} failed.", fault);
        }
    }

    private void Type(in InputEvent input)
    {
        var text = input.Text ?? "";
        if (Focused is ITextInput field)
        {
            field.Type(text);
            return;
        }
        Unwritten.Raise(text);
        // Later keys may wait already, if they were meant for a field that has closed again.
        if (m_WaitsUntil is not null) m_Early.Insert(0, input);
    }

    private void Press(in InputEvent key)
    {
        if (key.Key is Key.Enter or Key.Space)
        {
            // A held key repeats itself in text fields and sliders, but presses a button or submits a text only once.
            if (key.IsRepeated) return;
            if (Focused is not null && m_Stage.HasteAt(CentreOf(Focused)) is { } haste)
            {
                haste.Extend();
                return;
            }
            if (IsTooSoon(PressTarget.Of(Focused))) return;
        }
        if (Focused is IFocus focused && focused.KeyDown(key))
        {
            if (key.Key is Key.Enter or Key.Space) m_WentOnAt = m_Stage.Time.Real;
            return;
        }
        if (key.Key == Key.Tab) FocusNext(key.Shift);
        else if (key.Key != Key.Escape || !key.IsRepeated && !Escape()) Unanswered.Raise(key);
        if (key.Key is Key.Enter or Key.Space) GoOn();
    }

    private void GoOn()
    {
        var now = m_Stage.Time.Real;
        if (now - m_TypedAt < TYPING_PAUSE || now - m_WentOnAt < Pointer.DOUBLE_CLICK_SECONDS) return;
        m_WentOnAt = now;
        ContinuePressed.Raise();
    }

    /// <summary>
    /// Whether this is the second of two quick presses, and the first one has changed what the button does. The player can't have meant the
    /// new action, so the press is ignored, as with the pointer.
    /// </summary>
    private bool IsTooSoon(PressTarget met)
    {
        var (last, at) = m_LastPress;
        if (met.What is not null && met.What == last.What && met != last && m_Stage.Time.Real - at < Pointer.DOUBLE_CLICK_SECONDS) return true;
        m_LastPress = (met, m_Stage.Time.Real);
        return false;
    }

    /// <summary>Scrolls the lists around a node until all of it is visible, unless the lists are covered or out of sight themselves.</summary>
    private void ScrollTo(Node node)
    {
        ScrollView[] lists = [.. ListsAround(node)];
        if (lists.Length == 0 || !IsUncovered(lists[^1])) return;
        foreach (var list in lists) list.Reveal(node);
    }

    /// <summary>The lists that Tab scrolls to reach the node, from the innermost out.</summary>
    private static IEnumerable<ScrollView> ListsAround(Node node) => ScrollView.Around(node.Parent).Where(static list => list.FollowsFocus);

    private static bool IsAmongFirst(Node node) => IsUnder(node, static above => above.TakesFocusFirst);

    /// <summary>Whether the node or one above it meets a condition.</summary>
    private static bool IsUnder(Node? node, Predicate<Node> condition)
    {
        for (var above = node; above is not null; above = above.Parent)
            if (condition(above)) return true;
        return false;
    }

    /// <summary>Returns the control after which Tab reaches the node, or null if the node has its usual place.</summary>
    private static Node? ChoiceBefore(Node node)
    {
        for (var above = node; above is not null; above = above.Parent)
            if (above.TakesFocusAfter is { } choice && CanAnswer(choice)) return choice;
        return null;
    }

    private static bool CanAnswer(Node node) => node is IFocus { CanFocus: true } && node.AnswersInput;

    /// <summary>Scrolls to a node if necessary. Returns whether it can have the focus then.</summary>
    private bool Reach(Node node)
    {
        if (CanAnswer(node)) ScrollTo(node);
        return IsReachable(node);
    }

    /// <summary>
    /// Returns the control that had the focus at a place or, if it has gone, the nearest one of the same class and name in its window.
    /// </summary>
    private Node? Return(Place place)
    {
        if (place.IsGone) return null;
        if (Reach(place.Node)) return place.Node;
        if (place.Window is null || CanAnswer(place.Node)) return null;
        // Of two that are equally near, the later one comes first: the player usually works down a list.
        return place.Window.Find<Node>().Where(node => node.GetType() == place.Node.GetType() && node.Name == place.Node.Name && CanAnswer(node))
            .Reverse().OrderBy(node => MathF.Round(Vector2.Distance(place.Centre, node.ToWorld(node.Box.Centre)))).FirstOrDefault(Reach);
    }

    private static Vector2 CentreOf(Node node) => node.ToWorld(node.Box.Centre);
    private bool IsReachable(Node node) => CanAnswer(node) && IsUncovered(node);

    /// <summary>Whether the node's centre is on the screen, and a press there would reach the node or something in it.</summary>
    private bool IsUncovered(Node node)
    {
        var centre = CentreOf(node);
        if (!m_Stage.Root.Box.Contains(centre)) return false;
        var met = m_Stage.At(centre);
        while (met is not null && met != node) met = met.Parent;
        return met == node;
    }

    /// <param name="Centre">The centre of the control on the screen.</param>
    /// <param name="Window">The window that contains the control. Null if there is none.</param>
    /// <param name="CameAt">When the window appeared. If it has appeared again since then, it may ask something else.</param>
    private readonly record struct Place(Node Node, Vector2 Centre, Node? Window, long CameAt)
    {
        public bool IsGone => Window is null ? Node.IsDestroyed : !Window.IsActiveInTree || Window.CameAt != CameAt;

        public static Place Of(Node node)
        {
            var window = node.Parent;
            while (window is { IsWindow: false }) window = window.Parent;
            return new(node, node.ToWorld(node.Box.Centre), window, window?.CameAt ?? 0);
        }
    }

    private sealed class EscapeListener(Keyboard keyboard, Action answer) : IDisposable
    {
        public void Answer() => answer();
        public void Dispose() => keyboard.m_Escape.Remove(this);
    }
}
