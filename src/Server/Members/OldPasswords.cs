using Quillfern.Protocol.Members;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>A password with which nobody can log in any more.</summary>
/// <param name="Refusal">The reason that is sent to players who enter the password.</param>
/// <param name="EndedAt">Since when the password isn't valid, in server seconds.</param>
/// <param name="Player">
/// The player who logged in with the password, if an earlier server stored that; 0 for the player who logs in with the address now.
/// </param>
internal sealed record OldPassword(string Hash, string Refusal, long EndedAt, int Player);

/// <summary>
/// Remembers passwords that were replaced by letter or whose account was deleted, for a year. Players who enter such a password are told
/// why it isn't valid. They can make it valid again if it was replaced by letter. Only hashes of the password and its address are stored.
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

    /// <summary>Returns until when an old password of the address can be made valid again, in server seconds; 0 if none can.</summary>
    public long ReclaimableUntil(string address) =>
        Of(address).Where(static old => old.Refusal == EmailRefusals.CHANGED).Select(static old => old.EndedAt + SECONDS_KEPT).LastOrDefault();

    /// <summary>Marks passwords as those of a deleted account, so that players who enter one are told about it.</summary>
    /// <param name="address">An address of the player. Old passwords of other players at this address aren't marked.</param>
    public void Close(string address, int player) => services.Database.Execute($"""
        UPDATE earlier_password SET refusal = {EmailRefusals.DELETED}, ended_at = {services.Clock.Seconds}, account = 0
        WHERE account = {player} OR account = 0 AND address = {Secret.DigestOf(address)}
        """);

    /// <summary>Deletes the passwords of deleted accounts at this address, because the address has a new account.</summary>
    public void ForgetClosed(string address) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND refusal = {EmailRefusals.DELETED}");

    /// <summary>Deletes the old passwords of an address that were replaced at the given server second or later.</summary>
    public void DeleteSince(string address, long since) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND ended_at >= {since}");

    private long Latest => services.Clock.Seconds - SECONDS_KEPT;
}
