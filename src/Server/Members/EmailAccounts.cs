using System.Text.Json;
using Microsoft.AspNetCore.Identity;
using Microsoft.Extensions.Options;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>The result of checking an address and its password. If there is no refusal, the address and the password are right.</summary>
/// <param name="Time">When the next try is allowed, or since when the password isn't valid any more; server seconds.</param>
/// <param name="Before">The old password that the player has entered; null if they haven't entered an old one.</param>
internal sealed record EmailProof(string Address, string Refusal = "", long Time = 0, OldPassword? Before = null)
{
    /// <summary>
    /// Whether the player has entered an old password that was replaced by letter. They can make this password valid again.
    /// </summary>
    public bool IsReplaced => Refusal == EmailRefusals.CHANGED;
}

/// <summary>A new e-mail account, or the reason why it can't be created.</summary>
internal sealed record NewEmailAccount(string Address, string PasswordHash, string Refusal = "");

/// <summary>
/// Stores e-mail addresses, the hashes of their passwords, and which player logs in with each address. Creating and checking hashes is slow
/// on purpose, so it never happens on the game loop.
/// </summary>
internal sealed class EmailAccounts(Services services)
{
    private const int ROUNDS = 210_000;

    /// <summary>
    /// Tries at the old passwords of an address are counted separately, under the address with this text before it. No address begins like
    /// this.
    /// </summary>
    private const string OLD = "old ";

    private readonly PasswordHasher<string> m_Hasher = new(Options.Create(new PasswordHasherOptions { IterationCount = ROUNDS }));
    private readonly Lazy<string> m_NobodysHash = new(static () => new PasswordHasher<string>(
        Options.Create(new PasswordHasherOptions { IterationCount = ROUNDS })).HashPassword("", Secret.Create()));

    private readonly LoginTries m_Tries = new(services.Clock);
    private readonly OldPasswords m_Old = new(services);

    /// <summary>Returns the form in which an address is stored. Capitals make no difference.</summary>
    public static string KeyOf(string email) => email.ToLowerInvariant();

    /// <summary>Hashes a password. This is slow, so it mustn't be called on the game loop.</summary>
    public string HashOf(string address, string password) => m_Hasher.HashPassword(address, password);

    /// <summary>
    /// Sets a password that was chosen by letter. The old password is stored, and its owner can make it valid again, because they may not
    /// know the new one.
    /// </summary>
    /// <returns>False if the address has no account.</returns>
    public bool Reset(string address, string hash) => services.Database.Atomically(() =>
    {
        if (HashOf(address) is not { } old) return false;
        m_Old.Save(address, old);
        Change(address, hash);
        return true;
    });

    /// <summary>
    /// Replaces the password for a player who has just entered it. The replaced password isn't stored, so nobody can make it valid again.
    /// </summary>
    public void Exchange(EmailProof proof, string hash) => services.Database.Atomically(() =>
    {
        if (proof.Before is { } before) TakeBack(proof.Address, before);
        Change(proof.Address, hash);
    });

    /// <summary>
    /// Makes an old password valid again, and deletes the passwords that came after it. On earlier servers, an address could be moved to
    /// another purse, and a purse could have several addresses. Then the purse that the old password opened gets the address back, and
    /// loses the addresses that were added to it since the password was replaced.
    /// </summary>
    public void TakeBack(string address, OldPassword before)
    {
        services.Database.Execute(
            $"INSERT OR IGNORE INTO email_account (address, password, created_at) VALUES ({address}, {before.Hash}, {services.Clock.Seconds})");
        Change(address, before.Hash);
        m_Old.DeleteSince(address, before.EndedAt);
        var player = PlayerOf(address);
        var owner = before.Player > 0 ? before.Player : player;
        foreach (var id in new[] { player, owner }.OfType<int>().Distinct()) services.Accounts.PushOut(id);
        services.Database.Execute($"""
            UPDATE email_account SET account = {(player == owner ? null : player)}
            WHERE account = {owner} AND address <> {address} AND created_at >= {before.EndedAt}
            """);
        if (player == owner) return;
        Connect(address, owner!.Value);
        if (player is { } other) services.Accounts.SwapSecrets(other, owner.Value);
    }

    /// <summary>
    /// Returns until when an old password of the address can be made valid again, in server seconds; 0 if none can. Until that time, the
    /// address can't be moved to another purse.
    /// </summary>
    public long ReclaimableUntil(string address) => m_Old.ReclaimableUntil(address);

    /// <summary>Returns when the present password was set, in server seconds.</summary>
    public long ChangedAt(string address) => services.Database.Number($"SELECT changed_at FROM email_account WHERE address = {address}");

    /// <summary>Marks the passwords of a player's addresses as those of a deleted account.</summary>
    public void Leave(int player)
    {
        foreach (var address in Of(player))
        {
            m_Old.Save(address, HashOf(address)!);
            m_Old.Close(address, player);
        }
    }

    /// <summary>Returns the player who logs in with the address; null if the address isn't connected to a player yet.</summary>
    public int? PlayerOf(string address) =>
        services.Database.Number($"SELECT account FROM email_account WHERE address = {address}") is var id and > 0 ? (int)id : null;

    /// <summary>Returns the addresses with which a player can log in.</summary>
    public IReadOnlyList<string> Of(int player) =>
        services.Database.Query($"SELECT address FROM email_account WHERE account = {player} ORDER BY created_at", static row => row.GetString(0));

    public void Connect(string address, int player) =>
        services.Database.Execute($"UPDATE email_account SET account = {player} WHERE address = {address}");

    /// <summary>Stores a new account. Returns the reason for a refusal, or an empty text.</summary>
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

    public async Task<object?> ProveLogIn(GameLoop loop, JsonElement body) =>
        HttpRecord.Read<LogIn>(body) is { Provider: EmailCredentials.PROVIDER } request ? await Prove(loop, request.ProviderToken, DeviceOf(body)) : null;

    public async Task<object?> ProveConnection(GameLoop loop, JsonElement body) =>
        HttpRecord.Read<ConnectAccount>(body) is { Provider: EmailCredentials.PROVIDER } request ? await Prove(loop, request.ProviderToken, DeviceOf(body)) : null;

    public async Task<object?> ProveOld(GameLoop loop, JsonElement body) =>
        await Prove(loop, HttpRecord.Read<RestorePassword>(body).ProviderToken, DeviceOf(body));

    public Task<object?> PrepareNew(GameLoop loop, JsonElement body)
    {
        var request = HttpRecord.Read<CreateEmailAccount>(body);
        var refusal = !EmailCredentials.IsValidEmail(request.Email) ? EmailRefusals.NOT_VALID
            : request.Password.Length < EmailCredentials.SHORTEST_PASSWORD ? EmailRefusals.PASSWORD_TOO_SHORT : "";
        var address = KeyOf(request.Email);
        return Task.FromResult<object?>(new NewEmailAccount(address, refusal.Length == 0 ? m_Hasher.HashPassword(address, request.Password) : "", refusal));
    }

    /// <summary>Checks an address and its password.</summary>
    /// <param name="sender">The device or the page on which the password was entered.</param>
    /// <param name="isExchanged">
    /// Whether the player is replacing their password. If the password is right, but also is an old one, the result then includes the old
    /// one.
    /// </param>
    public async Task<EmailProof> Prove(GameLoop loop, string token, string sender, bool isExchanged = false)
    {
        var credentials = EmailCredentials.Read(token);
        var address = KeyOf(credentials.Email);
        // No account has an address as long as this, and its tries would be remembered for a day.
        if (address.Length > EmailCredentials.LONGEST_EMAIL) return new("", EmailRefusals.INCORRECT);
        var (next, hash, old) = await loop.Run(() => (m_Tries.Begin(address, sender), HashOf(address), m_Old.Of(address)));
        if (next > 0) return new(address, EmailRefusals.TOO_MANY_TRIES, next);
        if (IsRight(hash))
        {
            await loop.Run(() => m_Tries.Clear(address, sender));
            return new(address, Before: isExchanged ? FindOld() : null);
        }
        // Tries at old passwords have their own count. Otherwise, somebody who knows the present password could reset the count by entering
        // it, and so try the owner's old passwords without end.
        if (old.Count > 0 && await loop.Run(() => m_Tries.Begin(OLD + address, sender)) is > 0 and var later)
            return new(address, EmailRefusals.TOO_MANY_TRIES, later);
        if (old.Count == 0) IsRight(null);
        if (FindOld() is not { } before) return new(address, EmailRefusals.INCORRECT);
        await loop.Run(() =>
        {
            m_Tries.Clear(address, sender);
            m_Tries.Clear(OLD + address, sender);
        });
        return new(address, before.Refusal, before.EndedAt, before);

        OldPassword? FindOld() => old.FirstOrDefault(known => IsRight(known.Hash));

        // Checking an unknown address takes as long as a known one, so that nobody learns which addresses exist.
        bool IsRight(string? known) =>
            m_Hasher.VerifyHashedPassword(address, known ?? m_NobodysHash.Value, credentials.Password) != PasswordVerificationResult.Failed
                && known is not null;
    }

    /// <summary>
    /// Returns the sender of a request. All games reach the server from this machine, so their addresses don't tell them apart. The sender is
    /// remembered for a day, so it is a digest of the device's name, which can be as long as a request.
    /// </summary>
    private static string DeviceOf(JsonElement body) => Convert.ToHexString(Secret.DigestOf(body.Text("deviceId")));

    private void Change(string address, string hash)
    {
        services.Database.Execute($"UPDATE email_account SET password = {hash}, changed_at = {services.Clock.Seconds} WHERE address = {address}");
        m_Tries.Clear(address);
    }

    private string? HashOf(string address) =>
        services.Database.Query($"SELECT password FROM email_account WHERE address = {address}", static row => row.GetString(0)).SingleOrDefault();
}
