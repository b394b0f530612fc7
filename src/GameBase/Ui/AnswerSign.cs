using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Ui;

/// <summary>
/// Shows a spinner where the player has pressed, if the server's answer takes longer than a moment and no other spinner is visible. The
/// spinner disappears when the answer has arrived, at the next press, or when the player has to act at a table.
/// </summary>
internal sealed class AnswerSign : Node, IUpdate
{
    private const double SHOWN_AFTER = 0.6;

    private const double SECONDS_BETWEEN_LOOKS = 0.25;

    /// <summary>A request gets a spinner only if it is sent within this many seconds after a press.</summary>
    private const double LATEST = 1;

    private readonly Node m_Wheel = new() { Active = false, Content = { new Image("fx/glow", 150) { Tint = "#0B1526" }, new Loader(60) } };
    private Task? m_Answer;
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
        if (m_WasCalled && !wasCalled) End();
        if (m_Answer is null) return;
        if (m_Answer.IsCompleted)
        {
            End();
            return;
        }
        if (Now < m_NextLook) return;
        m_NextLook = Now + SECONDS_BETWEEN_LOOKS;
        m_Wheel.Active = !Stage.Current.Root.Find<Loader>().Any(loader => loader.Parent != m_Wheel && loader.IsActiveInTree && IsVisible(loader));
    }

    protected override void OnEnable() => Hear(ExternalCommunicationEvents.OnAsked, Wait);

    /// <summary>Whether the node and everything around it is in sight. A waiting button may have slid out of the window with its spinner.</summary>
    private static bool IsVisible(Node node) => node.IsInSight && (node.Parent is null || IsVisible(node.Parent));

    private void FollowPresses()
    {
        if (m_Presses == Stage.Current.Pointer.Presses) return;
        (m_Presses, m_PressedAt) = (Stage.Current.Pointer.Presses, Now);
        End();
    }

    private void Wait(Task answer)
    {
        FollowPresses();
        // AskedAt is the time of the press that has started the running code. If that code has asked the player a question since then, the
        // press that answered the question is later, and its time counts.
        if (Stage.Current.Pointer.AskedAt is not { } asked || Now - Math.Max(asked, m_PressedAt) > LATEST) return;
        var place = Stage.Current.Pointer.Place;
        End();
        (m_Answer, m_NextLook) = (answer, Now + SHOWN_AFTER);
        // Players who use the keyboard may have the pointer outside the window. The spinner then appears in the middle.
        m_Wheel.Position = Box.Contains(place) ? place : default;
    }

    private void End()
    {
        m_Answer = null;
        m_Wheel.Active = false;
    }
}
