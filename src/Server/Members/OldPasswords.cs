using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>What was the right password until then.</summary>
/// <param name="Refusal">Why it isn't any more.</param>
/// <param name="Player">The player whom it opened, if an earlier server noted that. 0 stands for the one whom the address opens.</param>
internal sealed record OldPassword(string Hash, string Refusal, long EndedAt, int Player);

/// <summary>
/// Passwords that have opened an address until somebody chose another one by letter, or its account was deleted: whoever knows one hears why it
/// opens nothing, and can take it back. The address itself isn't kept.
/// </summary>
internal sealed class OldPasswords(Services services)
{
    private const long SECONDS_KEPT = 365 * SecondsIn.DAY;

    /// <summary>The oldest first.</summary>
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

    /// <summary>Until when one of them can reclaim the purse at the address, in server seconds; 0 if none can.</summary>
    public long ReclaimableUntil(string address) =>
        Of(address).Where(static old => old.Refusal == EmailRefusals.CHANGED).Select(static old => old.EndedAt + SECONDS_KEPT).LastOrDefault();

    /// <summary>The player's account was deleted. Anyone who writes one of its passwords learns that.</summary>
    /// <param name="address">One of the player's. Passwords that opened another player there stay as they are.</param>
    public void Close(string address, int player) => services.Database.Execute($"""
        UPDATE earlier_password SET refusal = {EmailRefusals.DELETED}, ended_at = {services.Clock.Seconds}, account = 0
        WHERE account = {player} OR account = 0 AND address = {Secret.DigestOf(address)}
        """);

    /// <summary>The address begins anew.</summary>
    public void ForgetClosed(string address) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND refusal = {EmailRefusals.DELETED}");

    /// <summary>Nothing that has ended since then opens the address any more.</summary>
    public void DeleteSince(string address, long since) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND ended_at >= {since}");

    private long Latest => services.Clock.Seconds - SECONDS_KEPT;
}
