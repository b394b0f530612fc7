using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>
/// A player's two cards: thrown by the dealer, lying beside the seat, shown or taken away. The node's position is the middle of the seat.
/// </summary>
public sealed class HoleCards : Node
{
    private const int COUNT = 2;
    private const float OWN = 136, BACK = 50, SHOWN = 74;
    private const float FORWARD = 6;

    private static readonly Colour m_Beaten = "#A9AFBA";

    /// <summary>Where the local player's cards lie on top of each other while they are turned over.</summary>
    private static readonly Vector2 m_Together = new(217, 3);

    private readonly record struct Rest(Vector2 At, float Turn, float Width, float Alpha = 1);

    private readonly bool m_IsOwn;
    private readonly PokerCardView[] m_Cards;
    private readonly Tag m_Name = new() { Tint = "#FFF3D8", Active = false };
    private int m_BackSide = 1, m_ShownSide = 1;
    private bool m_IsFolded;

    /// <param name="isOwn">Whether these are the local player's cards. They are large and open, and stay visible after the player has
    /// folded.</param>
    public HoleCards(bool isOwn, Picture back)
    {
        m_Cards = [new(OWN, back) { Active = false }, new(OWN, back) { Active = false }];
        m_IsOwn = isOwn;
        Add(m_Cards);
        Add(m_Name);
    }

    /// <summary>Whether everybody can see the cards. The local player's cards are then pushed forward.</summary>
    public bool IsShown { get; private set; }
    public bool AreThere => m_Cards[0].Active;

    /// <summary>
    /// Sets on which side of the seat the cards lie and on which they are shown (-1 left, 1 right), and the room for the name of the hand.
    /// </summary>
    public void Place(int backSide, int shownSide, float roomForName)
    {
        m_Name.Widest = roomForName;
        (m_BackSide, m_ShownSide) = (backSide, shownSide);
        for (var i = 0; i < COUNT; i++) Move(i, 0);
        SetName(m_Name.Word);
    }

    public void SetCards(IReadOnlyList<PokerCardData> cards)
    {
        for (var i = 0; i < COUNT; i++) m_Cards[i].SetValue(i < cards.Count ? cards[i] : null);
    }

    /// <summary>Shows the cards without an animation, for example when the player has joined during a hand.</summary>
    public void Lay()
    {
        m_IsFolded = false;
        for (var i = 0; i < COUNT; i++)
        {
            Tween.Kill(m_Cards[i]);
            (m_Cards[i].Active, m_Cards[i].IsFaceUp, m_Cards[i].Tint, m_Cards[i].IsLit) = (true, m_IsOwn, Colour.White, false);
            Move(i, 0);
        }
    }

    /// <param name="index">0 or 1.</param>
    /// <param name="from">The dealer's hand on the canvas.</param>
    public void Throw(int index, Vector2 from)
    {
        var card = m_Cards[index];
        m_IsFolded = false;
        Tween.Kill(card);
        (card.Active, card.Alpha, card.IsFaceUp, card.Tint, card.IsLit) = (true, 0, false, Colour.White, false);
        (card.Position, card.Scale) = (ToLocal(from), new Vector2(BACK / OWN));
        card.Rotation = Random.Shared.Next(60, 130) * (index == 0 ? -1 : 1);
        Move(index, 0.25f);
        if (m_IsOwn) card.Turn(faceUp: true, delay: 0.25f);
    }

    /// <summary>Turns the cards up for everybody, larger than before.</summary>
    public void Reveal(IReadOnlyList<PokerCardData> cards, bool instant)
    {
        SetCards(cards);
        IsShown = true;
        m_IsFolded = false;
        for (var i = 0; i < COUNT; i++)
        {
            Tween.Kill(m_Cards[i]);
            m_Cards[i].Active = true;
            Move(i, instant ? 0 : 0.3f);
            m_Cards[i].Turn(faceUp: true, instant ? 0 : 0.3f, instant ? 0 : 0.3f);
        }
    }

    /// <summary>
    /// Shows what the local player has chosen: the cards are put together, turned over and laid out again, either open for everybody or
    /// face down.
    /// </summary>
    public void Choose(bool shown, bool instant)
    {
        IsShown = shown;
        foreach (var (i, card) in m_Cards.Index())
        {
            Tween.Kill(card);
            if (instant)
            {
                card.IsFaceUp = shown;
                Move(i, 0);
                continue;
            }
            card.TweenPosition(m_Together, 0.2f, Ease.OutCubic);
            card.TweenRotation(0, 0.2f);
            card.Turn(faceUp: false, 0.25f).OnComplete(() =>
            {
                Move(i, 0.3f);
                card.Turn(shown, 0.3f);
            });
        }
    }

    /// <summary>Shows what the open cards are worth. An empty text hides the label.</summary>
    public void SetName(Text name)
    {
        m_Name.Word = name;
        // A long name of a hand must not cover the player's name.
        m_Name.Position = new Vector2(m_ShownSide * Math.Max(128, 88 + m_Name.ShownWidth / 2), -58);
        m_Name.Active = !name.IsEmpty;
    }

    /// <summary>Lights the cards that have won and darkens the others.</summary>
    public void Highlight(IReadOnlyList<int> winning)
    {
        for (var i = 0; i < COUNT; i++)
        {
            m_Cards[i].IsLit = winning.Contains(i);
            m_Cards[i].Tint = m_Cards[i].IsLit ? Colour.White : m_Beaten;
        }
    }

    /// <summary>
    /// Takes the cards away after a fold. The local player's cards stay, small and faded, so that the player can still look at them.
    /// </summary>
    /// <param name="to">The dealer's hand on the canvas.</param>
    public void Fold(Vector2 to, bool instant)
    {
        if (!m_IsOwn)
        {
            Sweep(to, instant);
            return;
        }
        m_IsFolded = true;
        for (var i = 0; i < COUNT; i++) Move(i, instant ? 0 : 0.2f);
    }

    /// <summary>Sends the cards back to the dealer.</summary>
    public void Sweep(Vector2 to, bool instant)
    {
        IsShown = false;
        SetName("");
        foreach (var card in m_Cards)
        {
            if (!card.Active) continue;
            Tween.Kill(card);
            (card.IsLit, card.Tint) = (false, Colour.White);
            if (instant)
            {
                card.Active = false;
                continue;
            }
            card.Turn(faceUp: false, 0.15f);
            card.TweenPosition(ToLocal(to), 0.33f, Ease.InOutQuad);
            card.TweenScale(BACK / OWN, 0.33f);
            card.TweenRotation(0, 0.33f);
            card.TweenAlpha(0, 0.1f, Ease.Linear).Delay(0.23f).OnComplete(() => card.Active = false);
        }
    }

    private void Move(int index, float seconds)
    {
        var (card, rest) = (m_Cards[index], RestOf(index));
        card.TweenPosition(rest.At, seconds, Ease.OutCubic).Replacing();
        card.TweenRotation(rest.Turn, seconds, Ease.OutCubic).Replacing();
        card.TweenScale(rest.Width / OWN, seconds, Ease.OutCubic).Replacing();
        card.TweenAlpha(rest.Alpha, Math.Min(seconds, 0.05f), Ease.Linear).Replacing();
    }

    private Rest RestOf(int index)
    {
        var right = index == 1;
        if (m_IsOwn && m_IsFolded) return new Rest(new(right ? 262 : 160, -16), 0, OWN * 0.725f, 0.5f);
        var forward = m_IsOwn && IsShown ? FORWARD : 0;
        if (m_IsOwn) return right ? new Rest(new(264, 4 + forward), -5, OWN) : new Rest(new(170, 2 + forward), 6, OWN);
        if (IsShown) return new Rest(new(m_ShownSide * 128 + (right ? 24 : -24), 6), right ? -6 : 6, SHOWN);
        return right ? new Rest(new(m_BackSide * 92, 2), -m_BackSide * 18, BACK) : new Rest(new(m_BackSide * 74, 8), -m_BackSide * 8, BACK);
    }
}
