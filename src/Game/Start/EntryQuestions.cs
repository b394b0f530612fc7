using Quillfern.Game.Accounts.Age;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Start;

/// <summary>Asks two questions before the log-in: the player's age, and whether they accept the privacy policy.</summary>
/// <param name="goOn">Called when the questions are answered or not needed.</param>
internal sealed class EntryQuestions(LoginManager login, Action goOn)
{
    private const string AGE_GATE_NOT_REQUIRED_SENT = "ageGateNotRequiredSent";

    public async void Ask()
    {
        var store = PlatformAgeVerificationController.Instance;
        var asked = store.RunAsync(login.DestroyToken);
        if (!asked.IsCompleted && !PlatformAgeVerificationController.DontWait) await asked;
        // If the game waits for the store, and the store's answer keeps the player out, the wait only ends when the scene is gone.
        if (login.IsDestroyed) return;
        if (!Session.Instance.AgeGateRequired) ReportOnce();
        if (!store.VerificationPassed && Session.Instance.AgeGateRequired && !AgeMemory.IsConfirmed)
            PopupManager.Instance.Show(new AgeQuestion(AskForConsent));
        else AskForConsent();
    }

    private static void ReportOnce()
    {
        if (SaveAndLoadProxy.Instance.LoadBool(AGE_GATE_NOT_REQUIRED_SENT)) return;
        APIManager.Instance.ReportAPIAction(APIActionList.FIREBASE_LOG_EVENT, "AgeGateNotRequired");
        SaveAndLoadProxy.Instance.SaveBool(AGE_GATE_NOT_REQUIRED_SENT, true);
    }

    private void AskForConsent()
    {
        if (login.IsDestroyed) return;
        if (ConsentManager.Instance.IsNewPrivacyPolicyAvailable) PopupManager.Instance.Show(new ConsentQuestion(goOn));
        else goOn();
    }
}
