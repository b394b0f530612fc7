using Quillfern.Server.Accounts;
using Quillfern.Server.Core;

namespace Quillfern.Server.Members;

/// <summary>What was the right password until then.</summary>
/// <param name="Refusal">Why it isn't any more.</param>
internal sealed record OldPassword(string Hash, string Refusal, long EndedAt);

/// <summary>
/// The last password of each address that opens nothing any more, so that whoever knows it hears why. The address itself isn't kept.
/// </summary>
internal sealed class OldPasswords(Services services)
{
    public const string STORAGE = "CREATE TABLE old_password (address BLOB PRIMARY KEY, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL) STRICT";

    private const long SECONDS_KEPT = 365 * SecondsIn.DAY;

    public OldPassword? Of(string address) => services.Database.Query(
        $"SELECT password, refusal, ended_at FROM old_password WHERE address = {Secret.DigestOf(address)}",
        static row => new OldPassword(row.GetString(0), row.GetString(1), row.GetInt64(2))).SingleOrDefault();

    public void Keep(string address, string hash, string refusal)
    {
        services.Database.Execute($"DELETE FROM old_password WHERE ended_at <= {services.Clock.Seconds - SECONDS_KEPT}");
        services.Database.Execute($"""
            INSERT OR REPLACE INTO old_password (address, password, refusal, ended_at)
            VALUES ({Secret.DigestOf(address)}, {hash}, {refusal}, {services.Clock.Seconds})
            """);
    }

    /// <summary>The address begins anew.</summary>
    public void Forget(string address) => services.Database.Execute($"DELETE FROM old_password WHERE address = {Secret.DigestOf(address)}");
}
