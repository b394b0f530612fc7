using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Providers;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Members;

/// <summary>Connects e-mail accounts and those of other services to the player who is logged in.</summary>
public sealed class ConnectAccountManager : PlayerManager<ConnectAccountManager>
{
    private const string CONNECT_ACCOUNT_UPSELL_TIME_SHOWN = "connectAccountUpsellTimeShownSaveKey";

    /// <summary>
    /// Proves that the user owns an account that already belonged to another player. Saved as the last log-in when they have chosen with
    /// which of the two players to continue.
    /// </summary>
    private ProviderProof? m_ToChoose;
    private readonly Busy m_Proving = new();
    private bool m_WasRefused;

    /// <summary>
    /// The two players between whom the user has to choose: the one who is logged in, and the one to whom the account already belonged.
    /// </summary>
    public IReadOnlyList<ChooseAccountData> AccountList { get; private set; } = [];

    /// <summary>The chips that the player would get for their first e-mail account; 0 if they get none.</summary>
    public long SigningGift { get; internal set; }

    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;
    private static bool IsSignedIn => UserManager.Instance.Information.UserID != -1;

    /// <summary>Connects the e-mail account that the player has just entered or, if nobody is logged in, logs in with it.</summary>
    public void Login(string email, string password) => Login(new EmailCredentials(email, password).Token, isWritten: true);

    /// <summary>Connects the account if a player is logged in. Otherwise, logs in with it.</summary>
    /// <param name="isWritten">Whether the player has just entered the credentials. False if the device remembered them.</param>
    public void Login(string token, bool isWritten)
    {
        if (IsSignedIn) _ = ConnectAccountProvider(new(LoginProvider.Email, EmailCredentials.PROVIDER, token));
        else AuthenticationEvents.OnUserEmailLoginProviderTokenResponse.Raise(token, isWritten);
    }

    /// <summary>Saves the provider of a successful log-in, so that the next start uses it again.</summary>
    public static void SaveLastLogin(ProviderProof proof)
    {
        proof.Provider.Remember();
        if (proof.Provider == LoginProvider.Email) EmailAccountManager.Remember(proof.Token);
    }

    public void ConnectFacebook() => _ = Connect(FacebookAuthentication.Instance.Authenticate);
    public void ConnectApple() => _ = Connect(AppleAuthentication.Instance.Register);

    /// <summary>Tells the server with which of the two players the user continues, and restarts the game as that player.</summary>
    public async Task ChooseProfile(int userId, string verificationToken)
    {
        var reply = await Line.Ask(new ChooseProfile { UserId = userId, VerificationToken = verificationToken });
        if (IsDestroyed || ApplicationManager.Instance.Restarting) return;
        // The address opens the other player in any case. So even without an answer, the restart that is now offered leads to them.
        if (reply.Kind == ReplyKind.GaveUp && !UserManager.Instance.IsUser(userId) && m_ToChoose is { } other) SaveLastLogin(other);
        if (reply.IsExplained) return;
        if (reply.IsResult(out var choice) && choice.Result && m_ToChoose is { } proof)
        {
            SaveLastLogin(proof);
            if (UserManager.Instance.IsUser(userId))
            {
                // The guest now owns the e-mail account. In exchange, the guest's secret on this device leads to the account's previous
                // player.
                if (Session.Instance.LoginType == LoginType.Guest) DeviceGuests.PutFirst(DeviceGuests.All[0] with { Player = AccountList[1].UserID });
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
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(GameEvents.OnGameDataProcessed, ShowSigningGift);
        Hear(GameEvents.OnGameDataProcessed, OfferConnection);
    }

    private void Apply(GameData data) => SigningGift = HttpRecord.Read<MemberData>(data.All).SigningGift;

    /// <summary>Connects an account of another service. That may fail, and the player may cancel it.</summary>
    private async Task Connect(Func<Task<ProviderProof?>> prove)
    {
        if (m_Proving.IsOn) return;
        var proof = await m_Proving.During(prove);
        if (!IsDestroyed && proof is not null) await ConnectAccountProvider(proof);
    }

    /// <summary>Suggests an e-mail account once a week to players who only use the social network.</summary>
    private static void OfferConnection()
    {
        var connected = ConnectProviderManager.Instance;
        if (connected.IsProviderConnected(EmailCredentials.PROVIDER) || !connected.IsProviderConnected(ProviderNames.FACEBOOK)) return;
        if (!Cooldowns.IsDue(CONNECT_ACCOUNT_UPSELL_TIME_SHOWN, TimeManager.TIME_ONE_WEEK_IN_SECONDS, UserManager.Instance.Information.CreationDate)) return;
        Cooldowns.Record(CONNECT_ACCOUNT_UPSELL_TIME_SHOWN);
        PopupManager.Instance.EnqueuePopup<ConnectAccountPopup>(Arrival.Announcement);
    }

    private static void RememberSigning(ProviderProof proof, long chips)
    {
        ConnectProviderManager.Instance.JustSigned = (UserManager.Instance.Information.UserID, proof.Email, chips);
        // The server has already paid the gift. The chips counter leaves it out until the game has restarted, so that the gift can fly
        // there.
        _ = Wallet.Instance.Hold(chips);
    }

    /// <summary>
    /// Shows the gift for a new account. In the lobby, the gift flies to the purse. If the player returns to a table, the gift is in
    /// their purse already, and this popup tells them later. If they log out at the table, it tells them after the next log-in.
    /// </summary>
    private static void ShowSigningGift()
    {
        if (ConnectProviderManager.Instance.JustSigned is not var (player, email, chips) || !UserManager.Instance.IsUser(player)) return;
        var gift = Prize.Chips(chips);
        var isAtTable = UserManager.Instance.UserMultiPlayerRoomInfoList.Count > 0;
        var signed = new Signed(email, chips == 0 ? null : isAtTable ? Reward.Preview(gift) : Reward.Of(gift, default));
        PopupManager.Instance.EnqueuePopup(() =>
        {
            ConnectProviderManager.Instance.JustSigned = null;
            PopupManager.Instance.Show(signed);
        });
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
        // Whether the server has refused this attempt. The field is reset immediately, since the player may begin another attempt.
        var wasRefused = m_WasRefused;
        m_WasRefused = false;
        if (IsDestroyed || wasRefused) return;
        if (!reply.IsResult(out var connected))
        {
            AuthenticationEvents.OnUserLoginFailed.Raise(EmailReasons.Of(reply.Kind), 0);
            return;
        }
        if (connected is { Result: AccountConnected.CHOOSE_PROFILE, Profiles.Count: 2 })
        {
            (AccountList, m_ToChoose) = (connected.Profiles, proof);
            PopupManager.Instance.Show(new ProfileChoice(connected.Profiles, connected.VerificationToken, connected.KeptUntil));
            PopupManager.Instance.Hide<EmailLoginPopup>();
            PopupManager.Instance.Hide<EmailRegistrationPopup>();
        }
        else if (connected.Result == AccountConnected.CONNECTED)
        {
            if (Session.Instance.LoginType == LoginType.Guest && proof.Provider == LoginProvider.Email) DeviceGuests.LetGo();
            SaveLastLogin(proof);
            RememberSigning(proof, connected.Chips);
            AuthenticationEvents.OnUserLoginSuccessful.Raise();
            await Waits.WaitForSeconds(GuestBook.SIGNING_SECONDS, DestroyToken);
            if (!IsDestroyed) ApplicationManager.Instance.RestartGame();
        }
        else
        {
            Log.Warning($"The answer \"{connected.Result}\" with {connected.Profiles.Count} profiles can't be used.");
            AuthenticationEvents.OnUserLoginFailed.Raise(EmailReasons.NO_SERVER, 0);
        }
    }
}
