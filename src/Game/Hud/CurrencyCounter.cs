using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud;

/// <summary>An amount that the player owns. It counts up when something arrives, and is at once what it is when he pays.</summary>
public sealed class CurrencyCounter : Node
{
    private const float LONGEST_COUNT = 1.2f;

    private readonly Image m_Icon;
    private readonly Label m_Amount = new("", TextLook.Gold, 32) { Anchor = Anchors.Left, X = 64 };
    private long m_Shown;

    public CurrencyCounter(string icon, float width)
    {
        Size = new Vector2(width, 62);
        m_Icon = new Image(icon, 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 14 };
        m_Amount.MaxWidth = width - 88;
        Add(new Frame("ui/hud_counter") { Stretch = 0 });
        Add(m_Icon);
        Add(m_Amount);
    }

    /// <summary>Where flying things arrive.</summary>
    public Node Icon => m_Icon;

    public void Show(long amount)
    {
        Tween.Kill((m_Amount, nameof(CountUps.CurrencyCountTo)));
        m_Shown = amount;
        m_Amount.Text = Amounts.StringFormatCurrencyWithoutSymbol(amount);
    }

    public void Follow(long amount)
    {
        if (amount == m_Shown) return;
        if (amount < m_Shown)
        {
            Show(amount);
            return;
        }
        var seconds = Math.Clamp(0.6f + (float)Math.Log10(amount - m_Shown) * 0.08f, 0.6f, LONGEST_COUNT);
        m_Amount.CurrencyCountTo(m_Shown, amount, seconds, Ease.OutQuad);
        m_Icon.AnimateParticleReachedEnd();
        m_Shown = amount;
    }
}
