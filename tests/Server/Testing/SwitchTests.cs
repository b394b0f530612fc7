/*
 * Checks the orders with which tests make the server misbehave: spoiled, delayed or refused
 * answers, cut connections, a restart, maintenance and seeded cards. Each test gives an order
 * through server.Switch and then looks at its effect as a real player would, over HTTP or at a
 * table. The tests share one server, so an order has to run out by its times count or be taken
 * back if it could disturb a later test. Orders that hold something back need a matching release
 * before the awaited message can arrive.
 */
using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Testing;

public class SwitchTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Each case pairs an order with the members to look for in the changed answer. A null means
    /// that the member must be missing, other values must match exactly, and members not listed go
    /// unchecked.
    /// </summary>
    [Theory]
    [InlineData("""{"switch":"error","path":"config/get-game-data","messageCode":801,"times":1}""", """{"cmd":"Error","messageCode":801}""")]
    [InlineData("""{"switch":"answer","path":"config/get-game-data","times":1,"set":{"/user/level":7,"/new/one":[1]},"remove":["/levelList/0"]}""",
        """{"cmd":"GetGameData","new":{"one":[1]}}""")]
    [InlineData("""{"switch":"answer","path":"config/get-game-data","times":1,"results":[]}""", "{}")]
    [InlineData("""
        {"switch":"break","path":"config/get-game-data","how":"missing","key":"levelList","times":1}
        """, """{"cmd":"GetGameData","levelList":null}""")]
    [InlineData("""{"switch":"break","path":"config/get-game-data","how":"type","key":"user","times":1}""", """{"user":[1.5]}""")]
    public async Task An_answer_is_changed_once(string order, string expected)
    {
        using var player = await server.NewGuest();
        await server.Switch(order);
        var changed = await player.Ask("config/get-game-data");
        var parts = JsonText.Parse(expected).EnumerateObject().ToArray();
        Assert.All(parts, part => Assert.True(
            part.Value.ValueKind == JsonValueKind.Null
                ? !changed.Has(part.Name) : JsonElement.DeepEquals(part.Value, changed.Member(part.Name)), $"{changed}"));
        // With "{}" there are no parts, so the check above passes without testing anything; this
        // line then demands that the answer has no result at all.
        if (parts.Length == 0) Assert.Equal(default, changed);
        // The order was used up by the first request, so the second answer is unspoiled and shows
        // a new guest's level 1, not the 7 set above.
        Assert.Equal(1, (await player.Ask("config/get-game-data")).Member("user").Int("level"));
    }

    [Fact]
    public async Task Answers_are_held_back_refused_or_broken()
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"hold","path":"item/get-items"}""");
        var held = player.Ask("item/get-items");
        // A later request on another path is answered first, which shows that the hold stops only
        // its own path and not the player's other requests.
        Assert.Equal("GetFriendList", (await player.Ask("user/get-friend-list")).Text("cmd"));
        Assert.False(held.IsCompleted);
        await server.Switch("""{"switch":"release","path":"item/get-items"}""");
        Assert.Equal("GetItems", (await held).Text("cmd"));

        await server.Switch("""{"switch":"refuse","where":"http","times":1}""");
        Assert.Equal(403, (await player.LogIn()).Int("messageCode"));
        // The single refusal is spent, so this second login is let through before the requests
        // below.
        await player.LogIn();
        await server.Switch("""{"switch":"break","path":"item/get-items","how":"json","times":1}""");
        // ThrowsAnyAsync also accepts types derived from JsonException, as the parser throws one
        // of those; ThrowsAsync would insist on the exact type.
        await Assert.ThrowsAnyAsync<JsonException>(() => player.Ask("item/get-items"));
        await server.Switch("""{"switch":"error","path":"item/get-items","status":503,"times":1}""");
        await Assert.ThrowsAsync<HttpRequestException>(() => player.Ask("item/get-items"));
        await Assert.ThrowsAsync<FormatException>(() => server.Switch("""{"switch":"lights"}"""));
    }

    [Fact]
    public async Task Without_balances_in_any_message_the_store_and_the_pages_still_answer()
    {
        using var player = await server.NewGuest();
        var page = (await player.Ask("config/get-config")).Member("dataPairList").Text("GDPR_QUILLFERN_PRIVACY");
        // Without a path or a times count the order stays in force for the whole test, until the
        // reset at the end.
        await server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        Assert.False((await player.Ask("heartbeat/heartbeat")).Has("bank"));
        Assert.NotEmpty((await player.Ask(new GetProducts()))!.Products);
        using var browser = new HttpClient();
        Assert.Contains("<h1>Privacy</h1>", await browser.GetStringAsync(page));
        await server.Switch("""{"switch":"reset"}""");
    }

    [Fact]
    public async Task Table_messages_are_spoiled_held_back_and_cut()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (actor, other) = await table.NextTurn();
        await server.Switch($$"""{"switch":"flood","gameId":{{actor.GameId}},"messages":12}""");
        // Takes in all twelve flooded messages, so that they don't get in the way of the waits
        // below.
        for (var i = 0; i < 12; i++) await actor.Wait(TableCommands.ON_UPDATE_PLAYER_STATUS);

        // Both orders name only the other player, so the actor's copy of the same Move must still
        // carry its index.
        await server.Switch($$"""{"switch":"break","command":"Move","how":"missing","key":"index","userId":{{other.Player.Id}},"times":1}""");
        await server.Switch($$"""{"switch":"hold","command":"TurnStart","userId":{{other.Player.Id}}}""");
        await actor.Act(PokerPlayer.Action.CALL);
        Assert.True((await actor.Wait(TableCommands.ON_MOVE)).Payload.Contains("index"));
        Assert.False((await other.Wait(TableCommands.ON_MOVE)).Payload.Contains("index"));
        await other.Ask(TableRequest.PING_PONG, new PingRequest { ClientTime = 17 });
        // The pong comes as the very next call although the actor's move has passed the turn on,
        // so the held TurnStart doesn't block later messages.
        Assert.Equal(17, (await other.NextCall()).Payload.Double("clientTime"));
        await server.Switch("""{"switch":"release","command":"TurnStart"}""");
        await other.Wait(TableCommands.ON_TURN_START);

        await server.Switch($$"""{"switch":"cut","userId":{{other.Player.Id}},"afterBytes":20}""");
        // The ping makes the server send an answer, which runs into the 20-byte limit and ends the
        // stream in the middle of a message.
        await other.Ask(TableRequest.PING_PONG, new PingRequest());
        await Assert.ThrowsAsync<EndOfStreamException>(other.Next);
        await server.Switch("""{"switch":"refuse","where":"socket","times":1}""");
        using var refused = new TablePlayer(server.Address, other.Player);
        Assert.Equal(LoginRefusal.Token, (await refused.LogIn()).Refusal);
    }

    [Fact]
    public async Task A_restart_during_a_hand_gives_the_stacks_back_and_leaves_the_pages_where_they_were()
    {
        // This player sits without an opponent, so no hand is running there for the restart to
        // void.
        using var alone = new Duel(await server.Seat([0]));
        using var table = new Duel(await server.Seat([0, 1]));
        await table.PlayHand();
        var page = new Uri((await table.Players[0].Player.Ask("config/get-config")).Member("dataPairList").Text("GDPR_QUILLFERN_PRIVACY"));
        var (actor, other) = await table.NextTurn();
        // PlayHand has already brought an earlier hand, so the last start message is the one with
        // the stacks of the running hand.
        var hand = actor.Received.Last(static message => message.Command == TableCommands.ON_NEWHAND_STARTED);
        var stacks = SocketRecord.Read<PokerNewHandData>(hand.Payload).playerData;
        await server.Switch($$"""{"switch":"restart","gameId":{{actor.GameId}},"seconds":0.2}""");
        // Puts 2,000 chips at stake before the restart, so the stacks given back can be told apart
        // from those left in the middle of the hand.
        await actor.Act(PokerPlayer.Action.RAISE, 2000);
        // Reads until the connection breaks, whatever the exception, so that the test goes on only
        // once the old server is gone.
        await Assert.ThrowsAnyAsync<Exception>(async () => { while (true) await other.Next(); });

        // The first start wrote this line too, so the second one marks the restart.
        await server.WaitForLog("The server listens", times: 2);
        using var quiet = new TablePlayer(server.Address, alone.Players[0].Player);
        Assert.False((await quiet.Sit(alone.Players[0].GameId)).isHandVoid);
        using var again = new TablePlayer(server.Address, actor.Player);
        var room = await again.Sit(actor.GameId);
        Assert.True(room.isHandVoid);
        // The stacks are indexed by seat, but the room's entries are looked up by user ID, so the
        // order of the entries doesn't matter.
        Assert.Equal(stacks[actor.Seat].chips, room.playerData.Single(entry => entry.UserID == actor.Player.Id).UserChips);
        Assert.Equal(stacks[other.Seat].chips, room.playerData.Single(entry => entry.UserID == other.Player.Id).UserChips);
        // A game that kept running still uses the page's address from before the restart.
        using var browser = new HttpClient();
        Assert.Contains("<h1>Privacy</h1>", await browser.GetStringAsync(page));
    }

    [Fact]
    public async Task Maintenance_sends_everybody_home_after_the_hand()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (actor, other) = await table.NextTurn();
        await server.Switch("""{"switch":"maintenance","on":true}""");
        await actor.Wait(TableCommands.ON_MAINTENANCE_MODE);
        Assert.Equal(109, (await actor.Player.Ask("config/get-config")).Int("messageCode"));
        var join = await actor.Player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5000 });
        // The refused join must leave the bank at 40,000, with no buy-in taken.
        Assert.Equal(("OnSaloonMaintenance", 40_000), (join.Text("cmd"), join.Member("bank").Int("chips")));

        // With two players the fold ends the hand, and only then does maintenance remove them from
        // their seats.
        await actor.Act(PokerPlayer.Action.FOLD);
        await other.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());
        var left = SocketRecord.Read<PokerPlayerRemoveData>((await actor.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT)).Payload);
        // The chips left at the seat are paid back on top of the 40,000 in the bank.
        Assert.Equal(40_000 + left.chipsLeft, left.bank?.Chips);
        await actor.Wait(TableCommands.ON_ROOM_CLOSED);
        await server.Switch("""{"switch":"maintenance","on":false}""");
        // General maintenance is off by now, so the 810 below comes from closing this one saloon,
        // unlike the 109 above.
        await server.Switch("""{"switch":"maintenance","on":true,"saloonId":1002}""");
        Assert.Equal(810, (await actor.Player.Ask("poker/play-game", new() { ["id"] = $"{actor.GameId}", ["buyin"] = 5000 })).Int("messageCode"));
        await server.Switch("""{"switch":"maintenance","on":false,"saloonId":1002}""");
        Assert.Equal("GetConfig", (await actor.Player.Ask("config/get-config")).Text("cmd"));
    }

    [Fact]
    public async Task The_same_seed_deals_the_same_hand()
    {
        async Task<string> Deal()
        {
            // Setting the seed before each deal starts both from the same point; a fresh table
            // then gives the first player's cards as one text to compare.
            await server.Switch("""{"switch":"bots","seed":7}""");
            using var table = new Duel(await server.Seat([0, 1]));
            return (await table.Players[0].Wait(TableCommands.ON_DEAL_PLAYER_CARDS)).Payload.Array("cards")!.Select(card =>
                $"{card.Get<SocketObject>()}").Aggregate(string.Concat);
        }
        Assert.Equal(await Deal(), await Deal());
    }
}
