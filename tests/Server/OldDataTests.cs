using Microsoft.Data.Sqlite;
using Quillfern.Players;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Accounts;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

/// <summary>What earlier servers have left in the data folder.</summary>
public sealed class OldDataTests
{
    private const string SECRET = "a secret of the year before";

    /// <summary>As the first released server wrote it.</summary>
    private const string VERSION_2 = """
        CREATE TABLE account (
            id INTEGER PRIMARY KEY, provider_token BLOB NOT NULL UNIQUE, token BLOB UNIQUE,
            nickname TEXT NOT NULL, created_at INTEGER NOT NULL,
            level INTEGER NOT NULL DEFAULT 1, xp INTEGER NOT NULL DEFAULT 0,
            chips INTEGER NOT NULL CHECK (chips >= 0), gold INTEGER NOT NULL CHECK (gold >= 0),
            login_count INTEGER NOT NULL DEFAULT 0, consent TEXT NOT NULL DEFAULT '', bailout_at INTEGER NOT NULL DEFAULT 0,
            is_banned INTEGER NOT NULL DEFAULT 0) STRICT;
        CREATE TABLE statistic (
            account INTEGER NOT NULL REFERENCES account (id), name TEXT NOT NULL, value INTEGER NOT NULL,
            PRIMARY KEY (account, name)) STRICT, WITHOUT ROWID;
        CREATE TABLE answer (
            session BLOB NOT NULL, command INTEGER NOT NULL, checksum TEXT NOT NULL, reply BLOB NOT NULL, answered_at INTEGER NOT NULL,
            PRIMARY KEY (session, command)) STRICT, WITHOUT ROWID;
        CREATE TABLE poker_table (id INTEGER PRIMARY KEY AUTOINCREMENT, saloon INTEGER NOT NULL, is_private INTEGER NOT NULL) STRICT;
        CREATE TABLE seat (
            table_id INTEGER NOT NULL REFERENCES poker_table (id), account INTEGER NOT NULL REFERENCES account (id),
            number INTEGER NOT NULL, chips INTEGER NOT NULL CHECK (chips >= 0), buy_in INTEGER NOT NULL, brought INTEGER NOT NULL,
            PRIMARY KEY (table_id, account)) STRICT, WITHOUT ROWID;
        CREATE TABLE open_bet (
            table_id INTEGER NOT NULL, account INTEGER NOT NULL REFERENCES account (id), chips INTEGER NOT NULL,
            PRIMARY KEY (table_id, account)) STRICT, WITHOUT ROWID;
        CREATE TABLE lost_seat (account INTEGER NOT NULL, table_id INTEGER NOT NULL, PRIMARY KEY (account, table_id)) STRICT, WITHOUT ROWID;
        CREATE TABLE event (id TEXT NOT NULL UNIQUE, account INTEGER NOT NULL, received_at INTEGER NOT NULL, body TEXT NOT NULL) STRICT;
        INSERT INTO poker_table VALUES (501, 1001, 0), (502, 1001, 0);
        INSERT INTO account (id, provider_token, nickname, created_at, level, xp, chips, gold, bailout_at)
            VALUES (1001, unhex('SECRET'), 'Ada', 5, 4, 30, 1200, 77, NOW - 60), (1002, x'02', 'Bea', 5, 1, 0, 900, 100, 0);
        INSERT INTO statistic VALUES (1001, 'totalHandsPlayed', 12);
        INSERT INTO seat VALUES (501, 1001, 3, 2500, 2000, 2000);
        INSERT INTO open_bet VALUES (502, 1001, 300);
        PRAGMA user_version = 2;
        """;

    /// <summary>When each gift and each kind of booster still had a table of its own.</summary>
    private const string VERSION_4 = VERSION_2 + """
        ALTER TABLE account ADD COLUMN balance INTEGER NOT NULL DEFAULT 1;
        ALTER TABLE account ADD COLUMN utc_offset INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE account ADD COLUMN day INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE account ADD COLUMN country TEXT NOT NULL DEFAULT '';
        CREATE TABLE feature (name TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT, WITHOUT ROWID;
        CREATE TABLE board (
            account INTEGER PRIMARY KEY REFERENCES account (id), number INTEGER NOT NULL, position INTEGER NOT NULL, thrown_at INTEGER NOT NULL,
            throws INTEGER NOT NULL, place INTEGER NOT NULL, edition INTEGER NOT NULL, token INTEGER NOT NULL) STRICT;
        CREATE TABLE board_street (
            account INTEGER NOT NULL REFERENCES account (id), tile INTEGER NOT NULL, level INTEGER NOT NULL, PRIMARY KEY (account, tile)) STRICT, WITHOUT ROWID;
        CREATE TABLE board_deluxe (
            account INTEGER NOT NULL REFERENCES account (id), dice INTEGER NOT NULL, position INTEGER NOT NULL, jackpot INTEGER NOT NULL,
            PRIMARY KEY (account, dice)) STRICT, WITHOUT ROWID;
        CREATE TABLE board_gift (account INTEGER PRIMARY KEY REFERENCES account (id)) STRICT;
        CREATE TABLE wheel (
            account INTEGER NOT NULL REFERENCES account (id), id INTEGER NOT NULL, slices TEXT NOT NULL, PRIMARY KEY (account, id)) STRICT, WITHOUT ROWID;
        CREATE TABLE daily_spin (account INTEGER PRIMARY KEY REFERENCES account (id), spun_at INTEGER NOT NULL) STRICT;
        CREATE TABLE wheel_gift (account INTEGER PRIMARY KEY REFERENCES account (id)) STRICT;
        CREATE TABLE xp_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT;
        CREATE TABLE club_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT;
        CREATE TABLE league_booster (account INTEGER PRIMARY KEY REFERENCES account (id), ends_at INTEGER NOT NULL) STRICT;
        INSERT INTO feature VALUES ('board', 4), ('wheels', 3), ('boosters', 3);
        INSERT INTO board_gift VALUES (1001);
        INSERT INTO wheel_gift VALUES (1001);
        INSERT INTO club_booster VALUES (1001, NOW + 600);
        PRAGMA user_version = 4;
        """;

    [Fact]
    public async Task Players_of_an_older_server_have_everything_that_they_had()
    {
        var server = new ServerFixture();
        Fill(server, VERSION_2);
        await server.InitializeAsync();
        using (var ada = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        {
            Assert.False((await ada.LogIn()).Bool("isUserNew"));
            var data = await ada.Ask("config/get-game-data");
            Assert.Equal((1001, "Ada", 4, 30), (ada.Id, data.Member("user").Text("nickname"), data.Member("user").Int("level"), data.Member("user").Int("xp")));
            Assert.Equal(12, data.Member("pokerStats").Int("totalHandsPlayed"));
            // The bet of the hand that never ended is his again, and the other stack still lies at its table.
            Assert.Equal((1_500, 77), (data.Member("bank").Int("chips"), data.Member("bank").Int("gold")));
            Assert.Equal(501, data.Objects("userMultiPlayerRoomInfo").Single().Int("game_id"));
            using (var table = new TablePlayer(server.Address, ada)) Assert.Equal(2_500, (await table.Sit(501)).playerData.Single().UserChips);
            // He was helped a minute ago.
            Assert.Equal(0, (await ada.Ask("bailout/claim-bailout-chips")).Int("chipsReceived"));
            using var bea = await server.NewGuest();
            Assert.Equal(1003, bea.Id);
        }
        await server.DisposeAsync();
    }

    [Fact]
    public async Task What_was_fetched_from_an_older_server_comes_no_second_time_and_what_was_used_there_goes_on()
    {
        var server = new ServerFixture();
        Fill(server, VERSION_4);
        await server.InitializeAsync();
        using (var ada = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        using (var newcomer = await server.NewGuest())
        {
            await ada.LogIn();
            Assert.Equal((true, true), await Gifts(ada));
            Assert.Equal((false, false), await Gifts(newcomer));
            var data = await ada.Ask("config/get-game-data");
            Assert.Equal((2, 0, 0), (data.Int("communityMultiplier"), data.Int("xpMultiplier"), data.Int("leagueMultiplier")));
            Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await ada.Ask("mission/claim", new() { ["missionId"] = 9001 })).Text("message"));
        }
        await server.DisposeAsync();

        static async Task<(bool Dice, bool Token)> Gifts(HttpPlayer player)
        {
            var data = await player.Ask("config/get-game-data");
            return (data.Member("boardwalkConfig").Member("boardwalkMission").Bool("isClaimed"), data.Member(BonusSpinInfo.INTRODUCTION).Bool("isClaimed"));
        }
    }

    [Fact]
    public async Task Data_of_a_newer_server_are_refused_and_left_alone()
    {
        var server = new ServerFixture();
        Fill(server, "CREATE TABLE account (chips REAL, soul TEXT); INSERT INTO account VALUES (1.5, 'x'); PRAGMA user_version = 4711");
        var before = File.ReadAllBytes(FileOf(server));
        await Assert.ThrowsAsync<InvalidDataException>(server.InitializeAsync);
        Assert.Equal(before, File.ReadAllBytes(FileOf(server)));
        await server.DisposeAsync();
    }

    private static string FileOf(ServerFixture server) => Path.Combine(server.Folder, "server.db");

    private static void Fill(ServerFixture server, string sql)
    {
        using var file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = FileOf(server), Pooling = false }.ToString());
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = "PRAGMA journal_mode = WAL;" + sql
            .Replace("SECRET", Convert.ToHexString(Secret.DigestOf(SECRET))).Replace("NOW", $"{server.Now.ToUnixTimeSeconds()}");
        command.ExecuteNonQuery();
    }
}
