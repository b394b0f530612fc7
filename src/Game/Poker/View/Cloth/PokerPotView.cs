using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>The pot: the chips that have been gathered in the middle, and the amount of all chips put in during the hand.</summary>
public sealed class PokerPotView : Node
{
    private const float CHIP = 44;
    private const int MOST_PILES = 3;
    private const float MOVE_SECONDS = 0.25f;

    private static readonly TextLook m_TitleLook = TextLook.Light with { Top = TextLook.Soft.Top, Bottom = TextLook.Soft.Bottom };

    private readonly Label m_Title = new(Text.Key("POT"), m_TitleLook, 24) { Anchor = Anchors.Left };
    private readonly Label m_Amount = new("", TextLook.Gold, 32) { Anchor = Anchors.Left };
    private readonly Row m_Words;

    /// <summary>The place of the chips. Its origin is the left edge of the first pile, so that this pile stays where it is when others follow.</summary>
    private readonly Node m_Piles;

    /// <summary>
    /// The width of the final amount. It is used even while the label counts up to the amount, so that the text doesn't move.
    /// </summary>
    private float m_AmountWidth;

    public PokerPotView(int lowestKind)
    {
        Chips = new PokerChipsStack(lowestKind, CHIP, MOST_PILES);
        Add(m_Piles = new Node { Y = -6, Content = { Chips } });
        Add(m_Words = new Row { Pivot = Anchors.Left, Spacing = 8, Alpha = 0, Content = { m_Title, m_Amount } });
    }

    public long Amount { get; private set; }
    public PokerChipsStack Chips { get; }

    /// <param name="amount">Everything that can be won.</param>
    /// <param name="gathered">The part of the amount that lies in the middle, and no longer in front of the players.</param>
    /// <param name="instant">Whether to skip the animation.</param>
    public void Show(long amount, long gathered, bool instant)
    {
        Chips.Show(Math.Max(0, gathered), instant || gathered == 0);
        Write(amount, instant);
    }

    /// <summary>
    /// Moves the word "Pot" and the amount aside, to make room for chips that are about to be gathered. The old piles keep their room until
    /// then. Returns where on the canvas the new chips will lie.
    /// </summary>
    public Vector2 MakeRoom(long gathered, bool instant)
    {
        var piles = Chips.WidthOf(gathered);
        return ToWorld(new Vector2(Centre(Math.Max(Chips.PilesWidth, piles), instant) + piles / 2, m_Piles.Y));
    }

    /// <summary>Empties the pot, one chip after the other.</summary>
    /// <param name="interval">Seconds between one chip and the next.</param>
    public void Pay(float interval)
    {
        Chips.TakeAway(interval);
        Write(0, instant: false);
    }

    private void Write(long amount, bool instant)
    {
        var from = Amount;
        if (amount == from && !instant)
        {
            Centre(Chips.PilesWidth, instant);
            return;
        }
        Amount = amount;
        m_Words.TweenAlpha(amount > 0 ? 1 : 0, instant ? 0 : 0.2f, Ease.Linear).Replacing();
        if (amount <= 0) return;
        m_Amount.Text = Amounts.Written(amount);
        m_AmountWidth = m_Amount.PreferredSize.X;
        Centre(Chips.PilesWidth, instant || from == 0);
        m_Amount.CurrencyCountTo(from, amount, instant || from == 0 ? 0 : 0.3f, Ease.OutQuad);
    }

    /// <summary>Centres chips, word and amount as a group. Returns the group's left edge.</summary>
    private float Centre(float piles, bool instant)
    {
        var chips = piles > 0 ? piles + 20 : 0;
        var at = -(chips + m_Title.PreferredSize.X + m_Words.Spacing + m_AmountWidth) / 2;
        Chips.X = Chips.PilesWidth / 2;
        m_Piles.TweenX(at, instant ? 0 : MOVE_SECONDS, Ease.OutQuad).Replacing();
        m_Words.TweenX(at + chips, instant ? 0 : MOVE_SECONDS, Ease.OutQuad).Replacing();
        return at;
    }
}
