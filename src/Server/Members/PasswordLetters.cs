using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;

namespace Quillfern.Server.Members;

/// <summary>A letter as whoever asks for it finds it.</summary>
/// <param name="OpensAt">Server seconds.</param>
/// <param name="Key">Leads to a new password, once. Empty while the letter is closed.</param>
internal sealed record PasswordLetter(long OpensAt, string Key);

/// <summary>
/// Letters that lead to a new password. There is no mail, so anybody at this computer can ask for one: where others play too, it opens a day
/// later, and until then the owner hears of it and can withdraw it. Only who has just written his password gets it at once, since games log
/// their players in by themselves, whoever sits there.
/// </summary>
internal sealed class PasswordLetters(Services services, EmailAccounts emails)
{
    public const string STORAGE = """
        CREATE TABLE password_letter (
            address TEXT PRIMARY KEY, key BLOB NOT NULL, asked_at INTEGER NOT NULL, opens_at INTEGER NOT NULL, is_owners INTEGER NOT NULL DEFAULT 0) STRICT
        """;

    /// <summary>When the player has written his password for the log-in that holds; 0 when his device did it.</summary>
    public const string LATER_STORAGE = "ALTER TABLE member ADD COLUMN wrote_at INTEGER NOT NULL DEFAULT 0";

    private const long SECONDS_OPEN = 7 * SecondsIn.DAY;

    /// <summary>Who hasn't been here for so long doesn't play here any more.</summary>
    private const long SECONDS_PRESENT = 30 * SecondsIn.DAY;

    /// <summary>Somebody has come by a letter who had no business there, and the owner has taken his password back: no other one opens so soon.</summary>
    private const long SECONDS_GUARDED = 30 * SecondsIn.DAY;

    /// <summary>So long after writing his password it is the owner who says yes, and so long after that he who chooses the new one. Later anybody may sit there.</summary>
    private const long SECONDS_OWNERS = 15 * 60;

    private long Now => services.Clock.Seconds;

    /// <summary>The letter of this address, whether anybody has it or not. Who asks again finds the same one.</summary>
    public PasswordLetter Ask(string address)
    {
        // One from the future was written by a clock that ran ahead.
        services.Database.Execute($"DELETE FROM password_letter WHERE opens_at <= {Now - SECONDS_OPEN} OR asked_at > {Now}");
        var wait = emails.TakenBackAt(address) > Now - SECONDS_GUARDED ? SECONDS_GUARDED : OthersPlay(address) ? SecondsIn.DAY : 0;
        var isNew = services.Database.Execute($"""
            INSERT OR IGNORE INTO password_letter (address, key, asked_at, opens_at)
            VALUES ({address}, {Secret.DigestOf(Secret.Create())}, {Now}, {Now + wait})
            """) == 1;
        // His game may be open just now.
        if (isNew && emails.PlayerOf(address) is { } owner) services.Get<SocialFeature>()?.TellStanding(owner);
        var opensAt = services.Database.Number($"SELECT opens_at FROM password_letter WHERE address = {address}");
        if (opensAt > Now) return new(opensAt, "");
        var key = Secret.Create();
        services.Database.Execute($"UPDATE password_letter SET key = {Secret.DigestOf(key)} WHERE address = {address}");
        return new(opensAt, key);
    }

    /// <summary>Whose letter the key opens, and whether it is the owner himself who has it; null when it opens none any more.</summary>
    public (string Address, bool IsOwners)? Open(string key)
    {
        var letters = services.Database.Query($"""
            SELECT address, is_owners = 1 AND opens_at > {Now - SECONDS_OWNERS} FROM password_letter
            WHERE key = {Secret.DigestOf(key)} AND opens_at <= {Now} AND opens_at > {Now - SECONDS_OPEN}
            """, static row => (row.GetString(0), row.GetBoolean(1)));
        if (letters is not [var letter]) return null;
        Withdraw(letter.Item1);
        return letter;
    }

    /// <summary>When somebody has asked for a new password to this player's account; 0 when nobody has, or he has said that it was he.</summary>
    public long AskedAt(int player) => services.Database.Number($"""
        SELECT asked_at FROM password_letter JOIN email_account USING (address) WHERE account = {player} AND is_owners = 0 AND opens_at > {Now - SECONDS_OPEN}
        """);

    /// <summary>
    /// Anybody who sits there can say no, which changes nothing, or yes. But only whoever has just written the password, and since the letter was
    /// asked for, is the owner for sure.
    /// </summary>
    public PasswordLetterAnswered Answer(CommandCall call, AnswerPasswordLetter request)
    {
        var player = call.Player.Id;
        if (!request.WasMe) Withdraw(player);
        services.Database.Execute($"""
            UPDATE password_letter SET is_owners = 1, opens_at = {Now}
            WHERE address IN (SELECT address FROM email_account WHERE account = {player})
                AND (SELECT wrote_at FROM member WHERE account = {player}) BETWEEN max(asked_at, {Now - SECONDS_OWNERS}) AND {Now}
            """);
        return new()
        {
            Success = true,
            OpensAt = services.Database.Number($"SELECT max(opens_at) FROM password_letter JOIN email_account USING (address) WHERE account = {player} AND opens_at > {Now}"),
        };
    }

    /// <summary>The player has written his password for the log-in that holds from now on.</summary>
    public void NoteWritten(int player) => services.Database.Execute($"UPDATE member SET wrote_at = {Now} WHERE account = {player}");

    /// <summary>Nobody comes to this player by a letter that was asked for until now.</summary>
    public void Withdraw(int player)
    {
        foreach (var address in emails.Of(player)) Withdraw(address);
    }

    public void Withdraw(string address) => services.Database.Execute($"DELETE FROM password_letter WHERE address = {address}");

    private bool OthersPlay(string address) =>
        services.Database.Number($"SELECT count(*) FROM member WHERE account <> {emails.PlayerOf(address) ?? 0} AND seen_at > {Now - SECONDS_PRESENT}") > 0;
}
