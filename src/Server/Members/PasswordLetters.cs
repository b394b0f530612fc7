using Quillfern.Server.Core;
using Quillfern.Server.Social;

namespace Quillfern.Server.Members;

/// <summary>A letter as it is shown to the player who asks for it.</summary>
/// <param name="OpensAt">When the letter opens, in server seconds.</param>
/// <param name="Key">A secret with which the player can choose a new password, once. Empty until the letter opens.</param>
internal sealed record PasswordLetter(long OpensAt, string Key);

/// <summary>
/// Letters that let players choose a new password. There is no mail, so anybody at this computer can ask for a letter. If several people
/// play on this computer, the letter therefore opens only after a day. During this day, the owner of the address sees that somebody has
/// asked for a letter, and can withdraw it.
/// </summary>
internal sealed class PasswordLetters(Services services, EmailAccounts emails)
{
    private const long SECONDS_OPEN = 7 * SecondsIn.DAY;

    /// <summary>Players who haven't logged in for this many seconds don't count as playing here any more.</summary>
    private const long SECONDS_PRESENT = 30 * SecondsIn.DAY;

    private long Now => services.Clock.Seconds;

    /// <summary>
    /// Returns the letter for an address, even if the address has no account. Players who ask again get the same letter, but with a new key
    /// instead of the old one.
    /// </summary>
    public PasswordLetter Ask(string address)
    {
        // If a letter was written in the future, the clock has been set back since then, and the letter is deleted.
        services.Database.Execute($"DELETE FROM password_letter WHERE opens_at <= {Now - SECONDS_OPEN} OR asked_at > {Now}");
        var wait = OthersPlay(address) ? SecondsIn.DAY : 0;
        var isNew = services.Database.Execute($"""
            INSERT OR IGNORE INTO password_letter (address, key, asked_at, opens_at)
            VALUES ({address}, {Secret.DigestOf(Secret.Create())}, {Now}, {Now + wait})
            """) == 1;
        // The owner may be playing just now. Their game then shows immediately that somebody has asked for a letter.
        if (isNew && emails.PlayerOf(address) is { } owner) services.Get<SocialFeature>()?.AskToReload(owner);
        var opensAt = services.Database.Number($"SELECT opens_at FROM password_letter WHERE address = {address}");
        if (opensAt > Now) return new(opensAt, "");
        var key = Secret.Create();
        services.Database.Execute($"UPDATE password_letter SET key = {Secret.DigestOf(key)} WHERE address = {address}");
        return new(opensAt, key);
    }

    /// <summary>Returns the address whose password can be changed with this key; null if the key isn't valid or has expired.</summary>
    public string? AddressOf(string key) => services.Database.Query(
        $"SELECT address FROM password_letter WHERE key = {Secret.DigestOf(key)} AND opens_at <= {Now} AND opens_at > {Now - SECONDS_OPEN}",
        static row => row.GetString(0)).SingleOrDefault();

    /// <summary>Uses up the letter with this key. Returns false if the key isn't valid or has expired.</summary>
    public bool Open(string key)
    {
        if (AddressOf(key) is not { } address) return false;
        Withdraw(address);
        return true;
    }

    /// <summary>Returns when somebody asked for a new password to this player's account, in server seconds; 0 if nobody has.</summary>
    public long AskedAt(int player) => services.Database.Number(
        $"SELECT asked_at FROM password_letter JOIN email_account USING (address) WHERE account = {player} AND opens_at > {Now - SECONDS_OPEN}");

    /// <summary>Withdraws all letters for the player's addresses.</summary>
    public void Withdraw(int player)
    {
        foreach (var address in emails.Of(player)) Withdraw(address);
    }

    public void Withdraw(string address) => services.Database.Execute($"DELETE FROM password_letter WHERE address = {address}");

    /// <summary>
    /// Whether somebody else plays here than the owner of the address. An address that nobody has counts as that of a player, so that the
    /// page says the same for it.
    /// </summary>
    private bool OthersPlay(string address)
    {
        var owner = emails.PlayerOf(address);
        var others = services.Database.Number($"SELECT count(*) FROM member WHERE account <> {owner ?? 0} AND seen_at > {Now - SECONDS_PRESENT}");
        return others > (owner is null ? 1 : 0);
    }
}
