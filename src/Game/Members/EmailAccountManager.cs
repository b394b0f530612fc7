using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>
/// Creates and opens e-mail accounts with what the player enters into the guest book. The credentials of the last log-in are kept for the
/// next start, encrypted and outside the preferences.
/// </summary>
public sealed class EmailAccountManager : PlayerManager<EmailAccountManager>
{
    private const string EMAIL_CREDENTIALS_SAVE_KEY = "emailCredentialsSaveKey";

    /// <summary>The key of the time at which the last password letter that the player has confirmed was requested, in server seconds.</summary>
    private const string CONFIRMED_LETTER = "ConfirmedPasswordLetter";

    /// <summary>The credentials that the player entered last.</summary>
    private EmailCredentials m_Credentials = new("", "");

    /// <summary>The credentials of the last log-in; empty if this device doesn't remember any.</summary>
    public static string StoredToken => Storage.Load();

    /// <summary>The address of the last log-in; empty if this device doesn't remember any.</summary>
    public static string StoredAddress => EmailCredentials.Read(StoredToken).Email;

    private static ProtectedStorage Storage => new(Stage.Current.Host.DataFolder, EMAIL_CREDENTIALS_SAVE_KEY);

    public static void Remember(string token) => Storage.Save(token);

    /// <summary>Deletes the stored credentials, since they don't open the account any more.</summary>
    public static void Delete() => Storage.Delete();

    protected override void OnCreate()
    {
        Hear(AuthenticationEvents.OnUserEmailLogin, CheckAndLogin);
        Hear(AuthenticationEvents.OnUserEmailRegister, CheckAndRegister);
        Hear(GameEvents.OnLoginSuccessful, () => AskForLetter());
        ExternalCommunicationManager.Instance.Listen<PasswordAsked>(HandlePasswordRequest);
    }

    /// <summary>Opens the web page on which the player can choose a new password.</summary>
    public static void OpenPasswordPage() => ApplicationManager.Instance.OpenUrl(PasswordPage);

    /// <summary>Address of the web page on which the player can choose a new password; empty if the server has none.</summary>
    public static string PasswordPage => DataPairManager.Instance.GetString(MemberSettings.PASSWORD_PAGE, removeBackslash: true);

    /// <summary>
    /// If somebody has requested a new password for the player's account, asks the player whether it was them, until they have answered.
    /// </summary>
    /// <param name="isKeptOut">
    /// Whether the player takes a break and can't play. The question then appears above the popup about the break.
    /// </param>
    public void AskForLetter(bool isKeptOut = false)
    {
        if (UserManager.Instance.Information.PasswordAskedAt is not (> 0 and var askedAt)
            || SaveAndLoadProxy.Instance.LoadLong(CONFIRMED_LETTER) == askedAt) return;
        var question = new DecisionPopupParams
        {
            Title = Text.Key("WAS_IT_YOU"),
            Message = Text.Key("WAS_IT_YOU_MESSAGE", ("DATE", MomentOf(askedAt))),
            YesAction = () => SaveAndLoadProxy.Instance.SaveLong(CONFIRMED_LETTER, askedAt),
            NoAction = static () => _ = ExternalCommunicationManager.Instance.Ask(new WithdrawPasswordLetter()),
            // Without this action, closing the popup would count as a No and withdraw the letter.
            CloseAction = static () => { },
            StaysOnTop = isKeptOut,
        };
        if (isKeptOut) PopupManager.Instance.Show(question);
        else PopupManager.Instance.EnqueuePopup(question);
    }

    /// <summary>The player has entered a password that was valid until somebody replaced it. Offers to make it valid again.</summary>
    /// <param name="changedAt">Server seconds at which the password was replaced.</param>
    public void OfferOldPassword(long changedAt)
    {
        var written = m_Credentials;
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("OLD_PASSWORD"),
            Message = Text.Key("OLD_PASSWORD_MESSAGE", ("DATE", EmailReasons.DateOf(changedAt))),
            YesAction = () => _ = RestorePassword(written),
            StaysOnTop = true,
        });
    }

    /// <summary>Handles the server's message that somebody has just requested a new password for the player's account.</summary>
    private void HandlePasswordRequest(PasswordAsked asked)
    {
        var user = UserManager.Instance.Information;
        if (user.PasswordAskedAt == asked.AskedAt) return;
        user.PasswordAskedAt = asked.AskedAt;
        AskForLetter();
    }

    private async Task RestorePassword(EmailCredentials written)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new RestorePassword { ProviderToken = written.Token });
        if (!IsDestroyed && reply.IsResult(out var taken) && taken.Success) ConnectAccountManager.Instance.Login(written.Email, written.Password);
    }

    private static Text MomentOf(long time) => Times.Moment(DateTimeOffset.FromUnixTimeSeconds(time).LocalDateTime);

    private void CheckAndLogin(string email, string password)
    {
        m_Credentials = new(email, password);
        if (IsComplete(email, password)) ConnectAccountManager.Instance.Login(email, password);
    }

    private void CheckAndRegister(string email, string password)
    {
        m_Credentials = new(email, password);
        if (IsComplete(email, password)) _ = RegisterAccount(email, password);
    }

    private static bool IsComplete(string email, string password)
    {
        var missing = email.Length == 0 ? EmailRefusals.NOT_VALID : password.Length == 0 ? EmailReasons.NO_PASSWORD : "";
        if (missing.Length > 0) AuthenticationEvents.OnCredentialValidationFailed.Raise(missing);
        return missing.Length == 0;
    }

    private async Task RegisterAccount(string email, string password)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new CreateEmailAccount { Email = email, Password = password });
        if (IsDestroyed) return;
        if (reply.IsResult(out var created) && created.Success) ConnectAccountManager.Instance.Login(email, password);
        else AuthenticationEvents.OnUserRegisterFailed.Raise(created?.ErrorMessage is { Length: > 0 } why ? why : EmailReasons.Of(reply.Kind));
    }
}
