using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Adverts;

/// <summary>Asks whether adverts may be chosen by what the player does. Putting it away means no.</summary>
public sealed class AdsPrivacyPopup : BasePopup
{
    public override bool Dismiss()
    {
        Answer(false);
        return true;
    }

    protected override Node Build() => new PopupPanel(Text.Key("ADS_PRIVACY"), () => Answer(false))
    {
        Size = new Vector2(920, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 112, 72, 56),
                Spacing = 56,
                Content =
                {
                    new Label(Text.Key("GDPR_ADS_PRIVACY_POPUP_INFO"), TextLook.Read, 28) { Size = new Vector2(760, 0), Wraps = true, LineHeight = 1.4f },
                    new AnswerRow(Text.Key("ADS_PRIVACY_DENY"), () => Answer(false), Text.Key("ADS_PRIVACY_ACCEPT"), () => Answer(true)),
                },
            },
        },
    };

    private void Answer(bool hasConsent)
    {
        Hide();
        AdsController.Instance.SetHasUserConsent(hasConsent);
    }
}
