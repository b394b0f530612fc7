using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.ChipStatus;

public sealed record ChipStatusChange(ChipStatusTier Tier, bool IsPromoted) : IPopupArguments<ChipStatusChangePopup>;

/// <summary>
/// Tells the player that their chips have brought them to another <see cref="ChipStatusTier"/>. A higher tier is celebrated. A lower tier
/// is mentioned kindly, in a note that goes with the next press. That press also reaches what it was meant for.
/// </summary>
public sealed class ChipStatusChangePopup : BasePopup<ChipStatusChange>
{
    private const int FIREWORKS = 3;

    /// <summary>How far above its place the headline begins to fall.</summary>
    private const float ABOVE = 500;

    private const float FALL_SECONDS = 0.5f;

    private Node? m_Group, m_Badge, m_Headline;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => Arguments.IsPromoted ? 0.78f : 0;

    protected override Node Build() => new() { Stretch = 0, Content = { (m_Group = Arguments.IsPromoted ? Heavier() : Lighter()) } };

    protected override void ReadOn() => Hide();

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    protected override void OnAppeared()
    {
        if (m_Badge is null || m_Headline is null) return;
        var place = m_Headline.Y;
        (m_Headline.Y, m_Headline.Alpha) = (place + ABOVE, 0);
        m_Headline.TweenY(place, FALL_SECONDS, Ease.OutExpo);
        m_Headline.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.2f);
        m_Badge.Scale = new Vector2(Arguments.IsPromoted ? 0.3f : 1.3f);
        var arrival = m_Badge.TweenScale(1, 0.5f, Ease.OutBack);
        if (!Arguments.IsPromoted)
        {
            Run(GoWithPress());
            return;
        }
        SoundManager.Instance.PlaySound(SoundNames.LEVEL_UP);
        arrival.OnComplete(() =>
        {
            if (IsOpen) FireworkManager.Instance.Celebrate(FIREWORKS, inRings: false, isHigh: false);
        });
    }

    private IEnumerator GoWithPress()
    {
        yield return new Seconds(FALL_SECONDS);
        yield return new Until(static () => Stage.Current.Pointer.IsHeld);
        // The note only goes when the press has reached what it was meant for.
        yield return new Until(static () => !Stage.Current.Pointer.IsHeld);
        Hide();
    }

    private Node Heavier()
    {
        m_Badge = new Image(Arguments.Tier.Badge) { Size = new Vector2(380), Y = 130 };
        m_Headline = new Label(Text.Key("CHIPSTATUS_PROMOTED_TO"), TextLook.Hero, 76) { Name = "Headline", Y = -130, MaxWidth = 1400 };
        return new Node
        {
            Content =
            {
                new Image("fx/glow", 1300) { Y = 120, Tint = "#FFC65A", Alpha = 0.42f, Light = true },
                new TurningRays(1300) { Y = 120, Alpha = 0.5f },
                m_Badge,
                m_Headline,
                new Label(Text.Key("CHIPSTATUS_HOLDS", ("AMOUNT", Amounts.ShortFormatNumber(Arguments.Tier.MinimumChipAmount, 1_000))),
                    TextLook.Light, 32) { Y = -212, MaxWidth = 1400 },
                new Button("ui/btn_orange", Text.Key("ONWARD"), Hide, 48) { Name = "OnwardButton", IsArmed = true, Size = new Vector2(400, 120), Y = -360 },
            },
        };
    }

    /// <summary>Creates the note about a lower tier. The note is small, since nobody likes to look at such news for long.</summary>
    private Frame Lighter()
    {
        m_Badge = new Image(Arguments.Tier.Badge) { Size = new Vector2(120), X = -300 };
        m_Headline = new Label(Text.Key("CHIPSTATUS_DEMOTED_TO"), TextLook.DarkBold, 40)
        { Name = "Headline", Pivot = Anchors.Left, Position = new Vector2(-210, 26), MaxWidth = 580 };
        return new Frame("ui/frame_sheet")
        {
            Size = new Vector2(820, 190),
            Content =
            {
                m_Badge,
                m_Headline,
                new Label(Text.Key("CHIPSTATUS_KIND_WORD"), TextLook.Faint, 27) { Pivot = Anchors.Left, Position = new Vector2(-210, -32), MaxWidth = 580 },
            },
        };
    }
}
