using System.Security.Cryptography;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Friends;

/// <summary>Stores the friendships of players and villagers, open and declined requests, and the codes by which people are found.</summary>
public sealed class FriendStore(Database database, ServerClock clock)
{
    /// <summary>Letters and digits that can't be confused with one another, and whose capitals are the same in all languages.</summary>
    private const string CODE_LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    private const int CODE_LENGTH = 8;

    public static IReadOnlyList<string> Storage { get; } =
    [
        "CREATE TABLE friend_code (player INTEGER PRIMARY KEY, code TEXT NOT NULL UNIQUE) STRICT",
        "CREATE TABLE friend (player INTEGER NOT NULL, friend INTEGER NOT NULL, since INTEGER NOT NULL, PRIMARY KEY (player, friend)) STRICT, WITHOUT ROWID",
        """
        CREATE TABLE friend_request (
            sender INTEGER NOT NULL, receiver INTEGER NOT NULL, notice INTEGER NOT NULL, refused_at INTEGER, PRIMARY KEY (sender, receiver)) STRICT, WITHOUT ROWID
        """,
    ];

    public string CodeOf(int player)
    {
        string? code = null;
        while (code is null)
        {
            code = database.Query($"SELECT code FROM friend_code WHERE player = {player}", static row => row.GetString(0)).SingleOrDefault();
            if (code is null)
                database.Execute($"INSERT OR IGNORE INTO friend_code VALUES ({player}, {RandomNumberGenerator.GetString(CODE_LETTERS, CODE_LENGTH)})");
        }
        return code;
    }

    /// <summary>
    /// Returns the player who has this code; 0 if nobody has. No code contains 1 or I: players who type them have misread an L.
    /// </summary>
    public int OwnerOf(string code) =>
        (int)database.Number($"SELECT player FROM friend_code WHERE code = {code.Trim().ToUpperInvariant().Replace('1', 'L').Replace('I', 'L')}");

    public IReadOnlyList<int> FriendsOf(int player) =>
        database.Query($"SELECT friend FROM friend WHERE player = {player} ORDER BY since, friend", static row => row.GetInt32(0));

    public int CountOf(int player) => (int)database.Number($"SELECT count(*) FROM friend WHERE player = {player}");

    public bool AreFriends(int one, int other) => database.Number($"SELECT 1 FROM friend WHERE player = {one} AND friend = {other}") > 0;

    public void Join(int one, int other)
    {
        foreach (var (player, friend) in ((int, int)[])[(one, other), (other, one)])
        {
            database.Execute($"INSERT OR IGNORE INTO friend VALUES ({player}, {friend}, {clock.Seconds})");
            EndRequest(player, friend);
        }
    }

    public void Part(int one, int other) =>
        database.Execute($"DELETE FROM friend WHERE (player = {one} AND friend = {other}) OR (player = {other} AND friend = {one})");

    /// <param name="notice">The number of the letter with the request; 0 for a request to a villager, who needs none.</param>
    public void SaveRequest(int sender, int receiver, int notice) =>
        database.Execute($"INSERT OR REPLACE INTO friend_request VALUES ({sender}, {receiver}, {notice}, NULL)");

    /// <summary>Records that the receiver doesn't want to be the sender's friend, even if there is no request.</summary>
    public void RefuseRequest(int sender, int receiver) => database.Execute($"""
        INSERT INTO friend_request VALUES ({sender}, {receiver}, 0, {clock.Seconds})
        ON CONFLICT DO UPDATE SET refused_at = excluded.refused_at
        """);

    public void EndRequest(int sender, int receiver) => database.Execute($"DELETE FROM friend_request WHERE sender = {sender} AND receiver = {receiver}");

    public FriendRequest? RequestOf(int sender, int receiver) => database.Query(
        $"SELECT sender, receiver, notice, refused_at FROM friend_request WHERE sender = {sender} AND receiver = {receiver}", Read).SingleOrDefault();

    /// <summary>
    /// Returns the requests that villagers haven't answered yet. Requests of players whose accounts were lost in a damaged file are left out.
    /// </summary>
    public IReadOnlyList<FriendRequest> ToVillagers() => database.Query($"""
        SELECT sender, receiver, notice, refused_at FROM friend_request
        WHERE notice = 0 AND refused_at IS NULL AND sender IN (SELECT id FROM account)
        """, Read);

    private static FriendRequest Read(Microsoft.Data.Sqlite.SqliteDataReader row) =>
        new(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.IsDBNull(3) ? null : row.GetInt64(3));
}

/// <param name="RefusedAt">When the request was declined, in server seconds; null while it is open.</param>
public sealed record FriendRequest(int Sender, int Receiver, int Notice, long? RefusedAt);
