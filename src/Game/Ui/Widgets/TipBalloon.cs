using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>
/// Says one line beside the element to which it belongs: springs out of its tail, and back into it. The node's place is the tip of the
/// tail, and the balloon stands above it.
/// </summary>
public sealed class TipBalloon : Node, IPress
{
    private const float TAIL_HEIGHT = 30;

    /// <summary>From the balloon's side to the tip of its tail.</summary>
    private const float TAIL_FROM_SIDE = 36;

    private readonly Label m_Text;
    private readonly Frame m_Paper;
    private readonly Image m_Tail;
    private Action? m_OnClickAction;

    public TipBalloon(bool leansLeft = false)
    {
        Active = false;
        m_Text = new Label("", TextLook.DarkBold, 26) { Name = "Message", MaxWidth = 420, Wraps = true };
        m_Tail = new Image("ui/balloon_tail", 44) { Scale = new Vector2(leansLeft ? -1 : 1, 1) };
        m_Paper = new Frame("ui/balloon") { Content = { m_Text } };
        Add(m_Paper);
        Add(m_Tail);
        LeansLeft = leansLeft;
    }

    /// <summary>Whether most of the balloon stands to the left of its tail, for elements near the right edge.</summary>
    public bool LeansLeft { get; }

    /// <summary>Widest that a line becomes.</summary>
    public float MaxWidth { get => m_Text.MaxWidth; set => m_Text.MaxWidth = value; }

    /// <summary>From the moment it appears until it is hidden.</summary>
    public bool IsAnimating { get; private set; }

    /// <param name="text">What it says.</param>
    /// <param name="onClick">What a press on it does, before it hides.</param>
    /// <param name="delay">Seconds until it appears.</param>
    /// <param name="displayTime">Seconds for which it stays; -1 until somebody hides it.</param>
    public void Show(Text text, Action? onClick = null, float delay = 0, float displayTime = -1)
    {
        Hide();
        m_OnClickAction = onClick;
        m_Paper.MeetsPointer = onClick is not null;
        m_Text.Text = text;
        Fit();
        Active = true;
        if (IsActiveInTree) Run(Appear(delay, displayTime));
    }

    /// <summary>Exchanges the line while the balloon stays as it is.</summary>
    public void Change(Text text)
    {
        m_Text.Text = text;
        Fit();
    }

    public void Hide()
    {
        IsAnimating = false;
        Active = false;
        Tween.Kill(this);
        Tween.Kill(m_Text);
    }

    /// <summary>A parent that is switched off takes the balloon with it.</summary>
    protected override void OnDisable() => Hide();

    void IPress.Click(in PointerEvent at)
    {
        var action = m_OnClickAction;
        Hide();
        action?.Invoke();
    }

    private void Fit()
    {
        m_Paper.Size = m_Text.PreferredSize + new Vector2(56, 40);
        var aside = m_Paper.Size.X / 2 - TAIL_FROM_SIDE;
        m_Paper.Position = new Vector2(LeansLeft ? -aside : aside, TAIL_HEIGHT + m_Paper.Size.Y / 2);
        m_Tail.Position = new Vector2(LeansLeft ? -8 : 8, TAIL_HEIGHT - 11);
    }

    private IEnumerator Appear(float delay, float displayTime)
    {
        (Alpha, m_Text.Alpha) = (0, 0);
        if (delay > 0) yield return new Seconds(delay);
        IsAnimating = true;
        Scale = new Vector2(0.3f, 0.5f);
        this.TweenAlpha(1, 0.1f, Ease.Linear);
        yield return Until(this.TweenScale(new Vector2(0.3f, 1), 0.1f, Ease.OutBack));
        m_Text.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.15f);
        yield return Until(this.TweenScale(1, 0.2f, Ease.OutBack));
        if (displayTime <= -1) yield break;
        yield return new Seconds(displayTime);
        m_Text.TweenAlpha(0, 0.05f, Ease.Linear).Delay(0.05f);
        this.TweenAlpha(0, 0.1f, Ease.Linear);
        yield return Until(this.TweenScale(0, 0.15f, Ease.InCubic));
        Hide();
    }

    private static Until Until(Tween tween) => new(() => tween.IsOver);
}
