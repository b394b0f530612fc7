using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>What can be won: all chips put in during the hand, those that still lie before the players too.</summary>
public sealed class PokerPotView : Node
{
    private readonly PokerChipsStack m_Chips;
    private readonly Label m_Title = new(Text.Key("POT"), TextLook.Soft, 24) { Anchor = Anchors.Left };
    private readonly Label m_Amount = new("", TextLook.Gold, 32) { Anchor = Anchors.Left };

    public PokerPotView(int lowestKind)
    {
        m_Chips = new PokerChipsStack(lowestKind, 44);
        Add(m_Chips);
        Add(m_Title);
        Add(m_Amount);
        Active = false;
    }

    public long Amount { get; private set; }

    public void Show(long amount, bool instant)
    {
        if (amount == Amount) return;
        Amount = amount;
        Active = amount > 0;
        m_Amount.Text = Amounts.StringFormatCurrencyWithoutSymbol(amount);
        m_Chips.Show(amount, instant);
        Gather();
    }

    /// <summary>Chips, word and amount stand together in the middle.</summary>
    private void Gather()
    {
        var (chips, title, amount) = (m_Chips.PilesWidth, m_Title.PreferredSize.X, m_Amount.PreferredSize.X);
        var at = -(chips + 20 + title + 12 + amount) / 2;
        m_Chips.Position = new Vector2(at + chips / 2, -6);
        m_Title.X = at + chips + 20;
        m_Amount.X = m_Title.X + title + 12;
    }
}
