using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Http.Services;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Login;

/// <summary>
/// Takes the player from the loaded configuration to the loading of his data: consent, then the log-in of last time by itself, or the start
/// screen's buttons. Whatever goes wrong ends at these buttons. Lives on the start scene.
/// </summary>
public sealed class LoginManager : Component
{
    private const string LAST_LOGIN = "userLastLoginSaveKey";

    private bool m_IsLoggingIn;

    protected override void OnCreate()
    {
        GameEvents.OnStartLogin += AskForConsent;
        AuthenticationEvents.OnPlayAsGuestSelected += HandleLoginAsGuest;
    }

    protected override void OnDestroy()
    {
        GameEvents.OnStartLogin -= AskForConsent;
        AuthenticationEvents.OnPlayAsGuestSelected -= HandleLoginAsGuest;
    }

    private void AskForConsent()
    {
        if (ConsentManager.Instance.IsNewPrivacyPolicyAvailable) PopupManager.Instance.Show(new ConsentQuestion(StartLogin));
        else StartLogin();
    }

    private void StartLogin()
    {
        if (IsDestroyed) return;
        var last = SaveAndLoadProxy.Instance.Load(LAST_LOGIN);
        var provider = LoginProvider.Of(last);
        if (last.Length > 0 && provider is not { IsAvailable: true })
            Log.Warning($"The last log-in was by {last}, which isn't available here.");
        if (provider == LoginProvider.Guest) HandleLoginAsGuest();
        else GameEvents.OnShowLoginScreen.Raise();
    }

    private async void HandleLoginAsGuest()
    {
        // The box that offers to try again outlives the scene.
        if (m_IsLoggingIn || IsDestroyed) return;
        m_IsLoggingIn = true;
        var identity = DeviceIdentity.Load(Stage.Current.Host.DataFolder);
        var reply = await UserService.DoLogin(
            identity.GuestSecret, GameManager.Instance.Config.BuildPlatformText, ConsentManager.Instance.ToConsent());
        m_IsLoggingIn = false;
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        if (reply.IsResult(out var login))
        {
            // Stored before the player is known: the log-in of last time belongs to the device.
            SaveAndLoadProxy.Instance.Save(LAST_LOGIN, LoginProvider.Guest.LastLogin[0]);
            Continue(login);
            return;
        }
        // Refusals and a lost line have their own words already.
        if (reply.Kind == ReplyKind.Empty) ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("TRY_AGAIN"), HandleLoginAsGuest);
        GameEvents.OnShowLoginScreen.Raise();
    }

    private static void Continue(LoggedIn login)
    {
        DataProcessManager.Instance.InitialiseUserData(login);
        Log.Info($"Logged in as {login}.");
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        APIManager.Instance.ReportAPIAction(APIActionList.USER_LOGGED_IN);
        GameEvents.OnLoginSuccessful.Raise();
        LoadEvents.OnShowLoadingScreen.Raise();
        _ = DataProcessManager.Instance.InitiateDataLoading(LanguageManager.Instance.CurrentLanguage);
    }
}
