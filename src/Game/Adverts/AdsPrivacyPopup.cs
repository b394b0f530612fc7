using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Adverts;

/// <summary>Asks whether adverts may be chosen by what the player does in the game. Closing the popup means no.</summary>
public sealed class AdsPrivacyPopup : BasePopup
{
    public override bool Dismiss()
    {
        Answer(false);
        return true;
    }

    protected override Node Build() => QuestionPanel.Make(
        Text.Key("ADS_PRIVACY"),
        ConsentManager.Instance.Fill("GDPR_ADS_PRIVACY_POPUP_INFO"),
        () => Answer(false),
        new AnswerRow(Text.Key("ADS_PRIVACY_DENY"), () => Answer(false), Text.Key("ADS_PRIVACY_ACCEPT"), () => Answer(true)));

    private void Answer(bool hasConsent)
    {
        Hide();
        AdsController.Instance.SetHasUserConsent(hasConsent);
    }
}
