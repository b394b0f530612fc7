using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables.View;

/// <summary>One playing card, as wide as its node. The views that use this node move it.</summary>
public sealed class PokerCardView : Node
{
    private const float HEIGHT = 1.4f;

    /// <summary>The width of the light around a card, as a multiple of the card's width.</summary>
    private const float GLOW = 220 / 180f;

    private static readonly string[] m_Suits = ["", "clubs", "diamonds", "hearts", "spades"];
    private static readonly string[] m_Values = ["", "2", "3", "4", "5", "6", "7", "8", "9", "10", "j", "q", "k", "a"];

    private readonly Picture m_Glow = Stage.Current.Host.Pictures["fx/card_glow"], m_Outline = Stage.Current.Host.Pictures["fx/card_outline"];
    private readonly Picture m_Back;
    private Picture? m_Front;

    public PokerCardView(float width, Picture? back = null)
    {
        Size = new Vector2(width, width * HEIGHT);
        m_Back = back ?? Stage.Current.Host.Pictures["cards/back_blue"];
    }

    /// <summary>The card's value. Null if it is unknown; then only its back can be shown.</summary>
    public PokerCardData? Value { get; private set; }

    /// <summary>Whether the front is up. Setting this shows the card in its full width.</summary>
    public bool IsFaceUp
    {
        get;
        set => (field, Breadth) = (value, 1);
    }

    /// <summary>The visible share of the card's width while it is turned: 1 seen from above, 0 on its edge.</summary>
    public float Breadth { get; private set; } = 1;
    public bool IsLit { get; set; }

    /// <summary>The colour of a line around the card. Null for no line.</summary>
    public Colour? Outline { get; set; }

    public Colour Tint { get; set; } = Colour.White;

    public void SetValue(PokerCardData? card)
    {
        Value = card;
        m_Front = card is null || PictureOf(card) is not { } name ? null : Stage.Current.Host.Pictures[name];
    }

    /// <summary>Turns the card over, unless the wanted side is already up.</summary>
    public Tween Turn(bool faceUp, float seconds = 0.3f, float delay = 0)
    {
        if (IsFaceUp == faceUp) seconds = 0;
        return Tween.Between(0f, 1f, seconds, part =>
        {
            if (part >= 0.5f) IsFaceUp = faceUp;
            Breadth = Math.Abs(1 - 2 * part);
        }, Ease.InOutSine).Of(this).Delay(delay);
    }

    protected override void Draw(Painter painter)
    {
        if (IsLit) DrawTurned(painter, m_Glow, Size.X * GLOW * new Vector2(1, m_Glow.Size.Y / m_Glow.Size.X), Colour.White);
        if (Outline is { } outline) DrawTurned(painter, m_Outline, Size.X * GLOW * new Vector2(1, m_Outline.Size.Y / m_Outline.Size.X), outline);
        DrawTurned(painter, IsFaceUp && m_Front is not null ? m_Front : m_Back, Size, Tint);
    }

    private void DrawTurned(Painter painter, Picture picture, Vector2 size, Colour tint)
    {
        size.X *= Breadth;
        painter.Draw(picture, new Box(-size / 2, size), tint);
    }

    /// <summary>Returns the name of the card's picture, or null for an unknown card.</summary>
    public static string? PictureOf(PokerCardData card) =>
        card.Suit is > CardSuit.Unknown and <= CardSuit.Spades && card.Value is > CardValue.Unknown and <= CardValue.Ace
            ? $"cards/{m_Suits[(int)card.Suit]}_{m_Values[(int)card.Value]}"
            : null;
}
