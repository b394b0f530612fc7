using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>An amount that pops up, rises and disappears.</summary>
public sealed class RewardTextAnimation : Node
{
    /// <summary>Seconds for which amounts are visible. A few words need longer to be read.</summary>
    public const float USUAL = 1.5f;

    private const float RISE = 60, RISES = 1, FADES = 0.15f;

    private readonly Label m_Amount;

    public RewardTextAnimation(Text amount, float size) => Add(m_Amount = new Label(amount, TextLook.Hero, size));

    /// <summary>Whether the text rises before it disappears.</summary>
    public bool Rises { private get; init; } = true;

    public Text Amount { set => m_Amount.Text = value; }
    public float WidthOfText => m_Amount.PreferredSize.X;

    /// <summary>Plays the animation once and then destroys the node.</summary>
    /// <param name="seconds">How long the text is visible. It only rises at the end.</param>
    public void Animate(float delay = 0, float seconds = USUAL)
    {
        (Alpha, Scale) = (0, new Vector2(0.5f));
        this.TweenAlpha(1, FADES, Ease.Linear).Delay(delay);
        this.TweenScale(1, 0.5f, Ease.OutBack).Delay(delay);
        if (Rises) this.TweenY(Y + RISE, RISES, Ease.InCirc).Delay(delay + seconds - RISES);
        this.TweenAlpha(0, FADES, Ease.Linear).Delay(delay + seconds - FADES).OnComplete(Destroy);
    }
}
