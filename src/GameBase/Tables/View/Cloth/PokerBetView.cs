using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The state of a bet, which sets the colour of its amount.</summary>
public enum BetState
{
    Default,
    Fold,
    ActionNeeded,
    Bet,
    AllIn,
    Won,
    Blackjack,
    Back,
    Lost,
}

/// <summary>
/// A player's chips in the running round. Their amount is written below them, or on the side that faces the middle of the table. The chips
/// move to and from this node, which stays in its place unless open cards would cover it.
/// </summary>
public sealed class PokerBetView : Node
{
    private const float CHIP = 42;
    private const int MOST_PILES = 2;
    private const long SHORTENED_FROM = 100_000, TIGHT_FROM = 1_000;
    private const float FROM_SEAT = 0.25f, TO_POT = 0.5f;

    private readonly PokerChipsStack m_Chips, m_Moving;
    private readonly Label m_Text = new("", TextLook.Plain, 24);
    private readonly Frame m_Box;
    private bool m_IsBelow, m_IsTight;
    private int m_Side;

    /// <summary>The amount that is written beside the chips.</summary>
    private long m_Written;

    public PokerBetView(int lowestKind)
    {
        (m_Chips, m_Moving) = (new PokerChipsStack(lowestKind, CHIP, MOST_PILES), new PokerChipsStack(lowestKind, CHIP, MOST_PILES));
        m_Box = new Frame("ui/label") { Content = { m_Text }, Alpha = 0 };
        Add(m_Chips);
        Add(m_Moving);
        Add(m_Box);
    }

    public long Amount { get; private set; }
    public BetState State { get; private set; }

    /// <summary>
    /// Sets the side of the table on which the bet lies (-1 left, 1 right), and whether the amount is written below the chips.
    /// </summary>
    /// <param name="isTight">Whether other chips lie so close that amounts are already shortened from 1,000 on.</param>
    public void Place(int side, bool isBelow, bool isTight = false)
    {
        (m_Side, m_IsBelow, m_IsTight) = (side, isBelow, isTight);
        PlaceParts();
    }

    /// <summary>Moves more chips to the player's bet.</summary>
    /// <param name="amount">The whole bet, with the chips that already lie there.</param>
    /// <param name="from">The position on the canvas from which the chips come.</param>
    /// <param name="state">The new state of the bet.</param>
    /// <param name="instant">Whether to skip the animation.</param>
    public void Raise(long amount, Vector2 from, BetState state, bool instant)
    {
        Settle();
        var more = amount - Amount;
        Amount = amount;
        SetState(state);
        if (instant || more <= 0)
        {
            Settle();
            return;
        }
        m_Moving.Show(more, instant: true);
        m_Moving.Position = ToLocal(from);
        m_Moving.TweenPosition(Vector2.Zero, FROM_SEAT).OnComplete(Settle);
    }

    /// <summary>Moves some of the chips to the seat or to the pot. The other chips stay.</summary>
    public void Part(long amount, Vector2 to, bool instant)
    {
        Amount = Math.Max(0, Amount - amount);
        Settle();
        if (instant || amount <= 0) return;
        m_Moving.Show(amount, instant: true);
        m_Moving.TweenPosition(ToLocal(to), FROM_SEAT, Ease.InQuad).OnComplete(Settle);
    }

    /// <summary>Moves all chips away and fades the amount out.</summary>
    /// <param name="to">The destination on the canvas.</param>
    public void Push(Vector2 to, bool instant, float seconds = TO_POT)
    {
        Settle();
        Amount = 0;
        if (instant)
        {
            Settle();
            return;
        }
        m_Box.TweenAlpha(0, 0.15f, Ease.Linear);
        m_Chips.TweenPosition(ToLocal(to), seconds, Ease.InOutQuad).OnComplete(Settle);
    }

    public void SetState(BetState state)
    {
        State = state;
        m_Text.Colour = state switch
        {
            BetState.Fold => "#999999",
            BetState.Bet => "#59F55E",
            BetState.Won => "#FFDD4A",
            BetState.Blackjack => "#E7A0FF",
            BetState.Back => "#8CC3F2",
            BetState.AllIn or BetState.Lost => "#FF8A7E",
            _ => Colour.White,
        };
    }

    /// <summary>Ends the chips' animations and puts them where they belong.</summary>
    private void Settle()
    {
        Tween.Kill(m_Chips);
        Tween.Kill(m_Moving);
        (m_Chips.Position, m_Moving.Position) = (Vector2.Zero, Vector2.Zero);
        m_Moving.Show(0, instant: true);
        m_Chips.Show(Amount, instant: true);
        m_Written = Amount;
        m_Box.TweenAlpha(Amount > 0 ? 1 : 0, 0.12f, Ease.Linear).Replacing();
        PlaceParts();
    }

    private void PlaceParts()
    {
        m_Text.Text = Amounts.FormatNumber(m_Written, m_IsTight ? TIGHT_FROM : SHORTENED_FROM);
        var width = m_Text.PreferredSize.X + 30;
        m_Box.Size = new Vector2(width, 40);
        m_Box.Position = m_IsBelow ? new Vector2(0, -44) : new Vector2(-m_Side * (m_Chips.PilesWidth / 2 + 14 + width / 2), -2);
    }
}
