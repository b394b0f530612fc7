using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>An amount that pops up, rises and disappears.</summary>
public sealed class RewardTextAnimation : Node
{
    private const float RISE = 60;

    private readonly Label m_Amount;

    public RewardTextAnimation(Text amount, float size) => Add(m_Amount = new Label(amount, TextLook.Hero, size));

    public float WidthOfText => m_Amount.PreferredSize.X;

    /// <summary>Plays the animation once and then destroys the node.</summary>
    public void Animate(float delay = 0)
    {
        (Alpha, Scale) = (0, new Vector2(0.5f));
        this.TweenAlpha(1, 0.15f, Ease.Linear).Delay(delay);
        this.TweenScale(1, 0.5f, Ease.OutBack).Delay(delay);
        this.TweenY(Y + RISE, 1, Ease.InCirc).Delay(delay + 0.5f);
        this.TweenAlpha(0, 0.15f, Ease.Linear).Delay(delay + 1.35f).OnComplete(Destroy);
    }
}
