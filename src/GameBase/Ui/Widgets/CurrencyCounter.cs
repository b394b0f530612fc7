using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Shows an amount that the player owns. If the amount rises, the counter counts up to it. If it falls, the counter shows the new amount
/// immediately.
/// </summary>
public class CurrencyCounter : Node
{
    private const float SHORTEST_COUNT = 0.6f, LONGEST_COUNT = 1.2f;
    private const float BOUNCE = 1.11f;

    /// <summary>The icon takes up the left end, so the amount is moved to the right by this distance.</summary>
    private const float BESIDE_ICON = 20;

    private static readonly TextLook m_TooLittle = TextLook.Gold with { Name = "TooLittle", Top = "#FF9C8C", Bottom = "#FF3B2E" };

    private readonly Image m_Icon;
    private readonly Image m_Flash;
    private readonly Image m_Glow = new("fx/glow", 520) { Active = false, Light = true, Tint = "#FFC65A99", Scaling = Scaling.Stretched };
    private readonly Label m_Amount = new("", TextLook.Gold, 32) { Name = "Amount", X = BESIDE_ICON };
    private long m_Aim;
    private long m_Shown;
    private long m_From;

    public CurrencyCounter(string icon, float width)
    {
        Size = new Vector2(width, 62);
        m_Glow.Size = new Vector2(520, 208);
        m_Flash = new Image(icon, 84) { Light = true, Alpha = 0 };
        m_Icon = new Image(icon, 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 14, Content = { m_Flash } };
        m_Amount.MaxWidth = width - 88;
        Add(m_Glow);
        Add(new Frame("ui/hud_counter") { Stretch = 0 });
        Add(m_Icon);
        Add(m_Amount);
        AddComponent(Touch = new PointerEvents { Entered = _ => Hop() });
    }

    protected PointerEvents Touch { get; }

    /// <summary>Whether the counter hasn't reached its final amount yet.</summary>
    public bool IsCounting => m_Shown != m_Aim;

    /// <summary>The icon, where flying rewards land.</summary>
    public Node Icon => m_Icon;

    /// <summary>Whether the counter is shown above popups and their shade.</summary>
    public virtual bool IsLifted { set => Layer = value ? UiLayers.Effects : null; }

    /// <summary>Whether the amount is shown in red, because the player needs more than they have.</summary>
    public virtual bool IsTooLittle { set => m_Amount.Look = value ? m_TooLittle : TextLook.Gold; }

    public void Show(long amount)
    {
        Tween.Kill(this);
        m_Aim = amount;
        Write(amount);
    }

    /// <summary>
    /// Counts up to the amount from the number that is visible at the moment. If the player has spent something, the new amount is shown
    /// immediately, even while the counter is still counting up.
    /// </summary>
    public void CountTo(long amount)
    {
        if (amount == m_Aim) return;
        if (amount <= m_Shown || amount < m_Aim)
        {
            Show(amount);
            return;
        }
        Tween.Kill(this);
        (m_From, m_Aim) = (m_Shown, amount);
        var seconds = Math.Clamp(SHORTEST_COUNT + MathF.Log10(amount - m_Shown) * 0.08f, SHORTEST_COUNT, LONGEST_COUNT);
        Tween.Count(m_Shown, amount, seconds, Write, Ease.OutQuad).Of(this).OnComplete(Bounce);
    }

    /// <summary>Changes the final amount of a count that is running. The count starts again from its first number.</summary>
    protected void Recount(long amount)
    {
        if (IsCounting && amount != m_Aim)
        {
            Show(m_From);
            CountTo(amount);
        }
    }

    /// <summary>Makes the counter glow above popups until the last piece of a flying reward has landed.</summary>
    public void Await() => IsLifted = m_Glow.Active = true;

    /// <summary>Lets the icon jump because a piece of a flying reward has landed.</summary>
    /// <param name="isLast">Whether no more pieces will follow.</param>
    public void Catch(bool isLast)
    {
        m_Icon.AnimateParticleReachedEnd(m_Flash);
        if (isLast) m_Glow.Active = false;
    }

    /// <summary>Moves the amount to the left, to make room for another control at the right end.</summary>
    public void LeaveRoom(float width) => (m_Amount.X, m_Amount.MaxWidth) = (BESIDE_ICON - width / 2, Size.X - 88 - width);

    private void Hop()
    {
        Tween.Kill(m_Icon);
        m_Icon.Scale = Vector2.One;
        m_Icon.TweenScale(1.12f, 0.1f, Ease.OutQuad).OnComplete(() => m_Icon.TweenScale(1, 0.3f, Ease.OutBack));
    }

    private void Write(long amount)
    {
        m_Shown = amount;
        m_Amount.ShowAmount(amount);
    }

    private void Bounce()
    {
        m_Amount.Scale = new Vector2(BOUNCE);
        m_Amount.TweenScale(1, 0.2f, Ease.OutQuad);
    }
}
