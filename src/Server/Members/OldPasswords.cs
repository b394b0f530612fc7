using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>A password that doesn't open its address any more.</summary>
/// <param name="Refusal">The reason that players get who enter it.</param>
/// <param name="EndedAt">Since when it isn't valid, in server seconds.</param>
/// <param name="Player">The player whom it opened, if an earlier server noted that; 0 for the player whom the address opens.</param>
internal sealed record OldPassword(string Hash, string Refusal, long EndedAt, int Player);

/// <summary>
/// Stores passwords that were replaced by letter or whose account was deleted, for a year. Players who enter one are told why it isn't
/// valid, and can make a replaced one valid again. Only a hash of the address is stored.
/// </summary>
internal sealed class OldPasswords(Services services)
{
    private const long SECONDS_KEPT = 365 * SecondsIn.DAY;

    /// <summary>Returns the old passwords of an address, oldest first.</summary>
    public IReadOnlyList<OldPassword> Of(string address) => services.Database.Query(
        $"""
        SELECT password, refusal, ended_at, account FROM earlier_password
        WHERE address = {Secret.DigestOf(address)} AND ended_at > {Latest} ORDER BY ended_at
        """,
        static row => new OldPassword(row.GetString(0), row.GetString(1), row.GetInt64(2), row.GetInt32(3)));

    public void Save(string address, string hash)
    {
        services.Database.Execute($"DELETE FROM earlier_password WHERE ended_at <= {Latest}");
        services.Database.Execute($"""
            INSERT INTO earlier_password (address, password, refusal, ended_at)
            VALUES ({Secret.DigestOf(address)}, {hash}, {EmailRefusals.CHANGED}, {services.Clock.Seconds})
            """);
    }

    /// <summary>Returns until when an old password can reclaim the purse at the address, in server seconds; 0 if none can.</summary>
    public long ReclaimableUntil(string address) =>
        Of(address).Where(static old => old.Refusal == EmailRefusals.CHANGED).Select(static old => old.EndedAt + SECONDS_KEPT).LastOrDefault();

    /// <summary>Marks passwords as those of a deleted account, so that players who enter one are told.</summary>
    /// <param name="address">An address of the player. Passwords that opened somebody else there stay as they are.</param>
    public void Close(string address, int player) => services.Database.Execute($"""
        UPDATE earlier_password SET refusal = {EmailRefusals.DELETED}, ended_at = {services.Clock.Seconds}, account = 0
        WHERE account = {player} OR account = 0 AND address = {Secret.DigestOf(address)}
        """);

    /// <summary>Forgets that an account at this address was deleted, since the address has a new one.</summary>
    public void ForgetClosed(string address) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND refusal = {EmailRefusals.DELETED}");

    /// <summary>Deletes the passwords that were replaced at this time or later, in server seconds.</summary>
    public void DeleteSince(string address, long since) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND ended_at >= {since}");

    private long Latest => services.Clock.Seconds - SECONDS_KEPT;
}
