using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public class CommandTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_repeat_gets_the_first_answer_and_changes_nothing()
    {
        using var player = server.NewPlayer();
        var logIn = player.Write(new() { ["providerToken"] = player.Secret });
        var first = await player.Post("user/do-account-authentication", logIn);
        var again = await player.Post("user/do-account-authentication", logIn);
        Assert.Equal(first.GetRawText(), again.GetRawText());
        Assert.True(first.Bool("isUserNew"));

        await player.LogIn();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":100}""");
        var claim = player.Write([]);
        Assert.Equal(5_000, (await player.Post("bailout/claim-bailout-chips", claim)).Int("chipsReceived"));
        Assert.Equal(5_100, (await player.Post("bailout/claim-bailout-chips", claim)).Member("bank").Int("chips"));
        Assert.Equal(5_100, (await player.Ask("heartbeat/heartbeat")).Member("bank").Int("chips"));

        var other = Checksum.Seal(claim[..claim.LastIndexOf(",\"checksum", StringComparison.Ordinal)].Replace("812.", "813.") + "}");
        Assert.Equal(2001, (await player.Post("bailout/claim-bailout-chips", other)).Int("messageCode"));
    }

    [Fact]
    public async Task Chips_for_the_broke_come_every_ten_minutes()
    {
        using var player = await server.NewGuest();
        async Task<(int, long)> Claim()
        {
            var answer = await player.Ask("bailout/claim-bailout-chips");
            return (answer.Int("chipsReceived"), answer.Long("nextClaimTime"));
        }
        Assert.Equal(0, (await Claim()).Item1);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":5000}""");
        Assert.Equal(0, (await Claim()).Item1);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":4999}""");
        var (received, next) = await Claim();
        Assert.Equal(5_000, received);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        Assert.Equal((0, next), await Claim());
        // A claim that comes two seconds early is accepted, since the player's countdown may end a moment before the server's.
        await server.Switch("""{"switch":"clock","forwardSeconds":598}""");
        Assert.Equal(5_000, (await Claim()).Item1);
        // The machine's clock ran a year ahead, and somebody has corrected it.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        await server.Switch("""{"switch":"clock","forwardSeconds":-31536000}""");
        Assert.Equal(5_000, (await Claim()).Item1);
        await server.Switch("""{"switch":"clock","forwardSeconds":31536000}""");
    }

    [Fact]
    public async Task A_new_log_in_ends_the_old_token()
    {
        using var player = await server.NewGuest();
        using var sameGuest = new HttpPlayer(server.Address, server.CertificateFile) { Secret = player.Secret };
        Assert.False((await sameGuest.LogIn()).Bool("isUserNew"));
        Assert.Equal(player.Id, sameGuest.Id);
        Assert.Equal(410, (await player.Ask("config/get-game-data")).Int("messageCode"));
        Assert.Equal("Heartbeat", (await player.Ask("heartbeat/heartbeat")).Text("cmd"));
    }

    [Fact]
    public async Task A_log_in_that_can_not_be_stored_sends_nobody_away()
    {
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        using var sameGuest = new HttpPlayer(server.Address, server.CertificateFile) { Secret = player.Secret };
        await server.Ask(static game =>
            game.Database.Execute($"CREATE TRIGGER no_room BEFORE INSERT ON answer BEGIN SELECT raise(ABORT, 'There is no room.'); END"));
        await Assert.ThrowsAsync<HttpRequestException>(sameGuest.LogIn);
        await server.Ask(static game => game.Database.Execute($"DROP TRIGGER no_room"));
        await line.Ping();
        Assert.Equal("GetGameData", (await player.Ask("config/get-game-data")).Text("cmd"));
    }

    [Fact]
    public async Task A_closed_account_s_token_opens_nothing()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":10,"banned":true}""");
        foreach (var path in (string[])["config/get-game-data", "bailout/claim-bailout-chips", "heartbeat/heartbeat"])
            Assert.Equal(403, (await player.Ask(path)).Int("messageCode"));
        Assert.Equal(10, await server.Ask(all => all.Purse.Of(player.Id).Chips));
        // Somebody else logs in at the same game, which still sends this token.
        Assert.True((await player.LogIn("microsoft_store", $"{Guid.NewGuid():n}")).Int("userId") > 0);
        Assert.Equal(403, (await player.LogIn()).Int("messageCode"));
    }

    [Theory]
    [InlineData(801, "not_enough_chips", """{"locationId":1001,"buyin":20000}""", 1500)]
    [InlineData(803, "REFUSED_BUY_IN", """{"locationId":1001,"buyin":100}""", 50_000)]
    [InlineData(804, "REFUSED_LEVEL", """{"locationId":1002,"buyin":8000}""", 50_000)]
    [InlineData(808, "REFUSED_NO_TABLE", """{"locationId":2999,"buyin":5000}""", 50_000)]
    [InlineData(810, "game_expired", """{"id":"77","buyin":5000}""", 50_000)]
    public async Task A_join_that_is_not_possible_tells_why(int code, string languageKey, string join, int chips)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":{{chips}}}""");
        var answer = await player.Ask("poker/play-game", JsonNode.Parse(join)!.AsObject());
        Assert.Equal((code, languageKey, chips), (answer.Int("messageCode"), answer.Text("languageKey"), answer.Member("bank").Int("chips")));
    }

    [Fact]
    public async Task A_player_who_joins_again_on_their_way_to_the_seat_keeps_their_buy_in_or_names_a_proper_one()
    {
        using var player = await server.NewGuest();
        var game = (await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5000, ["privacyLevel"] = 1 })).Int("id");
        async Task<JsonElement> Again(long buyIn) => await player.Ask("poker/play-game", new() { ["id"] = $"{game}", ["buyin"] = buyIn });
        Assert.Equal(803, (await Again(60_000)).Int("messageCode"));
        Assert.Equal(803, (await Again(1)).Int("messageCode"));
        Assert.Equal(game, (await Again(-1)).Int("id"));
        using var table = new TablePlayer(server.Address, player);
        Assert.Equal(5000, (await table.Sit(game)).playerData.Single().UserChipsDeducted);
    }

    [Fact]
    public async Task The_fifth_table_and_a_full_one_are_refused()
    {
        using var player = await server.NewGuest();
        async Task<JsonElement> Join(HttpPlayer who, JsonObject join) => await who.Ask("poker/play-game", join);
        JsonObject Private() => new() { ["locationId"] = 1001, ["buyin"] = 5000, ["privacyLevel"] = 1 };
        var games = new List<int>();
        for (var i = 0; i < 4; i++) games.Add((await Join(player, Private())).Int("id"));
        Assert.Equal(4, games.Distinct().Count());
        Assert.Equal(829, (await Join(player, Private())).Int("messageCode"));

        JsonElement last = default;
        for (var i = 0; i < 5; i++)
        {
            using var friend = await server.NewGuest();
            last = await Join(friend, new() { ["id"] = $"{games[0]}", ["buyin"] = 5000 });
        }
        Assert.Equal((805, "sorry_game_table_is_full"), (last.Int("messageCode"), last.Text("languageKey")));
    }

    [Fact]
    public async Task Unknown_commands_get_an_empty_answer_and_are_logged()
    {
        using var player = server.NewPlayer();
        Assert.Equal(default, await player.Ask("bigwin/get-bigwin-event-list"));
        await player.LogIn();
        Assert.Equal(default, await player.Ask("bigwin/get-bigwin-event-list"));
        Assert.Contains("There is no command bigwin/get-bigwin-event-list", server.Log);
        Assert.Equal("ok", await player.Http.GetStringAsync("check.txt"));
        Assert.StartsWith("Key,English", await player.Http.GetStringAsync("localisation.csv?v=Local1"));
    }

    [Fact]
    public async Task Browsers_read_the_pages_without_a_certificate_and_nothing_else_goes_that_way()
    {
        using var player = server.NewPlayer();
        var page = new Uri((await player.Ask("config/get-config")).Member("dataPairList").Text("GDPR_QUILLFERN_PRIVACY"));
        using var browser = new HttpClient();
        Assert.Equal("http", page.Scheme);
        Assert.Contains("<h1>Privacy</h1>", await browser.GetStringAsync(page));
        using var answer =
            await browser.PostAsync(new Uri(page, "api/v1.0/config/get-config.json"), new FormUrlEncodedContent([new("data", player.Write([]))]));
        Assert.Equal(HttpStatusCode.NotFound, answer.StatusCode);
    }

    [Fact]
    public async Task The_server_writes_no_secret_to_the_disk()
    {
        using var player = await server.NewGuest();
        await player.Ask("config/get-game-data");
        await player.Post("config/get-game-data", player.Write([]) + "x");
        foreach (var file in Directory.EnumerateFiles(server.Folder))
        {
            using var stream = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite), System.Text.Encoding.Latin1);
            var text = await stream.ReadToEndAsync();
            Assert.DoesNotContain(player.Secret, text);
            Assert.DoesNotContain(player.Token, text);
        }
    }
}
