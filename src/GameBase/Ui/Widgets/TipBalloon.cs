using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A small speech balloon with a message about another element. The balloon grows out of its tail and shrinks back into it. The node's
/// position is the tip of the tail.
/// </summary>
public sealed class TipBalloon : Node, IPress
{
    /// <summary>The greatest width of the text, unless <see cref="MaxWidth"/> is changed.</summary>
    public const float WIDEST = 420;

    private const float SECONDS_BEFORE_REMINDER = 1.5f;

    /// <summary>How long a reminder is visible: so many seconds for each of its words, within these limits.</summary>
    private const float SECONDS_FOR_A_WORD = 0.5f, SHORTEST_REMINDER = 3, LONGEST_REMINDER = 7;

    private readonly Label m_Text;
    private readonly BalloonPaper m_Balloon;
    private Action? m_OnClickAction;

    public TipBalloon(bool leansLeft = false, bool hangs = false)
    {
        LeansLeft = leansLeft;
        Active = false;
        m_Text = new Label("", TextLook.DarkBold, 26) { Name = "Message", MaxWidth = WIDEST, Wraps = true };
        Add(m_Balloon = new BalloonPaper(m_Text, new Edges(28, 20), leansLeft, hangs));
    }

    /// <summary>Whether most of the balloon was to the left of its tail when it was created.</summary>
    public bool LeansLeft { get; }

    /// <inheritdoc cref="BalloonPaper.Turn"/>
    public void Turn(bool leansLeft, bool hangs, bool points = true) => m_Balloon.Turn(leansLeft, hangs, points);

    /// <summary>Whether the balloon would cover something that can be pressed. Then <see cref="Remind"/> shows nothing.</summary>
    public bool IsInTheWay { get; set; }

    /// <summary>The greatest width of the text. Longer texts wrap.</summary>
    public float MaxWidth { get => m_Text.MaxWidth; set => m_Text.MaxWidth = value; }

    /// <summary>Whether the balloon is visible or growing.</summary>
    public bool IsAnimating { get; private set; }

    /// <param name="text">The message.</param>
    /// <param name="onClick">
    /// Called when the player presses the balloon, which then closes first. If null, the balloon ignores presses.
    /// </param>
    /// <param name="delay">Seconds until the balloon appears.</param>
    /// <param name="displayTime">Seconds for which the balloon is visible. -1 if it stays until it is pressed or hidden.</param>
    public void Show(Text text, Action? onClick = null, float delay = 0, float displayTime = -1) => Show(text, onClick, Appear(delay, displayTime));

    /// <summary>
    /// Shows a message for as long as it takes to read it, as soon as the player has nothing else to read or answer. For messages that the
    /// player hasn't asked for.
    /// </summary>
    /// <param name="isTrue">Whether the message is still true. If not, the balloon doesn't appear, or disappears early.</param>
    /// <param name="said">Called when the balloon appears.</param>
    public void Remind(Text text, Action? onClick = null, Func<bool>? isTrue = null, Action? said = null) =>
        Show(text, onClick, AppearWhenFree(isTrue, said));

    private void Show(Text text, Action? onClick, IEnumerator appear)
    {
        Hide();
        m_OnClickAction = onClick;
        m_Balloon.Body.MeetsPointer = onClick is not null;
        m_Text.Text = text;
        Active = true;
        if (!IsActiveInTree) return;
        // The routine begins only in the next frame. Until then, the whole balloon would be visible.
        Alpha = 0;
        Run(appear);
    }

    public void Hide()
    {
        if (Attention.Latest == this) Attention.Latest = null;
        IsAnimating = false;
        Active = false;
        Tween.Kill(this);
        Tween.Kill(m_Text);
    }

    /// <summary>When a parent becomes inactive, the balloon closes. It doesn't appear again together with the parent.</summary>
    protected override void OnDisable() => Hide();

    void IPress.Click(in PointerEvent at)
    {
        var action = m_OnClickAction;
        Hide();
        action?.Invoke();
    }

    private IEnumerator AppearWhenFree(Func<bool>? isTrue, Action? said)
    {
        Alpha = 0;
        yield return new Seconds(SECONDS_BEFORE_REMINDER);
        yield return new Until(static () => Attention.IsFreeFor(Unasked.Reminder));
        if (IsInTheWay || isTrue?.Invoke() == false)
        {
            Hide();
            yield break;
        }
        said?.Invoke();
        Attention.Latest = this;
        var words = m_Text.Shown.Split(' ').Length;
        yield return Appear(0, -1);
        // While a popup darkens the message, the time to read it stands still. The balloon is hidden then, since the popup may cover half of it.
        var isLit = true;
        for (var left = Math.Clamp(words * SECONDS_FOR_A_WORD, SHORTEST_REMINDER, LONGEST_REMINDER); left > 0 && !Attention.IsReadingOther(this);)
        {
            yield return null;
            if (isLit != Attention.IsScreenLit)
            {
                isLit = !isLit;
                this.TweenAlpha(isLit ? 1 : 0, 0.1f, Ease.Linear).Replacing();
            }
            if (!isLit) continue;
            left -= Stage.Current.Time.Delta;
            if (isTrue?.Invoke() == false) break;
        }
        yield return Disappear();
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
        yield return Disappear();
    }

    private IEnumerator Disappear()
    {
        m_Text.TweenAlpha(0, 0.05f, Ease.Linear).Delay(0.05f);
        this.TweenAlpha(0, 0.1f, Ease.Linear);
        yield return Until(this.TweenScale(0, 0.15f, Ease.InCubic));
        Hide();
    }

    private static Until Until(Tween tween) => new(() => tween.IsOver);
}
