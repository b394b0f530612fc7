using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>Who the players are and what they own.</summary>
public sealed class AccountStore(Database database, ServerClock clock)
{
    private const long FIRST_ID = 1001;
    private const long FIRST_CHIPS = 50_000;
    private const long FIRST_GOLD = 100;

    /// <summary>The old token of an account that has logged in anew, which is worth nothing from now on.</summary>
    public event Action<int>? OnTokenReplaced;

    public Account Get(int id) => database.Query($"""
        SELECT id, nickname, created_at, level, xp, chips, gold, login_count, consent, is_banned FROM account WHERE id = {id}
        """, Account.Read).Single();

    public Account? OfToken(string token) =>
        token.Length == 0 ? null : Find(database.Number($"SELECT id FROM account WHERE token = {Secret.DigestOf(token)}"));

    /// <summary>Finds or makes the account of a guest and gives it a new token.</summary>
    public (Account Account, string Token, bool IsNew) LogIn(string providerToken, string consent)
    {
        var digest = Secret.DigestOf(providerToken);
        var known = Find(database.Number($"SELECT id FROM account WHERE provider_token = {digest}"));
        if (known is { IsBanned: true }) throw Refusal.Banned();
        var id = known?.Id ?? Create(digest);
        var token = Secret.Create();
        database.Execute($"UPDATE account SET token = {Secret.DigestOf(token)}, login_count = login_count + 1 WHERE id = {id}");
        database.Execute($"DELETE FROM lost_seat WHERE account = {id}");
        if (consent.Length > 0) KeepConsent(id, consent);
        OnTokenReplaced?.Invoke(id);
        return (Get(id), token, known is null);
    }

    public void KeepConsent(int id, string consent) => database.Execute($"UPDATE account SET consent = {consent} WHERE id = {id}");

    /// <summary>Adds to the bank, or takes from it. False when it doesn't hold so much; then nothing has changed.</summary>
    public bool Pay(int id, long chips) =>
        database.Execute($"UPDATE account SET chips = chips + {chips} WHERE id = {id} AND chips + {chips} >= 0") == 1;

    private Account? Find(long id) => id == 0 ? null : Get((int)id);

    private int Create(byte[] providerToken)
    {
        var id = Math.Max(FIRST_ID, 1 + database.Number($"SELECT max(id) FROM account"));
        database.Execute($"""
            INSERT INTO account (id, provider_token, nickname, created_at, chips, gold)
            VALUES ({id}, {providerToken}, {$"Guest{id}"}, {clock.Seconds}, {FIRST_CHIPS}, {FIRST_GOLD})
            """);
        return (int)id;
    }
}
