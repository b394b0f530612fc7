using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>The five table cards in the middle, and empty slots for those that are still to come.</summary>
public sealed class PokerTableCardsView : Node
{
    private const int COUNT = 5;
    private const int FLOP = 3;
    private const float WIDTH = 122;
    private const float FAN = 20;
    private const float WINNING_RISE = 8;
    private const float OTHERS_FADE = 0.45f;

    private readonly PokerCardView[] m_Cards = new PokerCardView[COUNT];
    private readonly Image[] m_Slots = new Image[COUNT];
    private readonly Vector2[] m_Spots = new Vector2[COUNT];
    private float m_Scale = 1;

    public PokerTableCardsView(Picture back)
    {
        for (var i = 0; i < COUNT; i++) Add(m_Slots[i] = new Image("table/card_slot"));
        for (var i = 0; i < COUNT; i++) Add(m_Cards[i] = new PokerCardView(WIDTH, back) { Active = false });
    }

    /// <summary>The slots on which the cards lie. They are visible even without cards.</summary>
    public IReadOnlyList<Image> Slots => m_Slots;

    public int Count { get; private set; }

    public void Place(TableLayout layout)
    {
        m_Scale = layout.CardWidth / WIDTH;
        for (var i = 0; i < COUNT; i++)
        {
            m_Spots[i] = layout.Card(i);
            m_Slots[i].Size = new Vector2(layout.CardWidth, 0);
            m_Slots[i].Position = m_Spots[i];
            Tween.Complete(m_Cards[i]);
            Rest(i);
        }
    }

    /// <summary>Shows these cards without an animation.</summary>
    public void Lay(IReadOnlyList<PokerCardData> cards)
    {
        Count = Math.Min(cards.Count, COUNT);
        for (var i = 0; i < COUNT; i++)
        {
            m_Cards[i].Active = i < Count;
            if (i >= Count) continue;
            m_Cards[i].SetValue(cards[i]);
            m_Cards[i].IsFaceUp = true;
            Rest(i);
        }
    }

    /// <summary>Throws a card from the dealer's hand.</summary>
    /// <param name="from">The dealer's hand on the canvas.</param>
    public void Throw(int index, PokerCardData value, Vector2 from, bool faceUp)
    {
        var card = m_Cards[index];
        Count = Math.Max(Count, index + 1);
        Tween.Kill(card);
        card.SetValue(value);
        (card.Active, card.IsFaceUp, card.IsLit, card.Alpha) = (true, faceUp, false, 1);
        (card.Position, card.Scale) = (ToLocal(from), new Vector2(m_Scale * 0.45f));
        card.Rotation = Random.Shared.Next(-75, 75);
        // The three cards of the flop first lie on one heap, fanned out a little.
        card.TweenPosition(index < FLOP ? m_Spots[0] + new Vector2(FAN * index, 0) : m_Spots[index], 0.33f, Ease.OutCubic);
        card.TweenRotation(0, 0.33f, Ease.OutCubic);
        card.TweenScale(m_Scale, 0.33f, Ease.OutBack);
    }

    /// <summary>Turns a card that lies face down and moves it to its place.</summary>
    public void Turn(int index, float seconds)
    {
        var card = m_Cards[index];
        Tween.Kill(card);
        (card.Scale, card.Rotation) = (new Vector2(m_Scale), 0);
        card.TweenPosition(m_Spots[index], 0.33f, Ease.InOutCubic);
        card.Turn(faceUp: true, seconds);
    }

    /// <summary>Lifts the cards that have won; the others fade.</summary>
    public void Highlight(IReadOnlyList<int> winning, bool instant)
    {
        for (var i = 0; i < Count; i++)
        {
            var wins = winning.Contains(i);
            m_Cards[i].IsLit = wins;
            m_Cards[i].TweenAlpha(wins ? 1 : OTHERS_FADE, instant ? 0 : 0.2f);
            // The slot would show through a faded card.
            m_Slots[i].Alpha = 0;
            m_Cards[i].TweenY(m_Spots[i].Y + (wins ? WINNING_RISE : 0), instant ? 0 : 0.25f, Ease.OutBack);
        }
    }

    /// <summary>Slides the cards away, the last first.</summary>
    public void Clear(bool instant)
    {
        for (var i = 0; i < COUNT; i++)
        {
            var card = m_Cards[i];
            m_Slots[i].TweenAlpha(1, instant ? 0 : 0.2f, Ease.Linear).Replacing();
            if (!card.Active) continue;
            Tween.Kill(card);
            card.IsLit = false;
            if (instant)
            {
                card.Active = false;
                continue;
            }
            var delay = (Count - i) * 0.05f;
            card.TweenPosition(m_Spots[i] - new Vector2(35, 0), 0.2f, Ease.InExpo).Delay(delay);
            card.TweenAlpha(0, 0.1f, Ease.Linear).Delay(delay + 0.1f).OnComplete(() => card.Active = false);
        }
        Count = 0;
    }

    private void Rest(int index)
    {
        var card = m_Cards[index];
        Tween.Kill(card);
        (card.Position, card.Rotation, card.Scale, card.Alpha) = (m_Spots[index], 0, new Vector2(m_Scale), 1);
    }
}
