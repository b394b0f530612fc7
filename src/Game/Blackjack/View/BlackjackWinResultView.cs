/*
 * Rebuilds the result ribbon for each status. Show clears the old letters, adds the word as one
 * label or has Spell add one label per letter, then sizes the ribbon to the word. Two scales stay
 * apart: Fit shrinks the ribbon inside this node, while the pop at the end of Show animates the
 * node itself.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Blackjack.View;

/// <summary>
/// The ribbon across a hand that says how it has ended. For a blackjack, the letters of the word hop one after the other.
/// </summary>
public sealed class BlackjackWinResultView : Node, IUpdate
{
    private const float HOP = 12, HOP_SECONDS = 0.1f, NEXT_LETTER = 0.05f;

    private readonly Frame m_Ribbon = new("shop/ribbon");
    private readonly Node m_Letters = new();
    private readonly float m_Type;
    private HandStatus m_Status;
    private int m_Texts;

    public BlackjackWinResultView(bool isLarge)
    {
        m_Type = isLarge ? 38 : 23;
        Add(m_Ribbon);
        m_Ribbon.Add(m_Letters);
        Active = false;
    }

    /// <summary>The greatest width of the ribbon. A wider one is drawn smaller.</summary>
    public float Widest
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    } = float.MaxValue;

    public void Show(HandStatus status, bool instant)
    {
        (m_Status, m_Texts) = (status, Texts.Version);
        Tween.Kill(this);
        foreach (var old in m_Letters.Children.ToArray()) old.DestroyNow();
        Active = status != HandStatus.None;
        if (!Active) return;
        var isWave = status == HandStatus.Blackjack;
        // A blackjack needs this label too, because its Shown text is the word that Spell cuts up.
        // It is then destroyed without joining the ribbon.
        var word = new Label(Text.Key(HandStatuses.KeyOf(status)).InCapitals, HandStatuses.LookOf(status), m_Type);
        var width = isWave ? Spell(word.Shown, HandStatuses.LookOf(status), instant) : word.PreferredSize.X;
        if (isWave) word.DestroyNow();
        else m_Letters.Add(word);
        (m_Ribbon.Size, m_Ribbon.Tint) = (new Vector2(width + m_Type * 2.2f, m_Type * 1.75f), HandStatuses.ColourOf(status));
        Fit();
        if (instant) return;
        Scale = new Vector2(0.8f);
        this.TweenScale(1, 0.3f, Ease.OutBack).Replacing();
    }

    /// <summary>Writes the word again when the language has changed, since labels with single letters aren't translated.</summary>
    public void Update()
    {
        if (m_Texts != Texts.Version) Show(m_Status, instant: true);
    }

    /// <summary>
    /// A ribbon 250 wide with Widest at 200 is scaled to 0.8, and one that fits stays at 1. The
    /// inner Max keeps the divisor above zero.
    /// </summary>
    private void Fit() => m_Ribbon.Scale = new Vector2(Math.Min(1, Widest / Math.Max(1, m_Ribbon.Width)));

    private float Spell(string word, TextLook look, bool instant)
    {
        var (at, number) = (0f, 0);
        for (var letters = StringInfo.GetTextElementEnumerator(word); letters.MoveNext(); number++)
        {
            var letter = new Label((string)letters.Current, look, m_Type) { Pivot = Anchors.Left, X = at };
            m_Letters.Add(letter);
            at += letter.PreferredSize.X + m_Type * 0.02f;
            if (instant) continue;
            // The hops overlap: the third letter, number 2, rises from 0.1 to 0.2 seconds and is
            // down at 0.3, while the fourth starts at 0.15.
            letter.TweenY(HOP, HOP_SECONDS, Ease.OutCirc).Delay(number * NEXT_LETTER);
            letter.TweenY(0, HOP_SECONDS, Ease.InCirc).Delay(number * NEXT_LETTER + HOP_SECONDS);
        }
        // The letters were laid out rightwards from 0, so moving each by half the total width
        // centres the word.
        foreach (var letter in m_Letters.Children) letter.X -= at / 2;
        return at;
    }
}
