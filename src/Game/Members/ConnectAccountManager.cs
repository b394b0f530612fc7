using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Login;
using Quillfern.Game.Login.Providers;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Members;

/// <summary>Connects accounts of other services and those by e-mail to whoever is signed in.</summary>
public sealed class ConnectAccountManager : PlayerManager<ConnectAccountManager>
{
    private const string CONNECT_ACCOUNT_UPSELL_TIME_SHOWN = "connectAccountUpsellTimeShownSaveKey";

    /// <summary>By which the last choice between two players has come.</summary>
    private ProviderProof? m_ToChoose;
    private readonly Busy m_Proving = new();
    private bool m_WasRefused;

    /// <summary>The two players of the last choice.</summary>
    public IReadOnlyList<ChooseAccountData> AccountList { get; private set; } = [];

    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;
    private static bool IsSignedIn => UserManager.Instance.Information.UserID != -1;

    /// <summary>With what the player has written.</summary>
    public void Login(string email, string password) => Login(new EmailCredentials(email, password).Token, isWritten: true);

    /// <summary>Connects the account when somebody is signed in, else logs in with it.</summary>
    /// <param name="isWritten">False for what the device remembers.</param>
    public void Login(string token, bool isWritten)
    {
        if (IsSignedIn) _ = ConnectAccountProvider(new(LoginProvider.Email, EmailCredentials.PROVIDER, token));
        else AuthenticationEvents.OnUserEmailLoginProviderTokenResponse.Raise(token, isWritten);
    }

    /// <summary>Remembers for the next start by what the server has let the player in.</summary>
    public static void SaveLastLogin(ProviderProof proof)
    {
        proof.Provider.Remember();
        if (proof.Provider == LoginProvider.Email) EmailAccountManager.Remember(proof.Token);
    }

    public void ConnectFacebook() => _ = Connect(FacebookAuthentication.Instance.Authenticate);
    public void ConnectApple() => _ = Connect(AppleAuthentication.Instance.Register);

    /// <summary>Says which of two players he wants to be. The game begins anew as that one.</summary>
    public async Task ChooseProfile(int userId, string verificationToken)
    {
        var reply = await Line.Ask(new ChooseProfile { UserId = userId, VerificationToken = verificationToken });
        if (IsDestroyed || reply.HasToldWhy) return;
        if (reply.IsResult(out var choice) && choice.Result && m_ToChoose is { } proof)
        {
            SaveLastLogin(proof);
            if (userId == UserManager.Instance.Information.UserID)
            {
                // From now on the guest's secret opens the other purse.
                if (GameManager.Instance.LoginType == LoginType.Guest) DeviceGuests.PutFirst(DeviceGuests.All[0] with { Player = AccountList[1].UserID });
                RememberSigning(proof, choice.Chips);
            }
            else await GamesController.Instance.GetUp();
            ApplicationManager.Instance.RestartGame();
            return;
        }
        PopupManager.Instance.ShowMessage(Text.Key("CHOOSE_PROFILE_FAILED"), Text.Key("CHOOSE_PROFILE_FAILED_MESSAGE"));
    }

    protected override void OnCreate()
    {
        Line.Listen<EmailLoginRefused>(Refuse);
        Hear(GameEvents.OnGameDataProcessed, ShowSigningGift);
        Hear(GameEvents.OnGameDataProcessed, OfferConnection);
    }

    /// <summary>By a service of others, which may fail, or in which the player may change his mind.</summary>
    private async Task Connect(Func<Task<ProviderProof?>> prove)
    {
        if (m_Proving.IsOn) return;
        var proof = await m_Proving.During(prove);
        if (!IsDestroyed && proof is not null) await ConnectAccountProvider(proof);
    }

    /// <summary>Once a week, for those who are known by the social network alone.</summary>
    private static void OfferConnection()
    {
        var connected = ConnectProviderManager.Instance;
        if (connected.IsProviderConnected(EmailCredentials.PROVIDER) || !connected.IsProviderConnected("facebook")) return;
        if (!Cooldowns.IsDue(CONNECT_ACCOUNT_UPSELL_TIME_SHOWN, TimeManager.TIME_ONE_WEEK_IN_SECONDS, UserManager.Instance.Information.CreationDate)) return;
        Cooldowns.Record(CONNECT_ACCOUNT_UPSELL_TIME_SHOWN);
        PopupManager.Instance.EnqueuePopup<ConnectAccountPopup>(Arrival.Announcement);
    }

    private static void RememberSigning(ProviderProof proof, long chips)
    {
        if (proof.Provider != LoginProvider.Email) return;
        ConnectProviderManager.Instance.JustSigned = (EmailCredentials.Read(proof.Token).Email, chips);
        // Until the game has begun anew, when nothing is held back any more.
        _ = Wallet.Instance.Hold(chips);
    }

    /// <summary>Who comes back to a table finds the gift in his purse, and reads of it later. In the lobby it flies there.</summary>
    private static void ShowSigningGift()
    {
        var signed = ConnectProviderManager.Instance.JustSigned;
        ConnectProviderManager.Instance.JustSigned = null;
        if (signed is not var (email, chips)) return;
        var gift = Prize.Chips(chips);
        var isAtTable = UserManager.Instance.UserMultiPlayerRoomInfoList.Count > 0;
        PopupManager.Instance.EnqueuePopup(new Signed(email, chips == 0 ? null : isAtTable ? Reward.Preview(gift) : Reward.Of(gift, default)));
    }

    private void Refuse(EmailLoginRefused refused)
    {
        m_WasRefused = true;
        AuthenticationEvents.OnUserLoginFailed.Raise(refused.ErrorMessage, refused.Time);
        if (refused.CanTakeBack) EmailAccountManager.Instance.OfferOldPassword(refused.Time);
    }

    private async Task ConnectAccountProvider(ProviderProof proof)
    {
        m_WasRefused = false;
        var reply = await Line.Ask(new ConnectAccount { Provider = proof.Name, ProviderToken = proof.Token });
        // Of this try only: the next one may be on its way already.
        var wasRefused = m_WasRefused;
        m_WasRefused = false;
        if (IsDestroyed || wasRefused) return;
        if (!reply.IsResult(out var connected))
        {
            AuthenticationEvents.OnUserLoginFailed.Raise(EmailReasons.Of(reply.Kind), 0);
            return;
        }
        if (connected.Result == AccountConnected.CHOOSE_PROFILE)
        {
            (AccountList, m_ToChoose) = (connected.Profiles, proof);
            PopupManager.Instance.Show(new ProfileChoice(connected.Profiles, connected.VerificationToken, connected.KeptUntil));
            PopupManager.Instance.Hide<EmailLoginPopup>();
            PopupManager.Instance.Hide<EmailRegistrationPopup>();
        }
        else if (connected.Result == AccountConnected.CONNECTED)
        {
            if (GameManager.Instance.LoginType == LoginType.Guest && proof.Provider == LoginProvider.Email) DeviceGuests.LetGo();
            SaveLastLogin(proof);
            RememberSigning(proof, connected.Chips);
            AuthenticationEvents.OnUserLoginSuccessful.Raise();
            await Waits.WaitForSeconds(GuestBook.SIGNING_SECONDS, DestroyToken);
            if (!IsDestroyed) ApplicationManager.Instance.RestartGame();
        }
    }
}
