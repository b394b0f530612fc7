using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A speech balloon that explains something. The node's position is the tip of the balloon's tail. The next press anywhere closes the
/// balloon and has no other effect. Escape closes it, too.
/// </summary>
public class InfoBalloon : Node, IKeepsState
{
    private const float SECONDS = 0.33f, PART_SECONDS = 0.3f, SECONDS_BETWEEN_PARTS = 0.05f;

    private readonly Node m_Said = new Column { Spacing = 22 };
    private readonly BalloonPaper m_Balloon;
    private readonly bool m_LeansLeft, m_Hangs;
    private bool m_IsOpen, m_HangsNow;
    private IDisposable? m_Escape;

    /// <param name="leansLeft">Whether most of the balloon is to the left of its tail.</param>
    /// <param name="hangs">
    /// Whether the balloon is below its tail. If there is only room on the opposite side of the tail, the balloon goes there.
    /// </param>
    public InfoBalloon(bool leansLeft = false, bool hangs = false)
    {
        (Active, m_LeansLeft, m_Hangs) = (false, leansLeft, hangs);
        m_Balloon = new BalloonPaper(m_Said, new Edges(36, 28), leansLeft, hangs);
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Hide() } } });
        Add(m_Balloon);
    }

    public void Show(Text title, Node content)
    {
        foreach (var earlier in m_Said.Children) earlier.Active = false;
        m_Said.Clear();
        Say(new Label(title, TextLook.DarkBold, 32), SECONDS / 2);
        Say(content, SECONDS / 2 + SECONDS_BETWEEN_PARTS);
        Tween.Kill(m_Balloon);
        Active = m_IsOpen = true;
        m_Balloon.ArrangeNow();
        m_HangsNow = m_Hangs != (!HasRoom(m_Hangs) && HasRoom(!m_Hangs));
        m_Balloon.Turn(m_LeansLeft, m_HangsNow);
        (m_Balloon.Scale, m_Balloon.Alpha) = (Vector2.Zero, 1);
        m_Balloon.TweenScale(1, SECONDS, Ease.OutBack);
    }

    /// <summary>Adds a part of the explanation, which appears while the balloon opens.</summary>
    private void Say(Node part, float after)
    {
        m_Said.Add(part);
        (part.Scale, part.Alpha) = (Vector2.Zero, 0);
        part.TweenScale(1, PART_SECONDS, Ease.OutBack).Delay(after);
        part.TweenAlpha(1, PART_SECONDS, Ease.Linear).Delay(after);
    }

    /// <summary>Whether the whole balloon fits into the window on this side of its tail.</summary>
    private bool HasRoom(bool hangs)
    {
        var end = ToWorld(new Vector2(0, (hangs ? -1 : 1) * m_Balloon.Reach)).Y;
        return Math.Abs(end) <= Stage.Current.Screen.Canvas.Y / 2;
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(Hide);
    protected override void OnDisable() => m_Escape?.Dispose();

    public void Hide()
    {
        if (!m_IsOpen) return;
        m_IsOpen = false;
        Tween.Kill(m_Balloon);
        m_Balloon.TweenAlpha(0, 0.1f).Delay(0.1f);
        m_Balloon.TweenScale(0, 0.2f, Ease.InBack).OnComplete(() => Active = false);
    }

    /// <summary>Shows the text of the balloon that was open before its popup was redrawn, in the same place.</summary>
    void IKeepsState.Succeed(Node before)
    {
        var earlier = (InfoBalloon)before;
        if (!earlier.m_IsOpen) return;
        foreach (var said in earlier.m_Said.Children.Where(static said => said.Active).ToArray()) m_Said.Add(said);
        Active = m_IsOpen = true;
        (Position, m_HangsNow) = (earlier.Position, earlier.m_HangsNow);
        m_Balloon.Turn(m_LeansLeft, m_HangsNow);
    }
}
