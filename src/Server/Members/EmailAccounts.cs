using System.Text.Json;
using Microsoft.AspNetCore.Identity;
using Microsoft.Extensions.Options;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>What comparing an address with its password has brought; without a refusal they belong together.</summary>
/// <param name="Time">When the next try is taken, or since when it is refused; server seconds.</param>
/// <param name="Before">The password that was right until then.</param>
internal sealed record EmailProof(string Address, string Refusal = "", long Time = 0, OldPassword? Before = null)
{
    /// <summary>Somebody has chosen another password by letter. Whoever knows the one from before may have it back.</summary>
    public bool IsReplaced => Refusal == EmailRefusals.CHANGED;
}

/// <summary>An e-mail account that can be made, or why it can't.</summary>
internal sealed record NewEmailAccount(string Address, string PasswordHash, string Refusal = "");

/// <summary>
/// Addresses, the hashes of their passwords, and the players whom they open. Making and comparing hashes is slow on purpose, so it never
/// happens on the game loop.
/// </summary>
internal sealed class EmailAccounts(Services services)
{
    public const string STORAGE = """
        CREATE TABLE email_account (
            address TEXT PRIMARY KEY, password TEXT NOT NULL, account INTEGER REFERENCES account (id), created_at INTEGER NOT NULL) STRICT
        """;

    /// <summary>Since when the password holds, and when its owner has last taken it back.</summary>
    public static readonly IReadOnlyList<string> LaterStorage =
    [
        "ALTER TABLE email_account ADD COLUMN changed_at INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE email_account ADD COLUMN taken_back_at INTEGER NOT NULL DEFAULT 0",
    ];

    /// <summary>Since when the address opens its player.</summary>
    public const string LAST_STORAGE = "ALTER TABLE email_account ADD COLUMN connected_at INTEGER NOT NULL DEFAULT 0";

    private const int ROUNDS = 210_000;

    /// <summary>A password that has held for so long is somebody's own, however he came to it.</summary>
    private const long SECONDS_TO_HOLD = 30 * SecondsIn.DAY;

    /// <summary>Before an address, where tries at its old passwords are counted. No address has a blank.</summary>
    private const string OLD = "old ";

    private readonly PasswordHasher<string> m_Hasher = new(Options.Create(new PasswordHasherOptions { IterationCount = ROUNDS }));
    private readonly Lazy<string> m_NobodysHash = new(static () => new PasswordHasher<string>(
        Options.Create(new PasswordHasherOptions { IterationCount = ROUNDS })).HashPassword("", Accounts.Secret.Create()));

    private readonly LoginTries m_Tries = new(services.Clock);
    private readonly OldPasswords m_Old = new(services);

    /// <summary>Capitals make no other address.</summary>
    public static string KeyOf(string email) => email.ToLowerInvariant();

    /// <summary>Slow: not on the game loop.</summary>
    public string HashOf(string address, string password) => m_Hasher.HashPassword(address, password);

    /// <summary>
    /// False when nobody has the address. The new password is taken at once, however many wrong ones came before it. What it replaces is kept,
    /// unless its owner himself has replaced it: the first one above all, since whoever comes by a letter may come by a second.
    /// </summary>
    public bool SetPassword(string address, string hash, bool isOwners) => services.Database.Atomically(() =>
    {
        if (HashOf(address) is not { } old) return false;
        var hasHeld = ChangedAt(address) <= services.Clock.Seconds - SECONDS_TO_HOLD;
        if (!isOwners && (hasHeld || m_Old.Of(address).Count == 0)) m_Old.Keep(address, old, PlayerOf(address) ?? 0);
        Change(address, hash);
        return true;
    });

    /// <summary>
    /// The password from before holds again, and none that came after it opens anything. The address opens whom it opened then: whoever has had it
    /// may have put another purse in the place of that one, and taken it by an address of his own. He finds his own purse there again, unless he
    /// has had it deleted, and the address with it.
    /// </summary>
    public void TakeBack(string address, OldPassword before)
    {
        services.Database.Execute($"INSERT OR IGNORE INTO email_account (address, password, created_at) VALUES ({address}, {before.Hash}, {services.Clock.Seconds})");
        Change(address, before.Hash);
        services.Database.Execute($"UPDATE email_account SET taken_back_at = {services.Clock.Seconds} WHERE address = {address}");
        var now = PlayerOf(address) ?? 0;
        var owner = before.Player > 0 ? before.Player : now;
        m_Old.Forget(address, owner, before.EndedAt);
        foreach (var player in new[] { now, owner }) services.Accounts.PushOut(player);
        services.Database.Execute($"""
            UPDATE email_account SET account = nullif(nullif({now}, {owner}), 0)
            WHERE account = {owner} AND address <> {address} AND connected_at >= {before.EndedAt}
            """);
        if (owner == now) return;
        Connect(address, owner);
        if (now > 0) services.Accounts.SwapSecrets(now, owner);
        else services.Accounts.ReleaseSecret(owner);
    }

    /// <summary>Since when the password holds.</summary>
    public long ChangedAt(string address) => services.Database.Number($"SELECT changed_at FROM email_account WHERE address = {address}");

    /// <summary>When its owner has last taken his password back; 0 when he never had to.</summary>
    public long TakenBackAt(string address) => services.Database.Number($"SELECT taken_back_at FROM email_account WHERE address = {address}");

    /// <summary>The player leaves for good, and his addresses with him.</summary>
    public void Leave(int player)
    {
        foreach (var address in Of(player))
        {
            m_Old.Keep(address, HashOf(address)!, player);
            m_Old.Close(address, player);
        }
    }

    /// <summary>Null when nobody has connected the address yet.</summary>
    public int? PlayerOf(string address) => services.Database.Number($"SELECT account FROM email_account WHERE address = {address}") is var id and > 0 ? (int)id : null;

    /// <summary>The addresses that open a player.</summary>
    public IReadOnlyList<string> Of(int player) =>
        services.Database.Query($"SELECT address FROM email_account WHERE account = {player} ORDER BY created_at", static row => row.GetString(0));

    public void Connect(string address, int player) =>
        services.Database.Execute($"UPDATE email_account SET account = {player}, connected_at = {services.Clock.Seconds} WHERE address = {address}");

    /// <summary>Empty when the account has been made, else the reason.</summary>
    public string Add(NewEmailAccount made)
    {
        if (made.Refusal.Length > 0) return made.Refusal;
        var isNew = services.Database.Execute($"""
            INSERT OR IGNORE INTO email_account (address, password, created_at, changed_at)
            VALUES ({made.Address}, {made.PasswordHash}, {services.Clock.Seconds}, {services.Clock.Seconds})
            """) == 1;
        if (isNew) m_Old.ForgetClosed(made.Address);
        return isNew ? "" : EmailRefusals.ALREADY_USED;
    }

    public async Task<object?> ProveLogIn(GameLoop loop, JsonElement body, string sender) =>
        HttpRecord.Read<LogIn>(body) is { Provider: EmailCredentials.PROVIDER } request ? await Prove(loop, request.ProviderToken, sender) : null;

    public async Task<object?> ProveConnection(GameLoop loop, JsonElement body, string sender) =>
        HttpRecord.Read<ConnectAccount>(body) is { Provider: EmailCredentials.PROVIDER } request ? await Prove(loop, request.ProviderToken, sender) : null;

    public async Task<object?> ProveOld(GameLoop loop, JsonElement body, string sender) =>
        await Prove(loop, HttpRecord.Read<TakePasswordBack>(body).ProviderToken, sender);

    public Task<object?> PrepareNew(GameLoop loop, JsonElement body, string sender)
    {
        var request = HttpRecord.Read<CreateEmailAccount>(body);
        var refusal = !EmailCredentials.IsValidEmail(request.Email) ? EmailRefusals.NOT_VALID
            : request.Password.Length < EmailCredentials.SHORTEST_PASSWORD ? EmailRefusals.PASSWORD_TOO_SHORT : "";
        var address = KeyOf(request.Email);
        return Task.FromResult<object?>(new NewEmailAccount(address, refusal.Length == 0 ? m_Hasher.HashPassword(address, request.Password) : "", refusal));
    }

    private async Task<EmailProof> Prove(GameLoop loop, string token, string sender)
    {
        var credentials = EmailCredentials.Read(token);
        var address = KeyOf(credentials.Email);
        var (next, hash, old) = await loop.Run(() => (m_Tries.Begin(address, sender), HashOf(address), m_Old.Of(address)));
        if (next > 0) return new(address, EmailRefusals.TOO_MANY_TRIES, next);
        if (IsRight(hash))
        {
            await loop.Run(() => m_Tries.Forget(address, sender));
            return new(address);
        }
        // Who knows today's password has no more tries at the owner's by writing his own in between.
        if (old.Count > 0 && await loop.Run(() => m_Tries.Begin(OLD + address, sender)) is > 0 and var later) return new(address, EmailRefusals.TOO_MANY_TRIES, later);
        if (old.Count == 0) IsRight(null);
        if (old.FirstOrDefault(known => IsRight(known.Hash)) is not { } before) return new(address, EmailRefusals.INCORRECT);
        await loop.Run(() =>
        {
            m_Tries.Forget(address, sender);
            m_Tries.Forget(OLD + address, sender);
        });
        return new(address, before.Refusal, before.EndedAt, before);

        // An unknown address takes as long as a known one, so that nobody learns which there are.
        bool IsRight(string? known) =>
            m_Hasher.VerifyHashedPassword(address, known ?? m_NobodysHash.Value, credentials.Password) != PasswordVerificationResult.Failed && known is not null;
    }

    private void Change(string address, string hash)
    {
        services.Database.Execute($"UPDATE email_account SET password = {hash}, changed_at = {services.Clock.Seconds} WHERE address = {address}");
        m_Tries.Forget(address);
    }

    private string? HashOf(string address) =>
        services.Database.Query($"SELECT password FROM email_account WHERE address = {address}", static row => row.GetString(0)).SingleOrDefault();
}
