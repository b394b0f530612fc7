using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Breaks;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Login.Age;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Members;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Http.Services;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Login;

/// <summary>
/// Takes the player from the loaded configuration to the loading of his data: age, consent, then the log-in of last time by itself, or the start
/// screen's buttons. Whatever goes wrong ends at these buttons. Lives on the start scene.
/// </summary>
public sealed class LoginManager : Component
{
    private bool m_IsLoggingIn;
    private bool m_WasRefused;

    protected override void OnCreate()
    {
        GameEvents.OnStartLogin += AskForAge;
        AuthenticationEvents.OnPlayAsGuestSelected += HandleLoginAsGuest;
        AuthenticationEvents.OnEmailLoginSelected += HandleEmailSelected;
        AuthenticationEvents.OnUserEmailLoginProviderTokenResponse += HandleLoginWithEmail;
        AuthenticationEvents.OnUserLoginFailed += NoteRefusal;
    }

    protected override void OnDestroy()
    {
        GameEvents.OnStartLogin -= AskForAge;
        AuthenticationEvents.OnPlayAsGuestSelected -= HandleLoginAsGuest;
        AuthenticationEvents.OnEmailLoginSelected -= HandleEmailSelected;
        AuthenticationEvents.OnUserEmailLoginProviderTokenResponse -= HandleLoginWithEmail;
        AuthenticationEvents.OnUserLoginFailed -= NoteRefusal;
    }

    private void AskForAge()
    {
        if (GameManager.Instance.AgeGateRequired && !AgeMemory.IsConfirmed) PopupManager.Instance.Show(new AgeQuestion(AskForConsent));
        else AskForConsent();
    }

    private void AskForConsent()
    {
        if (IsDestroyed) return;
        if (ConsentManager.Instance.IsNewPrivacyPolicyAvailable) PopupManager.Instance.Show(new ConsentQuestion(StartLogin));
        else StartLogin();
    }

    private void StartLogin()
    {
        if (IsDestroyed) return;
        switch (LoginProvider.Last?.Type)
        {
            case LoginType.Guest: HandleLoginAsGuest(); break;
            case LoginType.Email: HandleEmailSelected(); break;
            default: GameEvents.OnShowLoginScreen.Raise(); break;
        }
    }

    private void HandleLoginAsGuest()
    {
        // The box that offers to try again outlives the scene.
        if (IsDestroyed) return;
        var secret = DeviceIdentity.Load(Stage.Current.Host.DataFolder).GuestSecret;
        _ = LogIn(LoginProvider.Guest, secret, GameManager.Instance.Config.BuildPlatformText);
    }

    private void HandleEmailSelected()
    {
        var token = ConnectAccountManager.StoredToken;
        if (token.Length > 0)
        {
            ConnectAccountManager.Instance.Login(token);
            return;
        }
        GameEvents.OnShowLoginScreen.Raise();
        PopupManager.Instance.Show(new EmailLogin());
    }

    private void HandleLoginWithEmail(string token) => _ = LogIn(LoginProvider.Email, token, EmailCredentials.PROVIDER);

    private async Task LogIn(LoginProvider provider, string token, string name)
    {
        if (m_IsLoggingIn) return;
        (m_IsLoggingIn, m_WasRefused) = (true, false);
        GameManager.Instance.LoginType = provider.Type;
        var reply = await UserService.DoLogin(token, name, ConsentManager.Instance.ToConsent());
        m_IsLoggingIn = false;
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        if (reply.IsResult(out var login)) Continue(login);
        else ShowWhatFailed(reply.Kind);
    }

    private void ShowWhatFailed(ReplyKind kind)
    {
        GameEvents.OnShowLoginScreen.Raise();
        if (GameManager.Instance.LoginType == LoginType.Email) TellWriter();
        // Refusals and a lost line have their own words already.
        else if (kind == ReplyKind.Empty) ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("TRY_AGAIN"), HandleLoginAsGuest);
    }

    /// <summary>The guest book says what is wrong. It is open unless the device has tried what it remembers.</summary>
    private void TellWriter()
    {
        if (!m_WasRefused) AuthenticationEvents.OnUserLoginFailed.Raise(EmailReasons.NO_SERVER);
        else if (!PopupManager.Instance.IsPopupOpen<EmailLoginPopup>() && !PopupManager.Instance.IsPopupOpen<EmailRegistrationPopup>())
        {
            ConnectAccountManager.ForgetLogin();
            PopupManager.Instance.Show(new EmailLogin());
        }
    }

    private void NoteRefusal(string reason) => m_WasRefused = true;

    private async void Continue(LoggedIn login)
    {
        // Stored before the player is known: the log-in of last time belongs to the device.
        if (GameManager.Instance.LoginType == LoginType.Email)
        {
            AuthenticationEvents.OnUserLoginSuccessful.Raise();
            ConnectAccountManager.Instance.SaveLastLogin();
        }
        else LoginProvider.Guest.Remember();
        DataProcessManager.Instance.InitialiseUserData(login);
        Log.Info($"Logged in as {login}.");
        if (login.AccountDeletionPending) AccountDeletionManager.StartCancellationProcess(login.DeletedAt, () => _ = LetIn());
        else await LetIn();
    }

    /// <summary>Unless he takes a break from the game.</summary>
    private async Task LetIn()
    {
        if (await SelfExcludeManager.Instance.CheckSelfExclusion() || IsDestroyed || ApplicationManager.Instance.Restarting) return;
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        GameEvents.OnLoginSuccessful.Raise();
        AuthenticationEvents.LogInComplete.Raise();
        APIManager.Instance.ReportAPIAction(APIActionList.USER_LOGGED_IN);
        PopupManager.Instance.Hide<EmailLoginPopup>();
        PopupManager.Instance.Hide<EmailRegistrationPopup>();
        LoadEvents.OnShowLoadingScreen.Raise();
        _ = DataProcessManager.Instance.InitiateDataLoading(LanguageManager.Instance.CurrentLanguage);
    }
}
