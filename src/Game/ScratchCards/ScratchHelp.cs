using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.ScratchCards;

/// <summary>Explains how to scratch. If the player doesn't scratch for a while, a button offers to do it for them.</summary>
internal sealed class ScratchHelp : Node
{
    private const float OFFERED_AFTER = 2.5f, COMES_SECONDS = 0.33f, HINT_RISES = 170;

    /// <summary>The height of the button over the lower edge: beside the card, or below it where a tall window leaves no room beside it.</summary>
    private const float BESIDE_CARD = 160, BELOW_CARD = 60;

    private readonly Node m_Hint;
    private readonly Button m_Offer;
    private double m_LastStroke;

    /// <param name="coin">The picture of the coin.</param>
    public ScratchHelp(string coin, Action scratch)
    {
        m_Hint = new Node
        {
            Position = new Vector2(-260, 210),
            Content = { new Image(coin, 230) { Rotation = -10 }, new Label(Text.Key("SCRATCH_WITH_COIN"), TextLook.Light, 28) { Y = -142, MaxWidth = 460 } },
        };
        m_Offer = new Button("ui/btn_naked", Text.Key("SCRATCH_FOR_ME"), scratch, 32)
        { Name = "ScratchForMe", Active = false, Pivot = Anchors.Centre, X = -218, Size = new Vector2(330, 96) };
        Add(m_Hint);
        Add(m_Offer);
    }

    /// <summary>Records that the player is scratching.</summary>
    public void NoteStroke()
    {
        m_LastStroke = Stage.Current.Time.Scaled;
        if (!m_Hint.IsDestroyed) m_Hint.Destroy();
    }

    /// <summary>Keeps the button, and the hint above it, clear of the card. Called when the window's shape has changed.</summary>
    public void FitWindow()
    {
        m_Offer.Y = WindowShape.IsTall ? BELOW_CARD : BESIDE_CARD;
        if (WindowShape.IsTall && m_Offer.Active && !m_Hint.IsDestroyed) m_Hint.Alpha = 0;
    }

    protected override void OnStart()
    {
        m_LastStroke = Stage.Current.Time.Scaled;
        Run(Offer());
    }

    private IEnumerator Offer()
    {
        while (true)
        {
            yield return new Until(() => Stage.Current.Time.Scaled - m_LastStroke >= OFFERED_AFTER);
            m_Offer.Active = true;
            m_Offer.Scale = default;
            m_Offer.TweenScale(1, COMES_SECONDS, Ease.OutExpo);
            if (!m_Hint.IsDestroyed) MakeRoom();
            yield return new Until(() => Stage.Current.Time.Scaled - m_LastStroke < OFFERED_AFTER);
            m_Offer.Active = false;
        }
    }

    /// <summary>Moves the hint above the button. In tall windows the hint would then cover the card, so it fades out instead.</summary>
    private void MakeRoom()
    {
        if (WindowShape.IsTall) m_Hint.TweenAlpha(0, COMES_SECONDS);
        else m_Hint.TweenY(m_Hint.Y + HINT_RISES, COMES_SECONDS, Ease.OutQuad);
    }
}
