using Quillfern.Protocol.Members;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>What was the right password until then.</summary>
/// <param name="Refusal">Why it isn't any more.</param>
/// <param name="Player">Whom it opened; 0 where that wasn't noted, or he is gone.</param>
internal sealed record OldPassword(string Hash, string Refusal, long EndedAt, int Player);

/// <summary>
/// Passwords that have opened an address until somebody chose another one by letter, or its account was deleted: whoever knows one hears why it
/// opens nothing, and can take it back. The address itself isn't kept.
/// </summary>
internal sealed class OldPasswords(Services services)
{
    public const string FIRST_STORAGE = "CREATE TABLE old_password (address BLOB PRIMARY KEY, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL) STRICT";

    /// <summary>More than one for each address.</summary>
    public static readonly IReadOnlyList<string> Storage =
    [
        "CREATE TABLE earlier_password (address BLOB NOT NULL, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL) STRICT",
        "INSERT INTO earlier_password (address, password, refusal, ended_at) SELECT address, password, refusal, ended_at FROM old_password",
        "DROP TABLE old_password",
        "ALTER TABLE earlier_password ADD COLUMN account INTEGER NOT NULL DEFAULT 0",
    ];

    private const long SECONDS_KEPT = 365 * SecondsIn.DAY;

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<OldPassword> Of(string address) => services.Database.Query(
        $"SELECT password, refusal, ended_at, account FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND ended_at > {Latest} ORDER BY ended_at",
        static row => new OldPassword(row.GetString(0), row.GetString(1), row.GetInt64(2), row.GetInt32(3)));

    public void Keep(string address, string hash, int player)
    {
        services.Database.Execute($"DELETE FROM earlier_password WHERE ended_at <= {Latest}");
        services.Database.Execute($"""
            INSERT INTO earlier_password (address, password, refusal, ended_at, account)
            VALUES ({Secret.DigestOf(address)}, {hash}, {EmailRefusals.CHANGED}, {services.Clock.Seconds}, {player})
            """);
    }

    /// <summary>The player is gone for good: whoever knows a password that has opened him hears that.</summary>
    /// <param name="address">One of his. Where it has opened somebody else before, that one can still be taken back.</param>
    public void Close(string address, int player) => services.Database.Execute($"""
        UPDATE earlier_password SET refusal = {EmailRefusals.DELETED}, ended_at = {services.Clock.Seconds}, account = 0
        WHERE account = {player} OR account = 0 AND address = {Secret.DigestOf(address)}
        """);

    /// <summary>The address begins anew.</summary>
    public void ForgetClosed(string address) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE address = {Secret.DigestOf(address)} AND refusal = {EmailRefusals.DELETED}");

    /// <summary>Nothing that has ended since then opens the address any more, nor its player, by whichever address he was reached meanwhile.</summary>
    public void Forget(string address, int player, long since) =>
        services.Database.Execute($"DELETE FROM earlier_password WHERE (address = {Secret.DigestOf(address)} OR account = nullif({player}, 0)) AND ended_at >= {since}");

    private long Latest => services.Clock.Seconds - SECONDS_KEPT;
}
