using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Bailout;

public sealed record BailoutOffer(long Chips) : IPopupArguments<BailoutPopup>;

/// <summary>Offers chips to a player who has hardly any left. While it is too early, a press tells how long to wait.</summary>
public sealed class BailoutPopup : BasePopup<BailoutOffer>
{
    private TipBalloon m_CooldownBalloon = new();

    private string Gift => Amounts.StringFormatCurrencyWithoutSymbol(Arguments.Chips);
    private static long SecondsLeft => FreeCurrencyManager.Instance.BailoutCooldownTime - TimeManager.Instance.GetLongServerTimeSeconds();

    protected override Node Build() => new PopupPanel(Text.Key("BAILOUT_TITLE"), Hide)
    {
        Size = new Vector2(920, 0),
        IsFromPembrik = true,
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 100, 72, 56),
                Spacing = 36,
                Content =
                {
                    new Frame("ui/frame_felt")
                    {
                        Size = new Vector2(776, 212),
                        Content =
                        {
                            new Image("lobby/pile_1", 272) { Position = new Vector2(-240, 38) },
                            new Label(Gift, TextLook.Hero, 112) { Name = "BailoutAmount", X = 108, MaxWidth = 480 },
                        },
                    },
                    new Label(Text.Key("LOW_ON_CHIPS_BAILOUT", ("AMOUNT", Gift)), TextLook.Read, 28) { Size = new Vector2(760, 0), Wraps = true },
                    new Node
                    {
                        Size = new Vector2(440, 120),
                        Content =
                        {
                            new Button("ui/btn_orange", Text.Key("CLAIM"), BailoutClicked, 46) { Name = "ClaimButton", Size = new Vector2(440, 120) },
                            (m_CooldownBalloon = new TipBalloon { Y = 50 }),
                        },
                    },
                },
            },
        },
    };

    protected override void OnEnable() => TimeEvents.OnSecondPassed += CountDown;
    protected override void OnDisable() => TimeEvents.OnSecondPassed -= CountDown;

    private void BailoutClicked()
    {
        if (SecondsLeft < 1)
        {
            Hide();
            _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
        }
        else if (!m_CooldownBalloon.Active) m_CooldownBalloon.Show(Times.FormatTimeSeconds(SecondsLeft));
    }

    private void CountDown()
    {
        if (SecondsLeft < 1) m_CooldownBalloon.Hide();
        else if (m_CooldownBalloon.Active) m_CooldownBalloon.Change(Times.FormatTimeSeconds(SecondsLeft));
    }
}
