/*
 * Shows a player's two cards through the stages of a hand: dealt, at rest, revealed and taken
 * back. RestOf gives the resting place for the present state, and Lay, Throw and Reveal bring the
 * cards there at once or with tweens. That state is m_IsOwn, IsShown and the two sides set by
 * Place, so a change to it has to come before RestOf is asked. Points given by callers are on the
 * canvas and pass through ToLocal.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>A player's two cards: thrown by the dealer, lying beside his seat, shown or swept away. The node stands at the seat.</summary>
public sealed class HoleCards : Node
{
    private const int COUNT = 2;
    /// <summary>
    /// Widths on the table. Both views are built at OWN and scaled by width / OWN, so a back is
    /// drawn at 50 / 136, about 0.37.
    /// </summary>
    private const float OWN = 136, BACK = 50, SHOWN = 74;

    private readonly record struct Rest(Vector2 At, float Turn, float Width);

    private readonly bool m_IsOwn;
    private readonly PokerCardView[] m_Cards = [new(OWN) { Active = false }, new(OWN) { Active = false }];
    private int m_BackSide = 1, m_ShownSide = 1;

    public HoleCards(bool isOwn)
    {
        m_IsOwn = isOwn;
        foreach (var card in m_Cards) Add(card);
    }

    public bool IsShown { get; private set; }
    /// <summary>
    /// Reads the first card alone, as both are switched together. During an animated sweep it stays
    /// true until that card has arrived.
    /// </summary>
    public bool HasCards => m_Cards[0].Active;

    /// <summary>On which side of the seat the cards lie, and where there is room to show them.</summary>
    public void Place(int backSide, int shownSide)
    {
        (m_BackSide, m_ShownSide) = (backSide, shownSide);
        for (var i = 0; i < COUNT; i++) Lay(i);
    }

    public void SetCards(IReadOnlyList<PokerCardData> cards)
    {
        // A list with fewer than two cards gives the remaining views null, so no value from an
        // earlier hand is left.
        for (var i = 0; i < COUNT; i++) m_Cards[i].SetValue(i < cards.Count ? cards[i] : null);
    }

    /// <summary>Lies there at once, as after coming to a running hand.</summary>
    public void Lay()
    {
        for (var i = 0; i < COUNT; i++)
        {
            m_Cards[i].Active = true;
            m_Cards[i].Alpha = 1;
            m_Cards[i].IsFaceUp = m_IsOwn;
            Lay(i);
        }
    }

    /// <param name="index">0 or 1.</param>
    /// <param name="from">The dealer's hand on the canvas.</param>
    public void Throw(int index, Vector2 from)
    {
        var (card, rest) = (m_Cards[index], RestOf(index));
        // Stops what still moves the card, such as a sweep whose end would switch it off again.
        Tween.Kill(card);
        (card.Active, card.Alpha, card.IsFaceUp, card.Tint, card.IsLit) = (true, 0, false, Colour.White, false);
        card.Position = ToLocal(from);
        card.Scale = new Vector2(BACK / OWN);
        // 60 to 129 degrees, since the upper bound is exclusive; the first card spins in from the
        // other direction than the second.
        card.Rotation = Random.Shared.Next(60, 130) * (index == 0 ? -1 : 1);
        card.TweenAlpha(1, 0.05f);
        card.TweenPosition(rest.At, 0.25f, Ease.OutCubic);
        card.TweenRotation(rest.Turn, 0.25f, Ease.OutExpo);
        var landing = card.TweenScale(rest.Width / OWN, 0.25f, Ease.OutCubic);
        // The player's own cards turn up after the scale tween ends, which lasts as long as the
        // flight; other players' cards stay face down.
        if (m_IsOwn) landing.OnComplete(() => card.Turn(faceUp: true));
    }

    public void Reveal(IReadOnlyList<PokerCardData> cards, bool instant)
    {
        SetCards(cards);
        // Has to be set before the loop, because RestOf picks the larger, shown place by it.
        IsShown = true;
        for (var i = 0; i < COUNT; i++)
        {
            var (card, rest) = (m_Cards[i], RestOf(i));
            Tween.Kill(card);
            (card.Active, card.Alpha) = (true, 1);
            if (instant)
            {
                card.IsFaceUp = true;
                Lay(i);
                continue;
            }
            card.TweenPosition(rest.At, 0.3f, Ease.OutCubic);
            card.TweenRotation(rest.Turn, 0.3f, Ease.OutCubic);
            card.TweenScale(rest.Width / OWN, 0.2f, Ease.OutCubic).OnComplete(() => card.Turn(faceUp: true));
        }
    }

    /// <summary>Back to the dealer.</summary>
    public void Sweep(Vector2 to, bool instant, float delay = 0)
    {
        IsShown = false;
        foreach (var card in m_Cards)
        {
            if (!card.Active) continue;
            Tween.Kill(card);
            if (instant)
            {
                card.Active = false;
                continue;
            }
            card.IsFaceUp = false;
            card.IsLit = false;
            card.TweenScale(BACK / OWN, 0.2f).Delay(delay);
            card.TweenPosition(ToLocal(to), 0.33f, Ease.InOutQuad).Delay(delay).OnComplete(() => card.Active = false);
            // The fade starts 0.23 s into the 0.33 s flight and takes 0.1 s, so the card vanishes
            // just as it arrives and is switched off.
            card.TweenAlpha(0, 0.1f).Delay(delay + 0.23f);
        }
    }

    private void Lay(int index)
    {
        var (card, rest) = (m_Cards[index], RestOf(index));
        (card.Position, card.Rotation, card.Scale) = (rest.At, rest.Turn, new Vector2(rest.Width / OWN));
    }

    private Rest RestOf(int index)
    {
        var first = index == 0;
        // Own cards are tested first, so revealing them turns them up but leaves their place and
        // size alone.
        if (m_IsOwn) return first ? new Rest(new(170, 2), 6, OWN) : new Rest(new(264, 4), -5, OWN);
        // With m_ShownSide 1 the cards lie at x 104 and 152, with -1 at -152 and -104: the first
        // is on the left either way.
        if (IsShown) return new Rest(new(m_ShownSide * 128 + (first ? -24 : 24), 6), first ? 6 : -6, SHOWN);
        // Backs are mirrored instead: the first card lies at 74 and the second at 92 from the
        // seat, towards m_BackSide.
        return first ? new Rest(new(m_BackSide * 74, 8), -m_BackSide * 8, BACK) : new Rest(new(m_BackSide * 92, 2), -m_BackSide * 18, BACK);
    }
}
