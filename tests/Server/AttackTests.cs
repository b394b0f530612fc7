using System.Net;
using System.Net.Sockets;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

/// <summary>Messages of a broken or malicious client change nothing for anybody, and the log names the reason.</summary>
public class AttackTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData("887fffffff")] // claims 2 GB
    [InlineData("88ffffffff")] // a negative size
    [InlineData("474554202f")] // not binary
    [InlineData("80000163")] // an unknown type
    [InlineData("80000312ffff")] // ends too early
    public async Task A_bad_frame_ends_its_own_connection_only(string frame)
    {
        using var bystanders = await Sit();
        using var client = new TcpClient(server.Address, 9933);
        await client.Client.SendAsync(Convert.FromHexString(frame));
        Assert.Equal(0, await client.Client.ReceiveAsync(new byte[10]).WaitAsync(TimeSpan.FromSeconds(60)));
        Assert.Contains($":{(client.Client.LocalEndPoint as IPEndPoint)?.Port} is disconnected", server.Log);
        await bystanders.PlayHand();
    }

    [Fact]
    public async Task Deep_or_damaged_requests_are_refused()
    {
        using var player = await server.NewGuest();
        var deep = string.Concat(Enumerable.Repeat("{\"a\":", 10_000)) + "1" + new string('}', 10_000);
        Assert.Equal(2001, (await player.Post("config/get-game-data", deep)).Int("messageCode"));
        var changed = player.Write([]).Replace("812.", "813.");
        Assert.Equal(402, (await player.Post("config/get-game-data", changed)).Int("messageCode"));
        using var large = new HttpRequestMessage(HttpMethod.Post, "api/v1.0/config/get-config.json");
        large.Content = new FormUrlEncodedContent([new("data", new string('x', 2_000_000))]);
        large.Headers.ExpectContinue = true;
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, (await player.Http.SendAsync(large)).StatusCode);
        Assert.Equal("GetGameData", (await player.Ask("config/get-game-data")).Text("cmd"));
    }

    [Fact]
    public async Task A_token_only_opens_its_own_account()
    {
        using var player = await server.NewGuest();
        using var victim = await server.NewGuest();
        using var table = new TablePlayer(server.Address, player);
        Assert.Equal(LoginRefusal.Token, (await table.LogIn(victim.Id)).Refusal);
        using var guessing = new TablePlayer(server.Address, player);
        Assert.Equal(LoginRefusal.Token, (await guessing.LogIn(victim.Id, "0123456789abcdef0123456789abcdef")).Refusal);

        // The token decides, whatever user the request names.
        var data = await player.Ask("config/get-game-data", new() { ["uid"] = victim.Id });
        Assert.Equal($"Guest{player.Id}", data.Member("user").Text("nickname"));
    }

    [Fact]
    public async Task A_move_that_is_not_allowed_changes_nothing()
    {
        using var table = await Sit();
        var (actor, other) = await table.NextTurn();
        var stack = actor.Turn.ChipsAmount;

        await other.Act(PokerPlayer.Action.RAISE, 500);
        foreach (var value in (long[])[stack + 1, long.MaxValue, -500, 1])
        {
            await actor.Act(PokerPlayer.Action.RAISE, value);
            Assert.Equal(stack, SocketRecord.Read<PokerTurnStartData>((await actor.Wait(TableCommands.ON_TURN_START)).Payload).ChipsAmount);
        }
        await actor.Act((PokerPlayer.Action)99, 0);
        await actor.Wait(TableCommands.ON_TURN_START);
        await other.Ping();
        Assert.DoesNotContain(other.Arrived, message => message.Command == TableCommands.ON_MOVE && message.Payload.Long("money") >= 500);
        Assert.Contains($"by player {other.Player.Id} was refused", server.Log);
        await actor.Act(PokerPlayer.Action.CALL);
        await table.PlayHand();
    }

    [Fact]
    public async Task A_message_of_the_wrong_shape_ends_the_connection_but_not_the_seat()
    {
        using var table = await Sit();
        var (actor, _) = await table.NextTurn();
        await actor.Send(new ExtensionMessage(TableRequest.MOVE, new SocketObject { ["action"] = "all of it" }));
        await Assert.ThrowsAsync<EndOfStreamException>(async () => { while (true) await actor.Next(); });
        using var again = new TablePlayer(server.Address, actor.Player);
        Assert.Equal(actor.Seat, (await again.Sit(actor.GameId)).seatIndex);
    }

    [Fact]
    public async Task A_connection_can_not_act_at_another_table()
    {
        using var table = await Sit();
        using var victims = await Sit();
        var (victim, watcher) = await victims.NextTurn();
        var intruder = table.Players.Single(player => player.Seat == victim.Seat);
        await intruder.Player.Ask("poker/play-game", new() { ["id"] = $"{victim.GameId}", ["buyin"] = 10_000 });
        await intruder.Ask(TableRequest.JOIN_ROOM, new JoinRoomRequest { RoomId = $"{victim.GameId}" });
        await intruder.Act(PokerPlayer.Action.FOLD);
        await intruder.Ping();
        await victim.Act(PokerPlayer.Action.CALL);
        Assert.Equal((int)PokerPlayer.Action.CALL, (await watcher.Wait(TableCommands.ON_MOVE)).Payload.Int("type"));
    }

    [Fact]
    public async Task The_number_of_one_table_tells_nothing_of_the_next()
    {
        using var player = await server.NewGuest();
        async Task<long> Open() => (await player.Ask("poker/play-game", new() { ["locationId"] = 1001, ["buyin"] = 5_000, ["privacyLevel"] = 1 })).Long("id");
        var first = await Open();
        Assert.True(Math.Abs(await Open() - first) > 1000);
    }

    private async Task<Duel> Sit() => new(await server.Seat([0, 1]));
}
