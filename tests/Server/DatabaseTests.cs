using System.Runtime.CompilerServices;
using System.Text;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging.Abstractions;
using Quillfern.Server.Accounts;
using Quillfern.Server.Storage;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public sealed class DatabaseTests
{
    private const int FULL = 13;
    private const int PAGE = 4096;

    /// <param name="rubbish">The length of what is left of the file; null if the file is gone.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(5000)]
    public void A_file_that_is_no_database_any_more_is_kept_and_the_last_start_comes_back(int? rubbish)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        string[] before;
        using (var database = new Database(file))
        {
            Fill(database);
            before = Wealth(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        if (rubbish is { } length) File.WriteAllText(file, new string('?', length));
        else File.Delete(file);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            Assert.False(database.Rescued?.IsWhole);
            Assert.Equal(before, Wealth(database));
            // Clients ignore balances with lower numbers than the last one that they got, so the recovered balances have much higher ones.
            Assert.InRange(database.Number($"SELECT min(balance) FROM account"), 1_000_000, long.MaxValue);
        }
        Assert.Equal(rubbish ?? 0, new FileInfo(file + ".unreadable").Length);

        // Without the copy of the last start, the server begins with an empty database.
        File.WriteAllText(file, new string('?', 5000));
        File.Delete(file + ".last");
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open()) Assert.Equal(0, database.Number($"SELECT count(*) FROM account"));
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(255)]
    public void A_damaged_page_costs_nobody_a_chip(byte rubbish)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        string[] before;
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
            // The copy of the last start doesn't contain this change.
            database.Execute($"UPDATE account SET chips = chips + 5");
            before = Wealth(database);
        }
        var (whole, copy) = (File.ReadAllBytes(file), File.ReadAllBytes(file + ".last"));
        var unnoticed = 0;
        for (var at = 0; at < whole.Length; at += PAGE)
        {
            var bytes = whole.ToArray();
            bytes.AsSpan(at, PAGE).Fill(rubbish);
            File.WriteAllBytes(file, bytes);
            File.WriteAllBytes(file + ".last", copy);
            using var database = new DatabaseFile(file, NullLogger.Instance).Open();
            Assert.Equal(before, Wealth(database));
            Assert.NotEqual(false, database.Rescued?.IsWhole);
            if (database.Rescued is null) unnoticed++;
        }
        // Only pages that hold nothing yet can be damaged unnoticed.
        Assert.InRange(unnoticed, 0, 1);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Players_whose_accounts_are_lost_come_back_as_they_were_at_the_last_start()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
            // The copy of the last start doesn't contain this change.
            database.Execute($"UPDATE account SET chips = chips + 5");
        }
        Clear(file, "Guest100"u8);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            Assert.False(database.Rescued?.IsWhole);
            // Player N had 1000 N chips in the bank, N at a table, and N in a running hand.
            var players = database.Query($"""
                SELECT id, chips - 1000 * id, coalesce((SELECT sum(chips) FROM seat WHERE account = id), 0), (SELECT address FROM email WHERE account = id)
                FROM account ORDER BY id
                """, static row => (Id: row.GetInt64(0), Bank: row.GetInt64(1), Seat: row.GetInt64(2), Address: row.GetString(3)));
            Assert.Equal(200, players.Count);
            Assert.Contains((100, 2 * 100, 0, "guest100@example.org"), players);
            Assert.All(players, static player => Assert.Contains((player.Bank, player.Seat), ((long, long)[])[(5, player.Id), (2 * player.Id, 0)]));
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        using (var kept = new Database(file + ".unreadable.last")) Assert.Equal(200, kept.Number($"SELECT count(*) FROM account"));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Nobody_gets_the_number_of_a_player_who_is_lost()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        int lost;
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
            // The copy of the last start doesn't contain this player.
            lost = new AccountStore(database, new(TimeProvider.System)).Create("a lost secret", "en");
        }
        Clear(file, Encoding.UTF8.GetBytes($"Guest{lost}"));
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            var accounts = new AccountStore(database, new(TimeProvider.System));
            Assert.Null(accounts.Find(lost));
            Assert.InRange(accounts.Create("another secret", "en"), lost + 1, int.MaxValue);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Chips_at_a_lost_table_return_to_their_player()
    {
        var server = new ServerFixture();
        var file = Path.Combine(server.Folder, "server.db");
        int[] pages;
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
            pages = [.. database.Query($"SELECT rootpage FROM sqlite_schema WHERE tbl_name = 'poker_table'", static row => row.GetInt32(0))];
        }
        var bytes = File.ReadAllBytes(file);
        foreach (var page in pages) bytes.AsSpan((page - 1) * PAGE, PAGE).Clear();
        File.WriteAllBytes(file, bytes);
        await server.InitializeAsync();
        // Player N had 1000 N chips in the bank, N at a table, and N in a running hand.
        Assert.Equal(1000 * 150 + 2 * 150, await server.Ask(static server => server.Purse.Of(150).Chips));
        await server.DisposeAsync();
    }

    [Fact]
    public void Features_know_after_a_rescue_which_tables_they_have()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            Fill(database);
            database.Execute($"INSERT INTO feature (name, steps) VALUES ('gardening', 7)");
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        Clear(file, "gardening"u8);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
            Assert.Equal((7, 200), (database.Number($"SELECT steps FROM feature"), database.Number($"SELECT count(*) FROM account")));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Changes_that_were_logged_for_a_damaged_file_never_reach_a_later_one()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var (file, log) = (Path.Combine(folder, "server.db"), Path.Combine(folder, "log"));
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        using (var database = new Database(file))
        {
            database.Execute($"UPDATE account SET chips = chips + 5");
            File.Copy(file + "-wal", log);
        }
        // As after a power cut, SQLite's log of changes is still there, but half of the file is missing.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..(int)(new FileInfo(file).Length / 2 + 100)]);
        File.Move(log, file + "-wal");
        string[] before;
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            Assert.NotNull(database.Rescued);
            database.Execute($"UPDATE account SET chips = chips + 7000");
            before = Wealth(database);
        }
        Assert.Empty(Directory.GetFiles(folder, "*.damaged*"));

        var bytes = File.ReadAllBytes(file);
        var page = bytes.AsSpan().IndexOf("Guest100"u8) / PAGE;
        bytes.AsSpan(page * PAGE, PAGE).Clear();
        File.WriteAllBytes(file, bytes);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open()) Assert.Equal(before, Wealth(database));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void An_index_with_a_damaged_name_does_not_keep_the_server_from_starting()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        var bytes = File.ReadAllBytes(file);
        var index = bytes.AsSpan(bytes.AsSpan().IndexOf("INDEX \"account_spare\""u8));
        index[index.IndexOf("nickname"u8)]++;
        File.WriteAllBytes(file, bytes);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
            Assert.Equal(1, database.Number($"SELECT count(*) FROM pragma_index_info('account_spare') WHERE name = 'nickname'"));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>SQLite refuses to change a row whose entry in an index has other contents.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_row_that_differs_from_its_second_copy_can_still_be_changed(bool isFirst)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            Fill(database);
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        var bytes = File.ReadAllBytes(file);
        bytes[isFirst ? bytes.AsSpan().IndexOf("Guest100"u8) : bytes.AsSpan().LastIndexOf("Guest100"u8)]++;
        File.WriteAllBytes(file, bytes);
        using (var database = new DatabaseFile(file, NullLogger.Instance).Open())
        {
            database.Execute($"UPDATE account SET nickname = 'Fern', chips = chips + 5");
            Assert.Equal(200, database.Number($"SELECT count(*) FROM account WHERE chips = 1000 * id + 5"));
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void An_incomplete_database_copy_is_replaced_by_the_next_one()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            Fill(database);
            File.WriteAllText(file + ".new", new string('?', 5000));
            new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        }
        using (var copy = new Database(file + ".last")) Assert.Equal(200, copy.Number($"SELECT count(*) FROM account"));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_server_starts_even_if_the_database_can_not_be_copied()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        // A folder stands where the new copy would be written.
        Directory.CreateDirectory(file + ".new");
        using (var database = new Database(file)) new DatabaseFile(file, NullLogger.Instance).BackUp(database);
        Assert.False(File.Exists(file + ".last"));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void If_no_new_copy_can_be_made_the_one_with_a_deleted_player_is_deleted()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-database-").FullName;
        var file = Path.Combine(folder, "server.db");
        using (var database = new Database(file))
        {
            var backup = new DatabaseFile(file, NullLogger.Instance);
            backup.BackUp(database);
            Assert.True(File.Exists(file + ".last"));
            // A folder stands where the new copy would be written.
            Directory.CreateDirectory(file + ".new");
            backup.Purge(database);
        }
        Assert.False(File.Exists(file + ".last"));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_full_disk_is_reported_as_such_and_leaves_everything_as_it_was()
    {
        using var database = new Database(":memory:");
        database.Number($"PRAGMA max_page_count = 40");
        var fault = Assert.Throws<SqliteException>(() => database.InSavepoint<int>(() =>
        {
            for (var i = 0; ; i++)
                database.Execute($"INSERT INTO event (id, account, received_at, body) VALUES ({$"{i}"}, 0, 0, {new string('x', 4000)})");
        }));
        Assert.Equal(FULL, fault.SqliteErrorCode);
        Assert.Equal(0, database.Number($"SELECT count(*) FROM event"));
        Assert.Equal(1, database.Atomically(() => database.Execute($"INSERT INTO event (id, account, received_at, body) VALUES ('a', 0, 0, '')")));
    }

    private static void Fill(Database database)
    {
        for (var i = 0; i < 30; i++)
            database.Execute(FormattableStringFactory.Create($"CREATE TABLE feature{i} (a_long_name_that_takes_space INTEGER, {new string('x', 200)} TEXT)"));
        database.Execute($"CREATE TABLE email (address TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES account (id)) STRICT");
        // Earlier versions left the key out of this index.
        database.Execute($"CREATE INDEX email_spare ON email (account)");
        for (var i = 1; i <= 200; i++)
        {
            database.Execute($"""
                INSERT INTO account (id, provider_token, nickname, created_at, chips, gold)
                VALUES ({i}, {new byte[32].Append((byte)i).ToArray()}, {$"Guest{i}"}, 0, {1000 * i}, 7)
                """);
            database.Execute($"INSERT INTO poker_table (id, saloon, is_private) VALUES ({i}, 1001, 0)");
            database.Execute($"INSERT INTO seat (table_id, account, number, chips, buy_in, brought) VALUES ({i}, {i}, 0, {i}, 0, 0)");
            database.Execute($"INSERT INTO open_bet (table_id, account, chips) VALUES ({i}, {i}, {i})");
            database.Execute($"INSERT INTO event (id, account, received_at, body) VALUES ({$"{i}"}, {i}, 0, {new string('x', 300)})");
            database.Execute($"INSERT INTO email (address, account) VALUES ({$"guest{i}@example.org"}, {i})");
        }
    }

    /// <summary>Damages all pages that contain a text: the page of the table, and the page with the second copy of the row.</summary>
    private static void Clear(string file, ReadOnlySpan<byte> text)
    {
        var bytes = File.ReadAllBytes(file);
        for (var at = 0; at < bytes.Length; at += PAGE)
            if (bytes.AsSpan(at, PAGE).IndexOf(text) >= 0) bytes.AsSpan(at, PAGE).Clear();
        File.WriteAllBytes(file, bytes);
    }

    /// <summary>Lists everything that the players own.</summary>
    private static string[] Wealth(Database database) =>
    [
        .. database.Query($"SELECT id, hex(provider_token), nickname, chips, gold FROM account ORDER BY id", Print),
        .. database.Query($"SELECT table_id, account, number, chips, buy_in FROM seat JOIN poker_table ON id = table_id ORDER BY table_id", Print),
        .. database.Query($"SELECT table_id, account, chips, 0, 0 FROM open_bet ORDER BY table_id", Print),
        .. database.Query($"SELECT address, account, 0, 0, 0 FROM email ORDER BY account", Print),
    ];

    private static string Print(SqliteDataReader row) => string.Join(' ', Enumerable.Range(0, 5).Select(row.GetValue));
}
