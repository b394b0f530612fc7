using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.ChipStatus;

public sealed record ChipStatusChange(ChipStatusTier Tier, bool IsPromoted) : IPopupArguments<ChipStatusChangePopup>;

/// <summary>The chip that the player's purse can hold now. A heavier purse is celebrated.</summary>
public sealed class ChipStatusChangePopup : BasePopup<ChipStatusChange>
{
    private const int FIREWORKS = 3;
    private const float TURN_OF_RAYS = 24;

    private Node? m_Group, m_Badge;

    public override bool AnimateMenu => false;
    public override float Dims => 0.78f;

    protected override Node Build()
    {
        var isUp = Arguments.IsPromoted;
        var rays = new Image("fx/rays", 1300) { Y = 120, Alpha = 0.5f, Light = true, Active = isUp };
        rays.TweenRotation(-360, TURN_OF_RAYS, Ease.Linear).Forever();
        m_Badge = new Image(Arguments.Tier.Badge) { Size = new Vector2(isUp ? 380 : 300), Y = 130 };
        m_Group = new Node
        {
            Content =
            {
                new Image("fx/glow", 1300) { Y = 120, Tint = isUp ? "#FFC65A" : "#6FAEE8", Alpha = isUp ? 0.42f : 0.25f, Light = true },
                rays,
                m_Badge,
                new Label(Text.Key(isUp ? "CHIPSTATUS_PROMOTED" : "CHIPSTATUS_DEMOTED"), TextLook.Hero, 76) { Name = "Headline", Y = -130, MaxWidth = 1400 },
                new Label(Text.Key("CHIPSTATUS_HOLDS", ("AMOUNT", Amounts.ShortFormatNumber(Arguments.Tier.MinimumChipAmount, 1_000))), TextLook.Light, 32) { Y = -212, MaxWidth = 1400 },
                new Button("ui/btn_orange", Text.Key("ONWARD"), Hide, 48) { Name = "OnwardButton", IsArmed = true, Size = new Vector2(400, 120), Y = -360 },
            },
        };
        return new Node { Stretch = 0, Content = { m_Group } };
    }

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    protected override void OnAppeared()
    {
        if (m_Badge is null) return;
        m_Badge.Scale = new Vector2(Arguments.IsPromoted ? 0.3f : 1.3f);
        m_Badge.TweenScale(1, 0.5f, Ease.OutBack);
        if (!Arguments.IsPromoted) return;
        SoundManager.Instance.PlaySound(SoundNames.LEVEL_UP);
        FireworkManager.Instance.Celebrate(FIREWORKS);
    }
}
