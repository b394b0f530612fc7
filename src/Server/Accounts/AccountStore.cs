using System.Runtime.CompilerServices;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>Stores the accounts of the players.</summary>
public sealed class AccountStore(Database database, ServerClock clock)
{
    private const long FIRST_ID = 1001;
    private const long FIRST_CHIPS = 50_000;
    private const long FIRST_GOLD = 100;

    /// <summary>
    /// The names of the columns that say to which players a row belongs, in the tables of all features. Such rows are deleted with the
    /// account.
    /// </summary>
    private static readonly string[] m_NamesOfPlayers = ["account", "player", "friend", "sender", "receiver", "muted", "other", "low", "high", "about"];

    /// <summary>Raised with a player whose old token is no longer valid, for example because they have logged in again.</summary>
    public event Action<int>? OnTokenReplaced;

    /// <summary>Raised when an account has been deleted and the deletion is stored.</summary>
    public event Action? OnDeleted;

    public Account Get(int id) => Find(id) ?? throw new ArgumentException($"There is no player {id}.");

    public Account? Find(long id) => database.Query($"""
        SELECT id, nickname, created_at, level, xp, chips, gold, is_banned, (SELECT coalesce(sum(chips), 0) FROM seat WHERE account = {id})
        FROM account WHERE id = {id}
        """, Account.Read).SingleOrDefault();

    public Account? OfToken(string token) =>
        token.Length == 0 ? null : Find(database.Number($"SELECT id FROM account WHERE token = {Secret.DigestOf(token)}"));

    /// <summary>Returns the player with this secret, null for none.</summary>
    public Account? OfSecret(string secret) => Find(database.Number($"SELECT id FROM account WHERE provider_token = {Secret.DigestOf(secret)}"));

    /// <summary>Separates a player's secret from their account. The secret can then be used for another account.</summary>
    public void ReleaseSecret(int id) => database.Execute($"UPDATE account SET provider_token = {Secret.DigestOf(Secret.Create())} WHERE id = {id}");

    /// <summary>Swaps the secrets of two accounts, so that each secret opens the other account.</summary>
    public void SwapSecrets(int one, int other)
    {
        var (first, second) = (SecretOf(one), SecretOf(other));
        ReleaseSecret(one);
        database.Execute($"UPDATE account SET provider_token = {first} WHERE id = {other}");
        database.Execute($"UPDATE account SET provider_token = {second} WHERE id = {one}");

        byte[] SecretOf(int id) => database.Query($"SELECT provider_token FROM account WHERE id = {id}", static row => row.GetFieldValue<byte[]>(0)).Single();
    }

    /// <summary>Gives a player who logs in a new token, which replaces their old one.</summary>
    public string Open(int id)
    {
        if (Get(id).IsBanned) throw Refusal.Banned();
        var token = Secret.Create();
        DeleteAnswers(id);
        database.Execute($"UPDATE account SET token = {Secret.DigestOf(token)}, login_count = login_count + 1 WHERE id = {id}");
        OnTokenReplaced?.Invoke(id);
        return token;
    }

    /// <summary>Stores the consent that was given before the log-in. It doesn't replace an earlier choice of this player.</summary>
    public void KeepFirstConsent(int id, string consent) => database.Execute($"UPDATE account SET consent = {consent} WHERE id = {id} AND consent = ''");

    public void KeepConsent(int id, string consent) => database.Execute($"UPDATE account SET consent = {consent} WHERE id = {id}");

    /// <summary>Returns the player's country as two letters, empty if it's unknown.</summary>
    public string CountryOf(int id) => database.Query($"SELECT country FROM account WHERE id = {id}", static row => row.GetString(0)).SingleOrDefault("");

    public void KeepCountry(int id, string country) => database.Execute($"UPDATE account SET country = {country} WHERE id = {id}");

    public void Rename(int id, string nickname) => database.Execute($"UPDATE account SET nickname = {nickname} WHERE id = {id}");

    /// <summary>Returns the level up to which the player has been told what each level opens.</summary>
    public int ToldLevelOf(int id) => (int)database.Number($"SELECT told_level FROM account WHERE id = {id}");

    /// <summary>
    /// Stores the level up to which the player has been told what each level opens. The stored level never falls, and never exceeds the
    /// player's own level.
    /// </summary>
    public void SaveSeenLevel(int id, int level) =>
        database.Execute($"UPDATE account SET told_level = max(told_level, min(level, {level})) WHERE id = {id}");

    /// <summary>Ends the player's session, wherever they are. They can log in again.</summary>
    public void PushOut(int id)
    {
        DeleteAnswers(id);
        database.Execute($"UPDATE account SET token = NULL WHERE id = {id}");
        OnTokenReplaced?.Invoke(id);
    }

    /// <summary>Deletes the player, and every row of every feature that belongs to them.</summary>
    public void Delete(int id) => database.Atomically(() =>
    {
        foreach (var (table, column) in database.Query($"""
            SELECT entry.name, field.name FROM sqlite_schema entry JOIN pragma_table_info(entry.name) field WHERE entry.type = 'table'
            """, static row => (Table: row.GetString(0), Column: row.GetString(1))))
            if (m_NamesOfPlayers.Contains(column)) database.Execute(FormattableStringFactory.Create($"DELETE FROM \"{table}\" WHERE \"{column}\" = {{0}}", id));
        database.Execute($"DELETE FROM account WHERE id = {id}");
        // Stored answers to other players may name this one. Their requests stay stored, so that none is carried out a second time.
        database.Execute($"DELETE FROM request WHERE message IS NOT NULL");
        if (database.Execute($"UPDATE sqlite_sequence SET seq = max(seq, {id}) WHERE name = 'account'") == 0)
            database.Execute($"INSERT INTO sqlite_sequence (name, seq) VALUES ('account', {id})");
        database.Afterwards(() => OnDeleted?.Invoke());
    });

    /// <summary>Sets values for a test, without any of the effects that changes have in play.</summary>
    public void Change(Account account) => database.Execute($"""
        UPDATE account SET
            chips = {account.Chips}, gold = {account.Gold}, xp = {account.Xp}, is_banned = {account.IsBanned},
            told_level = iif(level = {account.Level}, told_level, {account.Level}), level = {account.Level}
        WHERE id = {account.Id}
        """);

    /// <param name="secret">The secret with which the player will log in.</param>
    /// <param name="language">The language in which the player is called a guest until they choose a name.</param>
    public int Create(string secret, string language)
    {
        var id = Math.Max(FIRST_ID, 1 + database.Number($"""
            SELECT max(coalesce((SELECT max(id) FROM account), 0), coalesce((SELECT seq FROM sqlite_sequence WHERE name = 'account'), 0))
            """));
        database.Execute($"""
            INSERT INTO account (id, provider_token, nickname, created_at, chips, gold)
            VALUES ({id}, {Secret.DigestOf(secret)}, {GuestNames.Of(id, language)}, {clock.Seconds}, {FIRST_CHIPS}, {FIRST_GOLD})
            """);
        return (int)id;
    }

    /// <summary>
    /// Deletes the answers of a session that ends, since nobody can ask for them any more. The next start would do that, too, but the server
    /// may run for months.
    /// </summary>
    private void DeleteAnswers(int id) => database.Execute($"DELETE FROM answer WHERE session = (SELECT token FROM account WHERE id = {id})");
}
