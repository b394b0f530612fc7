/*
 * Starts servers on databases that the tests have written as older or newer servers would have
 * left them. Fill writes the SQL of a test into the server's folder before InitializeAsync opens
 * it, so the order of these two calls matters. The SQL constants build on each other, from
 * VERSION_2 over VERSION_4 to A_TABLE_EACH, and single tests append more tables and rows. Players
 * then log in with the secrets whose digests Fill has put into the accounts, and the tests compare
 * what they find with the rows. Data that are too new must be refused at the start.
 */
using Microsoft.AspNetCore.Identity;
using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests;

/// <summary>Tests that players keep everything when a new server opens the data folder of an older one.</summary>
public sealed class OldDataTests
{
    /// <summary>
    /// Fill puts the digests of these texts where the SQL says SECRET and OTHER, so a player with
    /// SECRET logs in as Ada, account 1001. With OTHER_SECRET a player is Bea, account 1002, but
    /// just on A_TABLE_EACH, where her row gets that digest.
    /// </summary>
    private const string SECRET = "a secret of the year before", OTHER_SECRET = "another secret of that year";

    /// <summary>The database of the first released server.</summary>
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

    /// <summary>The database as it was when each gift and each kind of booster had a table of its own.</summary>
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

    /// <summary>
    /// The database as it was when each gift with a waiting time had a table of its own. Ada has just claimed all of these gifts, and Bea
    /// ten days ago.
    /// </summary>
    private const string A_TABLE_EACH = VERSION_4 + """
        UPDATE account SET day = TODAY;
        UPDATE account SET provider_token = unhex('OTHER'), level = 4 WHERE id = 1002;
        INSERT INTO account (id, provider_token, nickname, created_at, chips, gold) VALUES (1003, x'03', 'Cy', 5, 0, 0);
        CREATE TABLE bailout (account INTEGER PRIMARY KEY REFERENCES account (id), paid_at INTEGER NOT NULL) STRICT;
        CREATE TABLE notice (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL REFERENCES account (id), body TEXT NOT NULL) STRICT;
        CREATE TABLE last_visit (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT;
        CREATE TABLE gift (account INTEGER NOT NULL REFERENCES account (id), mission INTEGER NOT NULL, PRIMARY KEY (account, mission)) STRICT, WITHOUT ROWID;
        DROP TABLE wheel_gift;
        CREATE TABLE golden_turn (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT;
        CREATE TABLE scratch_coin_day (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT;
        CREATE TABLE vault (account INTEGER PRIMARY KEY REFERENCES account (id), value INTEGER NOT NULL, level INTEGER NOT NULL) STRICT;
        CREATE TABLE vault_key (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT;
        CREATE TABLE free_roll (account INTEGER PRIMARY KEY REFERENCES account (id), rolled_at INTEGER NOT NULL) STRICT;
        CREATE TABLE table_call (account INTEGER PRIMARY KEY REFERENCES account (id), called_at INTEGER NOT NULL) STRICT;
        CREATE TABLE ring_win (
            account INTEGER NOT NULL REFERENCES account (id), ring INTEGER NOT NULL, day INTEGER NOT NULL, amount INTEGER NOT NULL,
            PRIMARY KEY (account, ring, day)) STRICT, WITHOUT ROWID;
        CREATE TABLE trophy (
            account INTEGER NOT NULL REFERENCES account (id), board INTEGER NOT NULL, trophy INTEGER NOT NULL, amount INTEGER NOT NULL,
            PRIMARY KEY (account, board, trophy)) STRICT, WITHOUT ROWID;
        CREATE TABLE trophy_counted (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT;
        CREATE TABLE free_bonus (
            account INTEGER NOT NULL REFERENCES account (id), channel INTEGER NOT NULL, paid_at INTEGER NOT NULL, PRIMARY KEY (account, channel)) STRICT, WITHOUT ROWID;
        CREATE TABLE promotion_seen (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, at INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID;
        CREATE TABLE promotion_left (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID;
        CREATE TABLE evening_offer (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL, began_at INTEGER NOT NULL, is_sold INTEGER NOT NULL) STRICT;
        INSERT OR REPLACE INTO feature VALUES ('bailout', 2), ('notices', 3), ('wheels', 7), ('scratchCards', 1), ('vault', 2), ('luckyDice', 1), ('social', 1),
            ('leaderboards', 3), ('freeBonus', 1), ('promotions', 3);
        INSERT INTO bailout VALUES (1001, NOW - 60), (1002, NOW - 864000);
        INSERT INTO last_visit VALUES (1001, TODAY), (1002, TODAY - 10);
        INSERT INTO daily_spin VALUES (1001, NOW - 60), (1002, NOW - 864000);
        INSERT INTO golden_turn VALUES (1001, TODAY), (1002, TODAY - 10);
        INSERT INTO scratch_coin_day VALUES (1001, TODAY), (1002, TODAY - 10);
        INSERT INTO vault_key VALUES (1001, TODAY), (1002, TODAY - 10);
        INSERT INTO free_roll VALUES (1001, NOW - 60), (1002, NOW - 864000);
        INSERT INTO table_call VALUES (1001, NOW - 60), (1002, NOW - 864000);
        INSERT INTO trophy_counted VALUES (1001, TODAY), (1002, TODAY - 10);
        INSERT INTO free_bonus VALUES (1001, 0, NOW - 60), (1001, 1, NOW - 60), (1002, 0, NOW - 864000), (1002, 1, NOW - 864000);
        INSERT INTO evening_offer VALUES (1001, TODAY, NOW - 60, 0), (1002, TODAY - 10, NOW - 864000, 0), (1003, TODAY, NOW - 60, 1);
        """;

    /// <summary>
    /// Opens the oldest of the databases and checks one value after the other against the rows of
    /// Ada: her account, the statistic of 12 hands, the bank, the seat and the time of her last
    /// bailout.
    /// </summary>
    [Fact]
    public async Task Players_of_an_older_server_have_everything_that_they_had()
    {
        var server = new ServerFixture();
        // The file must be complete before the server starts, because the server brings the data
        // up to date while it initializes.
        Fill(server, VERSION_2);
        await server.InitializeAsync();
        using (var ada = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        {
            Assert.False((await ada.LogIn()).Bool("isUserNew"));
            var data = await ada.Ask("config/get-game-data");
            Assert.Equal((1001, "Ada", 4, 30), (ada.Id, data.Member("user").Text("nickname"), data.Member("user").Int("level"), data.Member("user").Int("xp")));
            // Ada has read long ago what her level has opened.
            Assert.Equal(4, data.Member("user").Int("toldLevel"));
            Assert.Equal(12, data.Member("pokerStats").Int("totalHandsPlayed"));
            // Ada's bet in the unfinished hand at table 502 is back in her bank, and her stack at table 501 is still there.
            Assert.Equal((1_500, 77), (data.Member("bank").Int("chips"), data.Member("bank").Int("gold")));
            Assert.Equal(501, data.Objects("userMultiPlayerRoomInfo").Single().Int("game_id"));
            using (var table = new TablePlayer(server.Address, ada)) Assert.Equal(2_500, (await table.Sit(501)).playerData.Single().UserChips);
            // Ada got chips for broke players a minute ago, and can't get more yet.
            Assert.Equal(0, (await ada.Ask("bailout/claim-bailout-chips")).Int("chipsReceived"));
            // This guest is a new account and not the Bea of the file, who has the id 1002. The id
            // 1003 shows that new accounts are numbered after the old ones.
            using var bea = await server.NewGuest();
            Assert.Equal(1003, bea.Id);
        }
        await server.DisposeAsync();
    }

    /// <summary>
    /// In this database a claimed gift is a row in board_gift or wheel_gift, and a booster is a row
    /// with its end. Ada has both gifts and a club booster with ten minutes left. The newcomer on
    /// the same server has none of these rows and shows that the gifts aren't marked as claimed for
    /// everybody.
    /// </summary>
    [Fact]
    public async Task Gifts_claimed_on_an_older_server_are_not_given_again_and_its_boosters_go_on()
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
            // The club booster is the one with a row for Ada, so the community multiplier is 2 and
            // the other two stay at 0.
            Assert.Equal((2, 0, 0), (data.Int("communityMultiplier"), data.Int("xpMultiplier"), data.Int("leagueMultiplier")));
            Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await ada.Ask("mission/claim", new() { ["missionId"] = 9001 })).Text("message"));
        }
        await server.DisposeAsync();

        // Reads from the game data whether the gift of the board and the one of the bonus wheel
        // count as claimed.
        static async Task<(bool Dice, bool Token)> Gifts(HttpPlayer player)
        {
            var data = await player.Ask("config/get-game-data");
            return (data.Member("boardwalkConfig").Member("boardwalkMission").Bool("isClaimed"), data.Member(BonusSpinInfo.INTRODUCTION).Bool("isClaimed"));
        }
    }

    /// <summary>
    /// Ada claimed all gifts a minute before the test's noon and Bea ten days before it, so the
    /// same questions must bring Ada nothing and Bea everything. This covers gifts whose old tables
    /// held a time in seconds as well as those that held the number of a day.
    /// </summary>
    [Fact]
    public async Task Daily_gifts_of_an_older_server_are_neither_given_twice_nor_lost()
    {
        var server = new ServerFixture();
        // The clock stands at noon, so that the whole test happens on one day.
        var noon = new DateTimeOffset(server.Now.UtcDateTime.Date.AddHours(36), TimeSpan.Zero);
        var now = noon.ToUnixTimeSeconds();
        Fill(server, A_TABLE_EACH, noon);
        await server.InitializeAsync();
        // The cast cuts off the fraction of a second, and the added second makes up for it, so the
        // clock doesn't stop short of noon. With 57,600.4 seconds to go it moves by 57,601. The
        // rows were dated by the same noon in Fill, not by the time at which the server started.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(long)(noon - server.Now).TotalSeconds + 1}}}""");
        using (var ada = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        using (var bea = new HttpPlayer(server.Address, server.CertificateFile) { Secret = OTHER_SECRET })
        {
            Assert.Equal("", string.Join(' ', await Had(ada)));
            // The words stand in the order in which Had asks for the gifts, so a change of the
            // order there needs the same change here.
            Assert.Equal("bailout offer letter key coin turn golden bonus0 bonus1 roll", string.Join(' ', await Had(bea)));
            // Ada's running offer goes on. Cy has bought his offer, so it doesn't come back.
            Assert.Equal(now - 60, (await ada.Ask(new CheckForOffers())).Offer!.DurationStartTime);
            // The column holds seconds for some kinds and day numbers for others: the call at the
            // table keeps its time, a minute before noon, and the counted trophies keep the day,
            // which is the time divided by 86,400.
            Assert.Equal((0, now - 60, now / 86_400),
                (await LastOf(1003, "evening_offer_begun"), await LastOf(1001, "table_call"), await LastOf(1001, "trophy_counted")));
        }
        await server.DisposeAsync();

        // Reads the time or day that the new server has stored for one kind of gift in its common
        // table, ration, which now holds what the separate tables held.
        Task<long> LastOf(int player, string what) =>
            server.Ask(game => game.Database.Number($"SELECT last FROM ration WHERE account = {player} AND what = {what}"));

        // Tries to get each gift once and returns the names of those that were given. Asking
        // claims them, so a second call for the same player would find other results.
        async Task<List<string>> Had(HttpPlayer player)
        {
            var had = new List<string>();
            await player.LogIn();
            if ((await player.Ask(new ClaimBailoutChips())).ChipsReceived > 0) had.Add("bailout");
            // An offer counts as given if it began at noon or later. Ada's offer from a minute
            // before is still running, and must not be taken for a new one.
            if ((await player.Ask(new CheckForOffers())).Offer is { } offer && offer.DurationStartTime >= now) had.Add("offer");
            var before = await Things(player);
            // The key and the coin have no request of their own here. They show as a difference
            // between the items before and after the game data are asked for, and an item without
            // a row counts as 0.
            await player.Ask("config/get-game-data");
            var things = await Things(player);
            if ((await player.Ask(new GetNotifications())).Notifications.Any(static letter => letter.Message == "GIFT_FOR_COMING_BACK")) had.Add("letter");
            if (things.GetValueOrDefault(ItemIds.VAULT_KEY) > before.GetValueOrDefault(ItemIds.VAULT_KEY)) had.Add("key");
            if (things.GetValueOrDefault(ItemIds.CLASSIC_SCRATCH_COIN) > before.GetValueOrDefault(ItemIds.CLASSIC_SCRATCH_COIN)) had.Add("coin");
            // Sets up the golden wheel, which then appears as the conversion wheel if the player
            // still has a golden turn. The wheels are read before the spin, so that the spin can't
            // change what is found.
            await server.Switch($$"""{"switch":"wheel","userId":{{player.Id}},"golden":true}""");
            var wheels = await player.Ask(new GetBonusSpinInfo());
            if ((await player.Ask(new DoSpin())).SpinPerformed) had.Add("turn");
            if (wheels.ConversionWheel is not null) had.Add("golden");
            for (var channel = 0; channel < 2; channel++)
                if ((await player.Ask(new CollectBonus { Channel = channel })).RewardClaimed) had.Add($"bonus{channel}");
            using var line = new SocialPlayer(server.Address, player);
            await line.Join();
            // The dice are not prepared, so the test relies on the roll being accepted as a free
            // one and not on a win.
            await line.Ask(
                LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [new() { index = 0, chips = [new() { value = 200, amount = 1 }] }], freeRoll = true });
            if ((await line.Wait<LuckyDiceRoll>(LuckyDiceCommands.ROLLED)).success) had.Add("roll");
            return had;
        }

        // Amounts by item id. The conversion throws if the server sends two rows for one item.
        static async Task<Dictionary<int, long>> Things(HttpPlayer player) =>
            (await player.Ask(new GetItems())).Inventory!.ToDictionary(static row => row.ItemId, static row => row.Amount);
    }

    /// <summary>
    /// The address of Bea is connected to account 1001, whose token belongs to the guest's device.
    /// The address was made at 999, Bea's account 1002 at 1000 and Cy's at 2000, so both time and
    /// nickname point to 1002. The device must therefore get 1002 although 1001 is the account that
    /// has its token.
    /// </summary>
    [Fact]
    public async Task A_player_whose_address_a_guest_has_taken_is_found_by_that_guests_device()
    {
        var server = new ServerFixture();
        Fill(server, VERSION_4 + """
            CREATE TABLE email_account (
                address TEXT PRIMARY KEY, password TEXT NOT NULL, account INTEGER REFERENCES account (id), created_at INTEGER NOT NULL) STRICT;
            CREATE TABLE member (
                account INTEGER PRIMARY KEY REFERENCES account (id),
                seen_at INTEGER NOT NULL DEFAULT 0, renamed_at INTEGER NOT NULL DEFAULT 0, leaves_at INTEGER NOT NULL DEFAULT 0, signed_at INTEGER NOT NULL DEFAULT 0) STRICT;
            INSERT INTO feature VALUES ('members', 3);
            UPDATE account SET created_at = 1000 WHERE id = 1002;
            INSERT INTO account (id, provider_token, nickname, created_at, chips, gold) VALUES (1003, x'03', 'Cy', 2000, 0, 0);
            INSERT INTO email_account VALUES ('bea@example.org', '', 1001, 999);
            """);
        await server.InitializeAsync();
        using (var device = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        {
            var guests = new List<int>();
            // The log-in asks to start over, and yet the second one must find the same account as
            // the first, and not open another.
            for (var i = 0; i < 2; i++)
                guests.Add((await device.Ask(
                    new LogIn().Path, new LogIn { Provider = "microsoft_store", ProviderToken = SECRET, StartsOver = true }.ToJson())).Int("userId"));
            Assert.Equal([1002, 1002], guests);
        }
        await server.DisposeAsync();
    }

    /// <summary>A relative has made Ada's address open another account, and has connected his own address to Ada's account.</summary>
    [Fact]
    public async Task An_old_password_reclaims_the_purse_that_an_older_server_moved_away()
    {
        const string ADDRESS = "ada@example.org", RELATIVES = "cy@example.org", OWN = "only ada knows", OTHER = "a relative's own";
        var server = new ServerFixture();
        var hasher = new PasswordHasher<string>();
        // Ada's address points to account 1002 and the relative's to 1001, both with the
        // relative's password. The one trace of the old state is the row in earlier_password,
        // which has the digest of Ada's address, the hash of her own password and her account
        // 1001. The SQL can follow VERSION_4 directly because that constant ends with a semicolon.
        Fill(server, VERSION_4 + $"""
            CREATE TABLE email_account (
                address TEXT PRIMARY KEY, password TEXT NOT NULL, account INTEGER REFERENCES account (id), created_at INTEGER NOT NULL,
                changed_at INTEGER NOT NULL DEFAULT 0, taken_back_at INTEGER NOT NULL DEFAULT 0, connected_at INTEGER NOT NULL DEFAULT 0) STRICT;
            CREATE TABLE member (
                account INTEGER PRIMARY KEY REFERENCES account (id), seen_at INTEGER NOT NULL DEFAULT 0, renamed_at INTEGER NOT NULL DEFAULT 0,
                leaves_at INTEGER NOT NULL DEFAULT 0, signed_at INTEGER NOT NULL DEFAULT 0, wrote_at INTEGER NOT NULL DEFAULT 0) STRICT;
            CREATE TABLE password_letter (
                address TEXT PRIMARY KEY, key BLOB NOT NULL, asked_at INTEGER NOT NULL, opens_at INTEGER NOT NULL, is_owners INTEGER NOT NULL DEFAULT 0) STRICT;
            CREATE TABLE lost_purse (account INTEGER PRIMARY KEY REFERENCES account (id), other INTEGER NOT NULL REFERENCES account (id)) STRICT;
            CREATE TABLE earlier_password (
                address BLOB NOT NULL, password TEXT NOT NULL, refusal TEXT NOT NULL, ended_at INTEGER NOT NULL, account INTEGER NOT NULL DEFAULT 0) STRICT;
            CREATE INDEX email_account_spare ON email_account (password, account, created_at, changed_at, taken_back_at, connected_at);
            CREATE INDEX member_spare ON member (seen_at, renamed_at, leaves_at, signed_at, wrote_at);
            INSERT INTO feature VALUES ('members', 15);
            INSERT INTO email_account (address, password, account, created_at) VALUES
                ('{ADDRESS}', '{hasher.HashPassword("", OTHER)}', 1002, NOW - 900000), ('{RELATIVES}', '{hasher.HashPassword("", OTHER)}', 1001, NOW - 60);
            INSERT INTO earlier_password VALUES
                (x'{Convert.ToHexString(Secret.DigestOf(ADDRESS))}', '{hasher.HashPassword("", OWN)}', '{EmailRefusals.CHANGED}', NOW - 3600, 1001);
            """);
        await server.InitializeAsync();
        using (var player = server.NewPlayer())
        {
            // Restoring comes before the log-ins, since the address still has the other password
            // until then. Afterwards the two addresses have changed places: Ada's opens 1001
            // again, and the relative's opens 1002 with the password it had.
            Assert.True((await player.Ask(new RestorePassword { ProviderToken = $"{ADDRESS}:{OWN}" })).Success);
            Assert.Equal(1001, (await player.LogIn(EmailCredentials.PROVIDER, $"{ADDRESS}:{OWN}")).Int("userId"));
            Assert.Equal(1002, (await player.LogIn(EmailCredentials.PROVIDER, $"{RELATIVES}:{OTHER}")).Int("userId"));
        }
        await server.DisposeAsync();
    }

    /// <summary>The stacks of cups were a fifth of today's, as were their blinds.</summary>
    [Fact]
    public async Task A_cup_that_began_on_an_older_server_goes_on_with_as_many_big_blinds()
    {
        var server = new ServerFixture();
        // The cup at table 503 has two entrants left, Ada on seat 0 with 620 chips and a villager
        // on seat 1 with 880. Ada has no row in seat for this table; her place comes from entrant.
        Fill(server, VERSION_4 + $"""
            CREATE TABLE tournament (
                table_id INTEGER PRIMARY KEY, buy_in INTEGER NOT NULL, prizes TEXT NOT NULL, begun_at INTEGER NOT NULL,
                played INTEGER NOT NULL DEFAULT 0, button INTEGER NOT NULL DEFAULT -1, hands INTEGER NOT NULL DEFAULT 0,
                big_blind_player INTEGER NOT NULL DEFAULT 0) STRICT;
            CREATE TABLE entrant (
                table_id INTEGER NOT NULL REFERENCES tournament (table_id), player INTEGER NOT NULL, seat INTEGER NOT NULL, chips INTEGER NOT NULL,
                place INTEGER, prize INTEGER NOT NULL DEFAULT 0, ended_at INTEGER NOT NULL DEFAULT 0, duration INTEGER NOT NULL DEFAULT 0,
                PRIMARY KEY (table_id, player)) STRICT, WITHOUT ROWID;
            CREATE TABLE unlocked (account INTEGER NOT NULL REFERENCES account (id), location INTEGER NOT NULL, PRIMARY KEY (account, location)) STRICT, WITHOUT ROWID;
            CREATE TABLE ring_point (
                account INTEGER NOT NULL REFERENCES account (id), ring INTEGER NOT NULL, cups INTEGER NOT NULL, fetched INTEGER NOT NULL DEFAULT 0,
                PRIMARY KEY (account, ring)) STRICT, WITHOUT ROWID;
            INSERT INTO feature VALUES ('tournaments', 5);
            INSERT INTO poker_table VALUES (503, 3001, 0);
            INSERT INTO tournament VALUES (503, 2000, '4000', NOW - 60, 60000, 0, 3, 0);
            INSERT INTO entrant (table_id, player, seat, chips) VALUES (503, 1001, 0, 620), (503, {Villager.All[0].Id}, 1, 880);
            """);
        await server.InitializeAsync();
        // The bots pause before Ada sits down, because a hand played by the villager could change
        // the stacks before they are compared.
        await server.Switch("""{"switch":"bots","break":true}""");
        using (var ada = new HttpPlayer(server.Address, server.CertificateFile) { Secret = SECRET })
        {
            await ada.LogIn();
            using var table = new TablePlayer(server.Address, ada);
            var room = await table.Sit(503);
            // The old big blind was 20, a fifth of 100. Ada's 620 chips were 31 big blinds, and so
            // are 3,100 now; the villager's 880 were 44, as are 4,400. Changing the blinds without
            // the stacks, or the other way round, would change the worth of the cup for both.
            Assert.Equal(100, room.bigBlind);
            Assert.Equal([3_100, 4_400], room.playerData.OrderBy(static seat => seat.ServerSeatIndex).Select(static seat => seat.UserChips));
        }
        await server.DisposeAsync();
    }

    [Fact]
    public async Task Data_of_a_newer_server_are_refused_and_left_alone()
    {
        var server = new ServerFixture();
        // The version 4711 is higher than the server's, and the account table has a shape that the
        // server doesn't know. The refusal must therefore come from the version, before any step
        // touches the tables.
        Fill(server, "CREATE TABLE account (chips REAL, soul TEXT); INSERT INTO account VALUES (1.5, 'x'); PRAGMA user_version = 4711");
        // Fill has closed the file, so these bytes are the whole database. The comparison after
        // the refused start would also show a change that no query could see.
        var before = File.ReadAllBytes(FileOf(server));
        // The refusal comes out of the initialization itself, and the fixture can be disposed of
        // although its server hasn't started.
        await Assert.ThrowsAsync<NewerDataException>(() => server.InitializeAsync().AsTask());
        Assert.Equal(before, File.ReadAllBytes(FileOf(server)));
        await server.DisposeAsync();
    }

    /// <summary>
    /// Here the version of the database is fine, and a single feature has more steps behind it than
    /// this server knows. The start must end with the same exception as for a database that is too
    /// new as a whole.
    /// </summary>
    [Fact]
    public async Task Data_of_a_newer_feature_are_refused()
    {
        var server = new ServerFixture();
        Fill(server, VERSION_4 + "INSERT INTO feature VALUES ('bailout', 99)");
        await Assert.ThrowsAsync<NewerDataException>(() => server.InitializeAsync().AsTask());
        await server.DisposeAsync();
    }

    [Fact]
    public async Task Rows_that_an_older_server_deleted_can_no_longer_be_read_in_the_file()
    {
        var server = new ServerFixture();
        // The name is first written into the row and then deleted with it. SQLite normally marks
        // the space of a deleted row as free and leaves the bytes there, so a query no longer
        // finds the name but a reader of the file does.
        Fill(server, VERSION_4 + "UPDATE account SET nickname = 'Fleeting' WHERE id = 1002; DELETE FROM account WHERE id = 1002");
        // Proves that the name is in the file before the start. Without this check the test would
        // also pass if SQLite had wiped the bytes by itself.
        Assert.Contains("Fleeting", ServerFixture.Read(FileOf(server)), StringComparison.Ordinal);
        await server.InitializeAsync();
        // Looks into the file with the added ending .last, which is there after the server's
        // start; Fill doesn't write it.
        Assert.DoesNotContain("Fleeting", ServerFixture.Read(FileOf(server) + ".last"), StringComparison.Ordinal);
        await server.DisposeAsync();
    }

    /// <summary>
    /// The name has to be the one under which the server opens its database, or the server would
    /// start with an empty one and not see what Fill has written.
    /// </summary>
    private static string FileOf(ServerFixture server) => Path.Combine(server.Folder, "server.db");

    /// <summary>
    /// Writes a database into the folder of a server that hasn't started. The time is the server's
    /// own unless the test gives another, and the rows get their times relative to it.
    /// </summary>
    private static void Fill(ServerFixture server, string sql, DateTimeOffset? time = null)
    {
        var now = (time ?? server.Now).ToUnixTimeSeconds();
        // Without pooling, the file is really closed at the end of the method. SQLite then moves
        // the write-ahead log into the database file, which the tests that read its bytes rely on,
        // and the server doesn't meet an open connection.
        using var file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = FileOf(server), Pooling = false }.ToString());
        file.Open();
        using var command = file.CreateCommand();
        // Replaces the four words wherever they stand in capitals, so the SQL of a test must not
        // use them for anything else. With a time of 1,000,000, NOW becomes 1000000 and TODAY
        // becomes 11, the number of whole days since 1970 in UTC. The secrets become digests in
        // hexadecimal digits, which the SQL turns into bytes with unhex.
        command.CommandText = "PRAGMA journal_mode = WAL;" + sql
            .Replace("SECRET", Convert.ToHexString(Secret.DigestOf(SECRET))).Replace("OTHER", Convert.ToHexString(Secret.DigestOf(OTHER_SECRET)))
            .Replace("NOW", $"{now}").Replace("TODAY", $"{now / 86_400}");
        command.ExecuteNonQuery();
    }
}
