using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Breaks;
using Quillfern.Game.Members;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Start;

/// <summary>
/// Logs the player in, after the configuration has been loaded and before the player's data is. It asks for age and consent, then repeats
/// the device's last log-in or shows the buttons of the start screen. After any failure, the buttons appear again. Belongs to the start
/// scene.
/// </summary>
public sealed class LoginManager : Component
{
    private readonly Busy m_LoggingIn = new();
    private (string Reason, long Time) m_Refusal = ("", 0);

    protected override void OnCreate()
    {
        Hear(GameEvents.OnStartLogin, new EntryQuestions(this, StartLogin).Ask);
        Hear(AuthenticationEvents.OnPlayAsGuestSelected, () => HandleLoginAsGuest(startsOver: true));
        Hear(AuthenticationEvents.OnEmailLoginSelected, HandleEmailSelected);
        Hear(AuthenticationEvents.OnFacebookLoginSelected, HandleLoginWithFacebook);
        Hear(AuthenticationEvents.OnAppleLoginSelected, HandleAppleLoginSelected);
        Hear(AuthenticationEvents.OnUserEmailLoginProviderTokenResponse, HandleLoginWithEmail);
        Hear(AuthenticationEvents.OnUserLoginFailed, NoteRefusal);
        // The next attempt asks the player again, who may want to use another account.
        HearAny(FacebookEvents.OnLoginFailed, FacebookManager.Instance.Logout);
    }

    private void StartLogin()
    {
        if (IsDestroyed) return;
        if (GameManager.Instance.TakeLostGuest())
        {
            ExplainLostGuest();
            return;
        }
        switch (LoginProvider.Last?.Type)
        {
            case LoginType.Guest: HandleLoginAsGuest(startsOver: false); break;
            case LoginType.Email: HandleEmailSelected(); break;
            case LoginType.Facebook: HandleLoginWithFacebook(); break;
            case LoginType.Apple: _ = LogIn(AppleAuthentication.Instance.Login()); break;
            default: GameEvents.OnShowLoginScreen.Raise(); break;
        }
    }

    /// <summary>
    /// Explains that this device doesn't know its guest account any more. Otherwise, the guest would begin with a new purse without knowing
    /// why. Now they can try to restore the data first.
    /// </summary>
    private static void ExplainLostGuest()
    {
        GameEvents.OnShowLoginScreen.Raise();
        PopupManager.Instance.ShowMessage(Text.Key("GUEST_LOST"), Text.Key("GUEST_LOST_MESSAGE", ("FOLDER", Stage.Current.Host.DataFolder)));
    }

    /// <param name="startsOver">
    /// Whether the player has pressed the button for guests. If this device's guest has created an e-mail account, they then get a new
    /// purse. An automatic log-in is refused in that case.
    /// </param>
    private void HandleLoginAsGuest(bool startsOver)
    {
        // The popup that offers another attempt can stay open longer than the scene.
        if (IsDestroyed) return;
        var secret = DeviceGuests.All[0].Secret;
        _ = LogIn(new ProviderProof(LoginProvider.Guest, ApplicationManager.Instance.Config.BuildPlatformText, secret, StartsOver: startsOver));
    }

    private void HandleEmailSelected()
    {
        var token = EmailAccountManager.StoredToken;
        if (token.Length > 0)
        {
            ConnectAccountManager.Instance.Login(token, isWritten: false);
            return;
        }
        GameEvents.OnShowLoginScreen.Raise();
        PopupManager.Instance.Show(new EmailLogin());
    }

    private void HandleLoginWithEmail(string token, bool isWritten) =>
        _ = LogIn(new ProviderProof(LoginProvider.Email, EmailCredentials.PROVIDER, token) { IsWritten = isWritten });

    private void HandleLoginWithFacebook() => _ = LogIn(FacebookAuthentication.Instance.Authenticate());
    private void HandleAppleLoginSelected() => _ = LogIn(AppleAuthentication.Instance.Register());

    /// <summary>
    /// Waits until a provider has proved the player's identity, and logs in with that. If there is no proof, for example because the player
    /// has cancelled, shows the buttons again.
    /// </summary>
    private async Task LogIn(Task<ProviderProof?> proving)
    {
        var proof = await proving;
        if (IsDestroyed) return;
        if (proof is null) GameEvents.OnShowLoginScreen.Raise();
        else await LogIn(proof);
    }

    private async Task LogIn(ProviderProof proof)
    {
        if (m_LoggingIn.IsOn) return;
        m_Refusal = ("", 0);
        Session.Instance.LoginType = proof.Provider.Type;
        var reply = await m_LoggingIn.During(() => UserService.DoLogin(proof, ConsentManager.Instance.ForLogin));
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        if (reply.IsResult(out var login)) Continue(login, proof);
        else ShowWhatFailed(reply.Kind, proof);
    }

    private void ShowWhatFailed(ReplyKind kind, ProviderProof proof)
    {
        GameEvents.OnShowLoginScreen.Raise();
        if (proof.Provider == LoginProvider.Email) ShowEmailFailure(kind, proof);
        else if (m_Refusal.Reason == EmailRefusals.SIGNED)
        {
            // This device hasn't received the answer that the address is connected. Otherwise, it would have removed the guest then.
            DeviceGuests.LetGo();
            PopupManager.Instance.ShowMessage(Text.Key("GUEST_HAS_SIGNED"), Text.Key("GUEST_HAS_SIGNED_MESSAGE"));
        }
        // Refusals and connection problems have shown their own messages.
        else if (kind == ReplyKind.Empty && proof.Provider == LoginProvider.Guest)
            PopupManager.Instance.ShowSomethingWentWrong(Text.Key("TRY_AGAIN"), () => HandleLoginAsGuest(proof.StartsOver));
    }

    /// <summary>
    /// Shows why the log-in by e-mail has failed. If the server has refused the data and no popup for them is open, it opens now: the device
    /// remembered the data, or the player has closed the popup in the meantime.
    /// </summary>
    private void ShowEmailFailure(ReplyKind kind, ProviderProof proof)
    {
        if (m_Refusal.Reason.Length == 0) AuthenticationEvents.OnUserLoginFailed.Raise(EmailReasons.Of(kind), 0);
        else if (!PopupManager.Instance.IsPopupOpen<EmailLoginPopup>() && !PopupManager.Instance.IsPopupOpen<EmailRegistrationPopup>())
        {
            // If the device remembered the password, the player has probably replaced it in the browser. They haven't entered a wrong one, and
            // are only asked for the new one.
            var refusal = m_Refusal.Reason == EmailRefusals.INCORRECT && !proof.IsWritten ? EmailReasons.NO_PASSWORD : m_Refusal.Reason;
            PopupManager.Instance.Show(new EmailLogin(EmailCredentials.Read(proof.Token).Email) { Refusal = refusal, RefusalTime = m_Refusal.Time });
            // After too many attempts, the server refuses even the right password, so the stored one may still be right. After any other
            // refusal, it is deleted.
            if (!proof.IsWritten && m_Refusal.Reason != EmailRefusals.TOO_MANY_TRIES) EmailAccountManager.Delete();
        }
    }

    private void NoteRefusal(string reason, long time) => m_Refusal = (reason, time);

    private async void Continue(LoggedIn login, ProviderProof proof)
    {
        if (proof.Provider == LoginProvider.Email) AuthenticationEvents.OnUserLoginSuccessful.Raise();
        ConnectAccountManager.SaveLastLogin(proof);
        DataProcessManager.Instance.InitialiseUserData(login);
        if (login.SigningGift > 0) ConnectProviderManager.Instance.JustSigned = (login.UserId, proof.Email, login.SigningGift);
        Log.Info($"Logged in as {login}.");
        AccountDeletionManager.NoteDay(login.DeletedAt);
        var isGuest = proof.Provider == LoginProvider.Guest;
        if (isGuest) DeviceGuests.Add(proof.Token, login);
        if (login.AccountDeletionPending) AccountDeletionManager.StartCancellationProcess(login.DeletedAt, Stay, isGuest ? LetOtherGuestIn : null);
        else await LetIn();

        void Stay()
        {
            if (isGuest) DeviceGuests.PutFirst(new(proof.Token, login.UserId));
            _ = LetIn();
        }
    }

    /// <summary>
    /// Starts the game for another guest of this device, because the current guest's account is waiting to be deleted. A player who takes a
    /// break can't avoid it this way.
    /// </summary>
    private async Task LetOtherGuestIn()
    {
        if (await IsKeptOut() || IsDestroyed || ApplicationManager.Instance.Restarting) return;
        DeviceGuests.PutFirst(DeviceGuests.All.FirstOrDefault(static guest => guest.LeavesAt == 0) ?? new(DeviceIdentity.NewSecret()));
        ApplicationManager.Instance.RestartGame();
    }

    /// <summary>Whether the player takes a break from the game. False if that can't be found out.</summary>
    private static async Task<bool> IsKeptOut()
    {
        try
        {
            return await SelfExcludeManager.Instance.CheckSelfExclusion();
        }
        catch (Exception fault)
        {
            Log.Error("The question for breaks fails and is passed over.", fault);
            return false;
        }
    }

    /// <summary>Starts the game, unless the player takes a break. A player who hasn't accepted the privacy policy is asked first.</summary>
    private async Task LetIn()
    {
        var isKeptOut = await IsKeptOut();
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        if (isKeptOut)
        {
            // A thief may use the break to request a new password. So even a player who is kept out is asked whether the request came from
            // them.
            EmailAccountManager.Instance.AskForLetter(isKeptOut: true);
            return;
        }
        PopupManager.Instance.Hide<EmailLoginPopup>();
        PopupManager.Instance.Hide<EmailRegistrationPopup>();
        if (ConsentManager.Instance.IsNewPrivacyPolicyAvailable) PopupManager.Instance.Show(new ConsentQuestion(Enter));
        else Enter();
    }

    private void Enter()
    {
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        GameEvents.OnLoginSuccessful.Raise();
        AuthenticationEvents.LogInComplete.Raise();
        APIManager.Instance.ReportAPIAction(APIActionList.USER_LOGGED_IN);
        LoadEvents.OnShowLoadingScreen.Raise();
        _ = DataProcessManager.Instance.InitiateDataLoading(LanguageManager.Instance.CurrentLanguage);
    }
}
