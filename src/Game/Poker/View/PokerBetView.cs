using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>What a bet means, shown by the colour of its amount.</summary>
public enum BetState
{
    Default,
    Fold,
    ActionNeeded,
    Bet,
    AllIn,
}

/// <summary>A player's chips in the running round, with their amount on the side of the table's middle.</summary>
public sealed class PokerBetView : Node
{
    private const float CHIP = 42;
    private const long SHORTENED_FROM = 100_000;

    private readonly PokerChipsStack m_Chips;
    private readonly Label m_Amount = new("", TextLook.Plain, 24);
    private readonly Frame m_Box;
    private bool m_IsTall;
    private int m_Side;

    public PokerBetView(int lowestKind)
    {
        m_Chips = new PokerChipsStack(lowestKind, CHIP);
        m_Box = new Frame("ui/label") { Content = { m_Amount } };
        Add(m_Chips);
        Add(m_Box);
        Active = false;
    }

    public long Amount { get; private set; }
    public BetState State { get; private set; }

    /// <summary>On which side of the table it lies; in tall windows the amount stands under the chips.</summary>
    public void Place(int side, bool isTall)
    {
        (m_Side, m_IsTall) = (side, isTall);
        PlaceAmount();
    }

    public void Show(long amount, BetState state, bool instant)
    {
        if (amount != Amount) m_Chips.Show(amount, instant);
        Amount = amount;
        m_Amount.Text = Amounts.FormatNumber(amount, SHORTENED_FROM);
        m_Box.Alpha = 1;
        SetState(state);
        PlaceAmount();
        Active = amount > 0;
    }

    public void SetState(BetState state)
    {
        State = state;
        m_Amount.Colour = state switch
        {
            BetState.Fold => "#999999",
            BetState.Bet => "#59F55E",
            BetState.AllIn => "#FF1A21",
            _ => Colour.White,
        };
    }

    public void Hide()
    {
        (Active, Amount) = (false, 0);
        m_Chips.Show(0, instant: true);
    }

    /// <summary>The chips are pushed away; their amount doesn't go with them.</summary>
    public void FadeAmount() => m_Box.TweenAlpha(0, 0.15f);

    private void PlaceAmount()
    {
        var width = m_Amount.PreferredSize.X + 30;
        m_Box.Size = new Vector2(width, 40);
        m_Box.Position = m_IsTall ? new Vector2(0, -44) : new Vector2(-m_Side * (m_Chips.PilesWidth / 2 + 14 + width / 2), -2);
    }
}
