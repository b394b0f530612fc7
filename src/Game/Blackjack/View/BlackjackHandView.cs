using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.View;

/// <summary>The cards of one hand in a row, with their points and, at the end, the result.</summary>
public sealed class BlackjackHandView : Node
{
    /// <summary>
    /// The distance from one card to the next, as a share of their width. From the fifth card on, they lie closer together.
    /// </summary>
    private const float STEP = 0.42f;
    private const int WIDEST = 4;

    /// <summary>The speed of a flying card, in canvas units per second.</summary>
    private const float SPEED = 2000;
    private const float LEAST_FLIGHT = 0.05f, TURN = 0.15f, MOVE = 0.25f, FADE = 0.2f;

    private static readonly Colour m_Dark = "#8D93A6";

    private readonly float m_Width;
    private readonly Picture m_Back;
    private readonly Node m_Row = new();
    private readonly Image m_Light;
    private readonly BlackjackCardCounterView m_Counter;
    private readonly BlackjackWinResultView m_Result;

    public BlackjackHandView(float width, Picture back)
    {
        (m_Width, m_Back) = (width, back);
        var isLarge = width > BlackjackLayout.DEALER;
        m_Light = new Image("fx/glow", width * 4.2f) { Light = true, Tint = "#FFE6A8", Alpha = 0, Scale = new Vector2(1, 0.78f) };
        m_Counter = new BlackjackCardCounterView(isLarge) { Y = -width * 0.7f + 2 };
        m_Result = new BlackjackWinResultView(isLarge) { Y = -width * 0.12f };
        Add(m_Light, m_Row, m_Counter, m_Result);
    }

    public int Count => m_Row.Children.Count;

    public HandStatus Status { get; private set; }

    /// <summary>The greatest width of the ribbon with the result.</summary>
    public float Room { set => m_Result.Widest = value; }

    private IEnumerable<PokerCardView> Cards => m_Row.Children.OfType<PokerCardView>();

    /// <summary>Returns the seconds until a card from the shoe has landed and been turned over.</summary>
    public float FlightFrom(Vector2 shoe) => Math.Max(LEAST_FLIGHT, Vector2.Distance(shoe, WorldPosition) / SPEED) + TURN;

    /// <summary>Shows these cards without an animation.</summary>
    public void Lay(IReadOnlyList<PokerCardData> cards)
    {
        for (var i = 0; i < cards.Count; i++)
        {
            if (i == Count) m_Row.Add(Make(cards[i]));
            var card = (PokerCardView)m_Row.Children[i];
            Tween.Kill(card);
            card.SetValue(cards[i]);
            (card.IsFaceUp, card.Scale, card.Alpha, card.Rotation) = (IsKnown(cards[i]), Vector2.One, 1, 0);
        }
        LayRow(0);
    }

    /// <summary>
    /// Throws a card from the shoe. It flies face down, and is turned over where it lands if its value is known. The other cards make room.
    /// </summary>
    public void Throw(PokerCardData value, Vector2 shoe)
    {
        var flight = FlightFrom(shoe) - TURN;
        var card = Make(value);
        m_Row.Add(card);
        LayRow(MOVE);
        Tween.Kill(card);
        (card.Position, card.Scale, card.Rotation) = (m_Row.ToLocal(shoe), new Vector2(0.25f), -8);
        card.TweenPosition(new Vector2(PlaceOf(Count - 1), 0), flight, Ease.Linear);
        card.TweenScale(1, 0.3f * flight, Ease.OutSine);
        card.TweenRotation(0, flight, Ease.OutExpo);
        if (IsKnown(value)) card.Turn(faceUp: true, TURN, flight);
    }

    /// <summary>Turns over a card that lay face down.</summary>
    public void Reveal(int index, PokerCardData value, float seconds)
    {
        var card = (PokerCardView)m_Row.Children[index];
        card.SetValue(value);
        card.Turn(faceUp: true, seconds);
    }

    /// <summary>Moves the second card to another hand when the player splits.</summary>
    public void Give(BlackjackHandView other, float seconds)
    {
        if (Count < 2) return;
        m_Row.Children[1].MoveTo(other.m_Row);
        LayRow(seconds);
        other.LayRow(seconds);
    }

    /// <summary>Shows the points. An empty text hides them.</summary>
    public void SetValue(string value, bool instant) => m_Counter.Show(value, instant);

    public void SetStatus(HandStatus status, bool instant)
    {
        Status = status;
        m_Result.Show(status, instant);
        m_Counter.SetStatus(status, instant);
        foreach (var card in Cards) card.Outline = status == HandStatus.None ? default(Colour?) : HandStatuses.ColourOf(status);
        if (status is HandStatus.Lose or HandStatus.Bust) SetDim(true, instant);
        if (status == HandStatus.Bust && !instant) m_Row.TweenShake(6, 0, 0.2f, 1);
    }

    public void SetDim(bool dim, bool instant)
    {
        var seconds = instant ? 0 : FADE;
        foreach (var card in Cards)
            Tween.To(card, static c => c.Tint, static (c, tint) => c.Tint = tint, dim ? m_Dark : Colour.White, seconds, Ease.InOutSine).Replacing();
    }

    /// <summary>Lights the hand while it is being played, or ends this light.</summary>
    public void SetSpotlight(bool isLit, bool instant) => m_Light.TweenAlpha(isLit ? 0.55f : 0, instant ? 0 : FADE, Ease.InOutSine).Replacing();

    /// <summary>Sends the cards back to the dealer.</summary>
    /// <param name="dealer">The dealer's hand on the canvas.</param>
    public void Sweep(Vector2 dealer, bool instant)
    {
        SetStatus(HandStatus.None, instant: true);
        SetValue("", instant: true);
        SetSpotlight(false, instant);
        foreach (var card in Cards.ToArray())
        {
            Tween.Kill(card);
            if (instant)
            {
                card.DestroyNow();
                continue;
            }
            // Cards on their way back don't belong to the hand any more.
            card.MoveTo(this);
            card.Turn(faceUp: false, TURN);
            card.TweenPosition(ToLocal(dealer), 0.33f, Ease.InOutSine);
            card.TweenScale(0.3f, 0.11f, Ease.InQuad).Delay(0.22f);
            card.TweenAlpha(0, 0.11f, Ease.Linear).Delay(0.22f).OnComplete(card.Destroy);
        }
    }

    private static bool IsKnown(PokerCardData card) => PokerCardView.PictureOf(card) is not null;

    private PokerCardView Make(PokerCardData value)
    {
        var card = new PokerCardView(m_Width, m_Back);
        card.SetValue(value);
        return card;
    }

    private void LayRow(float seconds)
    {
        for (var i = 0; i < Count; i++) m_Row.Children[i].TweenPosition(new Vector2(PlaceOf(i), 0), seconds, Ease.InOutSine).Replacing();
    }

    private float PlaceOf(int index)
    {
        var step = m_Width * STEP * (Count > WIDEST ? (WIDEST - 1f) / (Count - 1) : 1);
        return (index - (Count - 1) / 2f) * step;
    }
}
