/*
 * Keeps private chats in two tables: one holds the lines, shared by both friends, the other holds
 * a separate read time for each reader. PrivateTalk adds a line here before sending it, marks
 * chats as read, and deletes them when a friendship ends. VillageLetters finds unanswered lines
 * here. The order of lines follows their ids, not their times, since Add may move a time forward.
 */
using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Chat;

/// <summary>Stores the latest lines of each pair of friends, and how far both have read.</summary>
internal sealed class PrivateChatStore(Database database, ServerClock clock)
{
    /// <summary>
    /// Counted for each pair, both writers together.
    /// </summary>
    private const int KEPT = 50;

    /// <summary>
    /// The pair index starts with low, so it doesn't help a search by high alone; the second index
    /// serves that half of the lookups.
    /// </summary>
    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE private_line (
            id INTEGER PRIMARY KEY, low INTEGER NOT NULL, high INTEGER NOT NULL, sender INTEGER NOT NULL, sent_at INTEGER NOT NULL,
            type INTEGER NOT NULL, value TEXT NOT NULL, args TEXT NOT NULL) STRICT
        """,
        "CREATE INDEX private_line_pair ON private_line (low, high, id)",
        "CREATE INDEX private_line_high ON private_line (high)",
        "CREATE TABLE private_read (player INTEGER NOT NULL, other INTEGER NOT NULL, read_at INTEGER NOT NULL, "
            + "PRIMARY KEY (player, other)) STRICT, WITHOUT ROWID",
    ];

    /// <summary>
    /// Changes the timestamp of the passed line itself, so the caller then sends the same time that
    /// is stored. If the receiver has read until 500, a line of second 500 becomes 501.
    /// </summary>
    public void Add(int receiver, Message line)
    {
        var (low, high) = Pair((int)line.Sender, receiver);
        // If the receiver has read the chat in this very second, the new line gets a later time, so that it still counts as unread.
        line.Timestamp = Math.Max(line.Timestamp, ReadBy(receiver, (int)line.Sender) + 1);
        database.Execute($"""
            INSERT INTO private_line (low, high, sender, sent_at, type, value, args)
            VALUES ({low}, {high}, {line.Sender}, {line.Timestamp}, {(int)line.Type}, {line.Value}, {line.Args.ToJson()})
            """);
        // The subquery skips the 50 newest lines and finds the 51st, which goes together with
        // anything older. With 50 lines or fewer it yields NULL, the comparison is never true, and
        // nothing is deleted.
        database.Execute($"""
            DELETE FROM private_line WHERE low = {low} AND high = {high}
                AND id <= (SELECT id FROM private_line WHERE low = {low} AND high = {high} ORDER BY id DESC LIMIT 1 OFFSET {KEPT})
            """);
    }

    public List<PrivateChat> Of(int player)
    {
        // The player may be the lower or the higher number of a pair, so both sides are searched.
        // Friends without a stored line don't appear.
        var others = database.Query(
            $"SELECT high FROM private_line WHERE low = {player} UNION SELECT low FROM private_line WHERE high = {player}",
            static row => row.GetInt32(0));
        return [.. others.Select(other =>
            new PrivateChat { ReceiverUserId = other, LastReadTimestamp = ReadBy(player, other), Messages = LinesOf(player, other) })];
    }

    /// <summary>Returns the friends who haven't answered the player's last line, and when that line was sent.</summary>
    public IReadOnlyList<(int Friend, long SentAt)> WaitingOf(int player) => database.Query($"""
        SELECT low + high - sender, sent_at FROM private_line
        WHERE sender = {player} AND id IN (SELECT max(id) FROM private_line WHERE low = {player} OR high = {player} GROUP BY low, high)
        """, static row => (row.GetInt32(0), row.GetInt64(1)));

    public void Read(int player, int other)
    {
        var (low, high) = Pair(player, other);
        // Add may have put the newest line ahead of the clock. If it is at 501 and the clock shows
        // 500, 501 is stored, or the line would still count as unread.
        var latest = database.Number($"SELECT sent_at FROM private_line WHERE low = {low} AND high = {high} ORDER BY id DESC LIMIT 1");
        database.Execute($"INSERT OR REPLACE INTO private_read VALUES ({player}, {other}, {Math.Max(latest, clock.Seconds)})");
    }

    /// <summary>
    /// Clears the chat for both friends, including both read times; the order of the arguments
    /// doesn't matter.
    /// </summary>
    public void Delete(int one, int other)
    {
        var (low, high) = Pair(one, other);
        database.Execute($"DELETE FROM private_line WHERE low = {low} AND high = {high}");
        database.Execute($"DELETE FROM private_read WHERE (player = {one} AND other = {other}) OR (player = {other} AND other = {one})");
    }

    /// <summary>
    /// Gives both directions the same key: 7 and 3 become (3, 7) whoever writes. WaitingOf relies
    /// on this to get the other friend as low + high - sender.
    /// </summary>
    private static (int Low, int High) Pair(int one, int other) => (Math.Min(one, other), Math.Max(one, other));

    private long ReadBy(int player, int other) => database.Number($"SELECT read_at FROM private_read WHERE player = {player} AND other = {other}");

    /// <summary>Returns the stored lines of two friends, oldest first.</summary>
    public List<Message> LinesOf(int one, int other)
    {
        var (low, high) = Pair(one, other);
        return database.Query($"SELECT sender, sent_at, type, value, args FROM private_line WHERE low = {low} AND high = {high} ORDER BY id", Line);
    }

    /// <summary>
    /// The column numbers follow the SELECT in LinesOf and have to change along with it.
    /// </summary>
    private static Message Line(SqliteDataReader row) => new(row.GetString(3), (MessageType)row.GetInt32(2))
    {
        Sender = row.GetInt64(0),
        Timestamp = row.GetInt64(1),
        Args = SocketObject.FromJson(row.GetString(4)),
    };
}
