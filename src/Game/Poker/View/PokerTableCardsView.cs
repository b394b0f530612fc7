/*
 * Keeps five slots and five card views, made once and reused for each hand. Place has to come
 * first, as it stores the layout that gives cards their position and size and that Fly needs. Show
 * takes the whole list of open cards and compares it with Count to find the new ones. Clear resets
 * that count and the marks left by Highlight.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>The five open cards in the middle, and the place for those that are still to come.</summary>
public sealed class PokerTableCardsView : Node
{
    private const int COUNT = 5;

    private readonly PokerCardView[] m_Cards = new PokerCardView[COUNT];
    private readonly Image[] m_Slots = new Image[COUNT];
    private TableLayout? m_Layout;

    public PokerTableCardsView()
    {
        for (var i = 0; i < COUNT; i++) Add(m_Slots[i] = new Image("table/card_slot"));
        for (var i = 0; i < COUNT; i++) Add(m_Cards[i] = new PokerCardView(122) { Active = false });
    }

    public int Count { get; private set; }

    public void Place(TableLayout layout)
    {
        m_Layout = layout;
        for (var i = 0; i < COUNT; i++)
        {
            m_Slots[i].Size = new Vector2(layout.CardWidth, 0);
            (m_Slots[i].Position, m_Cards[i].Position) = (layout.Card(i), layout.Card(i));
            // 122 is the width the card views are built with, so this scale brings them to the
            // layout's width.
            m_Cards[i].Scale = new Vector2(layout.CardWidth / 122);
        }
    }

    /// <summary>Shows all cards that lie open; those that are new come from the dealer's hand.</summary>
    public void Show(IReadOnlyList<PokerCardData> cards, Vector2 from, bool instant)
    {
        for (var i = 0; i < COUNT; i++)
        {
            // With Count 3 and four cards given, index 3 alone is new; the first three get their
            // values again but don't fly.
            var isNew = i >= Count && i < cards.Count;
            m_Cards[i].SetValue(i < cards.Count ? cards[i] : null);
            m_Cards[i].Active = i < cards.Count;
            if (!isNew) continue;
            m_Cards[i].IsFaceUp = true;
            // The delay counts from the first new card: three cards on an empty table start at 0,
            // 0.15 and 0.3 s, a single later one at once.
            if (!instant) Fly(i, from, (i - Count) * 0.15f);
        }
        // Set after the loop, which needs the old count. A shorter list lowers it, and cards
        // beyond its end are switched off.
        Count = Math.Min(cards.Count, COUNT);
    }

    public void Clear()
    {
        // Alpha goes back to 1 here because Highlight dims cards and Show doesn't touch it.
        foreach (var card in m_Cards) (card.Active, card.IsLit, card.Alpha) = (false, false, 1);
        Count = 0;
    }

    public void Highlight(IReadOnlyList<int> winning)
    {
        for (var i = 0; i < COUNT; i++)
        {
            // The numbers are places on the table, 0 to 4. An empty list dims all five.
            m_Cards[i].IsLit = winning.Contains(i);
            m_Cards[i].Alpha = m_Cards[i].IsLit ? 1 : 0.45f;
        }
    }

    private void Fly(int index, Vector2 from, float delay)
    {
        var card = m_Cards[index];
        // Before the first Place there is no target, so the card stays where it is.
        if (m_Layout is not { } layout) return;
        card.Position = ToLocal(from);
        card.Scale = new Vector2(0.4f);
        card.TweenPosition(layout.Card(index), 0.33f, Ease.OutCubic).Delay(delay);
        card.TweenScale(layout.CardWidth / 122, 0.33f, Ease.OutBack).Delay(delay);
    }
}
