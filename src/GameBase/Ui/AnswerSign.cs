using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Http;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Shows a spinner where the player has pressed, if what they wait for takes longer than a moment and no other spinner is visible. While
/// they wait for several things, it stands at the latest one. It is hidden while another window lies there, and ends when the player has to
/// act at a table. If their last press was longer ago, it stands in the middle, and only for what <see cref="WaitAnyway"/> names.
/// </summary>
internal sealed class AnswerSign : Node, IUpdate
{
    private const double SHOWN_AFTER = 0.6;

    private const double SECONDS_BETWEEN_LOOKS = 0.25;

    /// <summary>A request gets a spinner only if it is sent within this many seconds after a press.</summary>
    private const double LATEST = 1;

    private readonly Node m_Wheel = new() { Active = false, Content = { new Image("fx/glow", 150) { Tint = "#0B1526" }, new Loader(60) } };
    private readonly List<Awaited> m_Awaited = [];
    private double m_NextLook;
    private double m_PressedAt;
    private int m_Presses;
    private bool m_WasCalled;

    public AnswerSign()
    {
        Stretch = 0;
        Add(m_Wheel);
    }

    private static double Now => Stage.Current.Time.Real;

    public void Update()
    {
        FollowPresses();
        // What the player has pressed often closes when their turn begins. The spinner would then stand alone on the table.
        var wasCalled = m_WasCalled;
        m_WasCalled = PopupManager.Instance.IsCalled;
        if (m_WasCalled && !wasCalled) m_Awaited.Clear();
        if (!m_Wheel.Active && m_Awaited.Count == 0) return;
        if (m_Awaited.RemoveAll(static one => one.Answer.IsCompleted) == 0 && Now < m_NextLook && m_Awaited.Count > 0) return;
        m_NextLook = Now + SECONDS_BETWEEN_LOOKS;
        var latest = m_Awaited.FindLast(static one => Now >= one.ShownAt);
        m_Wheel.Active = latest?.IsInSight() == true
            && !Stage.Current.Root.Find<Loader>().Any(loader => loader.Parent != m_Wheel && loader.IsActiveInTree && IsVisible(loader));
        if (latest is not null) m_Wheel.Position = latest.Place;
    }

    protected override void OnEnable() => Hear(ExternalCommunicationEvents.OnAsked, Wait);

    /// <summary>Whether the node and everything around it is in sight. A waiting button may have slid out of the window with its spinner.</summary>
    private static bool IsVisible(Node node) => node.IsInSight && (node.Parent is null || IsVisible(node.Parent));

    private void FollowPresses()
    {
        if (m_Presses != Stage.Current.Pointer.Presses) (m_Presses, m_PressedAt) = (Stage.Current.Pointer.Presses, Now);
    }

    /// <summary>Shows the spinner until the task has ended, if the player has just asked for it.</summary>
    public void Wait(Task answer)
    {
        if (!IsAsked()) return;
        // Players who use the keyboard may have the pointer outside the window. The spinner then appears in the middle.
        var from = Stage.Current.Pointer.AskedFrom;
        m_Awaited.Add(new Awaited(answer, Box.Contains(from) ? from : default, Now + SHOWN_AFTER));
    }

    /// <summary>
    /// Shows the spinner until the task has ended, even if the player's last press was longer ago. It then disappears with the window in which
    /// they wait.
    /// </summary>
    public void WaitAnyway(Task answer)
    {
        if (IsAsked())
        {
            Wait(answer);
            return;
        }
        var awaited = new Awaited(answer, default, Now + SHOWN_AFTER);
        awaited.NoteWindow();
        m_Awaited.Add(awaited);
    }

    /// <summary>Whether the player has just pressed what has started the running code.</summary>
    private bool IsAsked()
    {
        FollowPresses();
        // AskedAt is the time of the press that has started the running code. If that code has asked the player a question since then, the
        // press that answered the question is later, and its time counts.
        return Stage.Current.Pointer.AskedAt is { } asked && Now - Math.Max(asked, m_PressedAt) <= LATEST;
    }

    /// <summary>Something that the player waits for after a press.</summary>
    private sealed record Awaited(Task Answer, Vector2 Place, double ShownAt)
    {
        /// <summary>
        /// The window in which the spinner appears; null for none. After a press, set only when it appears, as the press often closes a window.
        /// </summary>
        private (Node? Window, bool IsSet) m_At;

        public bool IsInSight()
        {
            if (!m_At.IsSet) NoteWindow();
            return WindowThere() == m_At.Window;
        }

        public void NoteWindow() => m_At = (WindowThere(), true);

        private Node? WindowThere()
        {
            var window = Stage.Current.At(Place);
            while (window is { IsWindow: false }) window = window.Parent;
            return window;
        }
    }
}
