using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Members;

/// <summary>
/// E-mail accounts, which open a player's purse on every client of this server. Also the names of players, and the deletion of accounts.
/// </summary>
public sealed class MembersFeature : Feature
{
    private const int MOST_DEVICE_IDS = 20;

    private readonly Services m_Services;
    private readonly EmailAccounts m_Emails;
    private readonly ProfileChoices m_Choices;
    private readonly PasswordLetters m_Letters;
    private readonly Names m_Names;
    private readonly Departures m_Departures;

    public MembersFeature(Services services)
    {
        (m_Services, m_Emails, m_Names, m_Departures) = (services, new(services), new(services), new(services));
        (m_Choices, m_Letters) = (new(services, m_Emails), new(services, m_Emails));
    }

    public override string Name => "members";

    public override IReadOnlyList<string> Storage =>
    [
        """
        CREATE TABLE email_account (
            address TEXT PRIMARY KEY, password TEXT NOT NULL, account INTEGER REFERENCES account (id), created_at INTEGER NOT NULL) STRICT
        """,
        """
        CREATE TABLE member (
            account INTEGER PRIMARY KEY REFERENCES account (id),
            seen_at INTEGER NOT NULL DEFAULT 0, renamed_at INTEGER NOT NULL DEFAULT 0, leaves_at INTEGER NOT NULL DEFAULT 0) STRICT
        """,
        "ALTER TABLE member ADD COLUMN signed_at INTEGER NOT NULL DEFAULT 0",
        """
        CREATE TABLE password_letter (
            address TEXT PRIMARY KEY, key BLOB NOT NULL, asked_at INTEGER NOT NULL, opens_at INTEGER NOT NULL, is_owners INTEGER NOT NULL DEFAULT 0) STRICT
        """,
        "CREATE TABLE old_password (address BLOB PRIMARY KEY, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL) STRICT",
        // On earlier servers, a guest could take over the address of another player, who then couldn't log in any more. These players are
        // recognised by the time of their first log-in: within ten seconds after the address was created.
        "CREATE TABLE lost_purse (account INTEGER PRIMARY KEY REFERENCES account (id), other INTEGER NOT NULL REFERENCES account (id)) STRICT",
        """
        INSERT OR IGNORE INTO lost_purse (account, other)
        SELECT lost.id, taken.account FROM email_account taken JOIN account lost ON lost.created_at BETWEEN taken.created_at AND taken.created_at + 10
        WHERE taken.account <> lost.id AND lost.id NOT IN (SELECT account FROM email_account WHERE account IS NOT NULL)
        """,
        // When the present password was set, in server seconds.
        "ALTER TABLE email_account ADD COLUMN changed_at INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE email_account ADD COLUMN taken_back_at INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE member ADD COLUMN wrote_at INTEGER NOT NULL DEFAULT 0",
        // The new table stores several old passwords for each address; the former table had only one.
        "CREATE TABLE earlier_password (address BLOB NOT NULL, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL) STRICT",
        "INSERT INTO earlier_password (address, password, refusal, ended_at) SELECT address, password, refusal, ended_at FROM old_password",
        "DROP TABLE old_password",
        "ALTER TABLE earlier_password ADD COLUMN account INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE email_account ADD COLUMN connected_at INTEGER NOT NULL DEFAULT 0",
        // These columns aren't needed any more: a purse stays with its address, and only a password proves who owns it.
        "ALTER TABLE email_account DROP COLUMN taken_back_at",
        "ALTER TABLE email_account DROP COLUMN connected_at",
        "ALTER TABLE member DROP COLUMN wrote_at",
        "ALTER TABLE password_letter DROP COLUMN is_owners",
    ];

    public override IEnumerable<IPage> Pages => [new PasswordPage(m_Services.Database, m_Emails, m_Letters)];

    public override void Open() => m_Departures.Begin();

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[MemberSettings.PASSWORD_PAGE] = $"{m_Services.Pages()}password.html?{PageWords.FOR_GAMES}";
        dataPairs[MemberSettings.SIGNING_GIFT] = $"{ProfileChoices.GIFT}";
        gameConfig[MemberSettings.ASKS_FOR_AGE] = m_Services.Settings.AsksForAge;
        gameConfig[MemberSettings.HAS_WITHDRAWAL_PAGE] = true;
    }

    public override void AddTo(Commands commands)
    {
        var logIn = commands.Find(new LogIn().Path) ?? throw new InvalidOperationException("Nobody can log in.");
        commands[new LogIn().Path] = logIn with
        {
            Prepare = m_Emails.ProveLogIn,
            Handle = call => call.Prepared is EmailProof proof ? LogIn(call, proof) : LogInAsGuest(call) ?? logIn.Handle(call),
        };
        commands[new CreateEmailAccount().Path] = new(CreateAccount, IsOpen: true, IsLogIn: true, Prepare: m_Emails.PrepareNew);
        commands[new RestorePassword().Path] = new(RestorePassword, IsOpen: true, IsLogIn: true, Prepare: m_Emails.ProveOld);
        commands[new ConnectAccount().Path] = new(Connect, Prepare: m_Emails.ProveConnection);
        commands.On<ChooseProfile, ProfileChosen>(m_Choices.Choose);
        commands.On<GetProfiles, ProfilesResult>(
            (_, request) => new() { Profiles = [.. request.Devices.Take(MOST_DEVICE_IDS).SelectMany(ProfilesOf)] }, isOpen: true);
        commands.On<WithdrawPasswordLetter, PasswordLetterWithdrawn>((call, _) =>
        {
            m_Letters.Withdraw(call.PlayerId);
            return new();
        });
        commands.On<ChangeCharacter, CharacterChanged>(m_Names.Change);
        commands.On<RequestAccountDeletion, AccountDeletionRequested>(m_Departures.Request);
        commands.On<CancelAccountDeletion, AccountDeletionCancelled>(m_Departures.Cancel);
    }

    public override void DeletePlayer(int player)
    {
        m_Letters.Withdraw(player);
        m_Emails.Leave(player);
    }

    public override void Admit(int player, LoggedIn loggedIn)
    {
        m_Services.Database.Execute($"""
            INSERT INTO member (account, seen_at) VALUES ({player}, {m_Services.Clock.Seconds}) ON CONFLICT DO UPDATE SET seen_at = excluded.seen_at
            """);
        loggedIn.DeletedAt = m_Departures.DueOf(player);
        loggedIn.AccountDeletionPending = loggedIn.DeletedAt > 0;
        loggedIn.PasswordAskedAt = m_Letters.AskedAt(player);
        if (m_Emails.Of(player).Count == 0) return;
        loggedIn.Providers = [new() { Name = EmailCredentials.PROVIDER }];
        loggedIn.SigningGift = m_Choices.GiveOnce(player);
    }

    public override void CatchUp(CommandCall call)
    {
        if (m_Letters.AskedAt(call.PlayerId) is > 0 and var askedAt) call.Others.Add(Result.Of(new PasswordAsked { AskedAt = askedAt }));
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        new MemberData { NextNameChangeAllowed = m_Names.NextChangeOf(player.Id), SigningGift = m_Choices.GiftFor(player.Id) }.AddTo(gameData);
        if (m_Services.Settings.Developers.Contains(player.Id)) gameData[OwnPlayer.KEY]![OwnPlayer.IS_DEVELOPER] = 1;
    }

    private IEnumerable<DeviceProfile> ProfilesOf(DeviceIdEntry device) => m_Services.Accounts.OfSecret(device.DeviceId) is { } player
        ? [new() { DeviceId = device.DeviceId, User = m_Choices.Describe(player.Id) }]
        : [];

    private Result LogIn(CommandCall call, EmailProof proof)
    {
        var request = HttpRecord.Read<LogIn>(call.Body);
        if (proof.Refusal.Length > 0) return Refused(proof, request.IsWritten);
        if (m_Emails.PlayerOf(proof.Address) is { } known)
            return m_Services.Admission.Admit(known, request);
        // Nobody needs to know this secret, since the player logs in with their address.
        var player = m_Services.Accounts.Create(Secret.Create(), request.Language);
        m_Emails.Connect(proof.Address, player);
        return m_Services.Admission.Admit(player, request, isNew: true);
    }

    /// <summary>
    /// Handles the log-in of a guest whose purse has an e-mail address by now, so that the device's secret isn't enough any more. If the
    /// player has asked to start again, the device gets a new guest. If the device logs in automatically, it is only told the reason. If
    /// the guest had taken over another player's address on an earlier server, the device logs in as that player instead. Returns null if
    /// the normal log-in can go on.
    /// </summary>
    private Result? LogInAsGuest(CommandCall call)
    {
        var request = HttpRecord.Read<LogIn>(call.Body);
        if (m_Services.Accounts.OfSecret(request.ProviderToken) is not { } known || m_Emails.Of(known.Id).Count == 0) return null;
        if (!request.StartsOver) return Result.Of(new EmailLoginRefused { ErrorMessage = EmailRefusals.SIGNED });
        if (m_Services.Database.Number($"SELECT account FROM lost_purse WHERE other = {known.Id}") is > 0 and var lost)
        {
            m_Services.Database.Execute($"DELETE FROM lost_purse WHERE account = {lost}");
            m_Services.Accounts.SwapSecrets(known.Id, (int)lost);
        }
        else m_Services.Accounts.ReleaseSecret(known.Id);
        return null;
    }

    private Result CreateAccount(CommandCall call)
    {
        var made = (NewEmailAccount)call.Prepared!;
        var refusal = m_Emails.Add(made);
        // A letter from before the account existed could open at once. The owner would have no day in which to withdraw it.
        if (refusal.Length == 0) m_Letters.Withdraw(made.Address);
        return Result.Of(new EmailAccountCreated { Success = refusal.Length == 0, ErrorMessage = refusal });
    }

    /// <summary>
    /// Makes the player's old password valid again. Players who logged in with the newer password are disconnected, and the letters for the
    /// address are withdrawn.
    /// </summary>
    private Result RestorePassword(CommandCall call)
    {
        var proof = (EmailProof)call.Prepared!;
        if (proof is { IsReplaced: true, Before: { } before })
        {
            m_Emails.TakeBack(proof.Address, before);
            m_Letters.Withdraw(proof.Address);
        }
        else if (proof.Refusal.Length > 0) return Refused(proof);
        return Result.Of(new PasswordRestored { Success = true });
    }

    private Result Connect(CommandCall call)
    {
        // Only e-mail addresses can be connected: this server can't check the tokens of other providers.
        if (call.Prepared is not EmailProof proof) throw Refusal.Unreadable("There is no such way to log in.");
        if (proof.Refusal.Length > 0) return Refused(proof, isWritten: true);
        return m_Choices.Connect(call.Player.Id, proof.Address) is { } connected
            ? Result.Of(connected) : Refused(proof with { Refusal = EmailRefusals.ALREADY_USED });
    }

    /// <param name="isWritten">
    /// Whether the player has typed the password. If a device has only remembered an old password, somebody else may be using the device,
    /// and they mustn't be able to make this password valid again.
    /// </param>
    private static Result Refused(EmailProof proof, bool isWritten = false) =>
        Result.Of(new EmailLoginRefused { ErrorMessage = proof.Refusal, Time = proof.Time, CanTakeBack = isWritten && proof.IsReplaced });
}
