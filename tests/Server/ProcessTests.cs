using System.Net.Sockets;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Server.Tests;

/// <summary>Runs the server as the game does, in a process of its own.</summary>
public class ProcessTests
{
    [Fact]
    public async Task A_killed_server_comes_back_with_the_stacks_from_before_the_hand()
    {
        using var table = new KilledTable();
        var inHand = 0;
        for (var round = 0; round < 4; round++) inHand += await table.Play(TimeSpan.FromMilliseconds(100 + 37 * round)) ? 1 : 0;
        Assert.True(inHand > 0);
    }

    [Fact]
    public async Task A_player_comes_back_to_a_damaged_file_with_all_their_chips_and_is_told_once()
    {
        using var server = new ServerProcess();
        await server.Start();
        using var player = server.NewPlayer();
        await player.LogIn();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":77777}""");
        server.Process.StandardInput.Close();
        server.Process.WaitForExit();
        using (var file = File.OpenWrite(Path.Combine(server.Folder, "server.db")))
        {
            // The accounts' table is the first one, directly after the page that lists all tables.
            file.Position = 4096;
            file.Write(new byte[4096]);
        }
        await server.Start();
        Assert.False((await player.LogIn()).Bool("isUserNew"));
        var data = await player.Ask("config/get-game-data");
        Assert.Equal((77_777, true), (data.Member("bank").Int("chips"), data.Member("rescued").Bool("isWhole")));
        Assert.False((await player.Ask("config/get-game-data")).Has("rescued"));
    }

    /// <summary>The file is emptied, so the server only has its copy from the last start.</summary>
    [Fact]
    public async Task A_player_who_may_have_lost_something_in_a_damaged_file_gets_one_gift()
    {
        using var server = new ServerProcess();
        await server.Start();
        using var player = server.NewPlayer();
        await player.LogIn();
        await Restart();
        await Restart(static file => File.WriteAllBytes(file, []));
        // The player doesn't come back before the next start.
        await Restart();
        await player.LogIn();
        for (var i = 0; i < 2; i++) await player.Ask("config/get-game-data");
        var letter = Assert.Single((await player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == Notice.FREE_GIFT);
        foreach (var isDone in (bool[])[true, false]) Assert.Equal(isDone, (await player.Ask(new AcceptRequest { Id = letter.Id })).IsDone);
        Assert.Equal(1, (await player.Ask(new GetItems())).Inventory!.Single(static owned => owned.ItemId == ItemIds.GOLDEN_CARD_PACK).Amount);

        async Task Restart(Action<string>? damage = null)
        {
            server.Process.StandardInput.Close();
            server.Process.WaitForExit();
            damage?.Invoke(Path.Combine(server.Folder, "server.db"));
            await server.Start();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Closing_the_game_takes_back_no_bet_while_a_crash_does(bool isClosed)
    {
        using var server = new ServerProcess();
        await server.Start();
        await server.Switch("""{"switch":"bots","perTable":0}""");
        await server.Switch("""{"switch":"table","saloonId":1001,"userDecisionTime":60}""");
        using HttpPlayer loser = server.NewPlayer(), winner = server.NewPlayer();
        await loser.LogIn();
        await winner.LogIn();
        var game = 0;
        var lines = new List<TablePlayer>();
        foreach (var (seat, player) in ((HttpPlayer[])[loser, winner]).Index())
        {
            await server.Switch($$"""{"switch":"seat","userId":{{player.Id}},"seatIndex":{{seat}}}""");
            game = (await player.Ask("poker/play-game", seat == 0
                ? new() { ["locationId"] = 1001, ["buyin"] = 10_000, ["privacyLevel"] = 1 }
                : new() { ["id"] = $"{game}", ["buyin"] = 10_000 })).Int("id");
            if (seat == 0) await server.Switch($$"""{"switch":"hand","gameId":{{game}},"button":0,"cards":"As 7c Ah 2d Kd 9s 8h 3c 4d"}""");
            // The server closes connections that are silent for 20 seconds. On a busy machine, the second player may need that long to come.
            foreach (var line in lines) await line.Ping();
            lines.Add(new(server.Address, player));
            await lines[^1].Sit(game);
        }
        using (lines[0])
        using (lines[1])
        {
            // The player on the button goes all in, and the other calls.
            foreach (var line in lines)
            {
                await line.Ping();
                var turn = (await line.Wait(TableCommands.ON_TURN_START, turn => turn.Int("index") == line.Seat)).Payload;
                await line.Act(PokerPlayer.Action.RAISE, SocketRecord.Read<PokerTurnStartData>(turn).ChipsAmount);
            }
            await lines[1].Ping();
            if (isClosed) await server.Process.StandardInput.WriteLineAsync(ServerOrders.PlayOut(loser.Id));
            server.Process.StandardInput.Close();
            Assert.True(server.Process.WaitForExit(TimeSpan.FromSeconds(60)));
        }
        Assert.Equal(isClosed ? (40_000, 60_000) : (50_000, 50_000), (server.Stored(loser.Id).Chips, server.Stored(winner.Id).Chips));

        await server.Start();
        await loser.LogIn();
        using var again = new TablePlayer(server.Address, loser);
        var room = await again.Sit(game);
        Assert.Equal((!isClosed, isClosed ? -10_000 : 0), (room.isHandVoid, room.handGain));
    }

    [Fact]
    public async Task The_server_ends_with_the_game()
    {
        using var server = new ServerProcess();
        await server.Start();
        server.Process.StandardInput.Close();
        Assert.True(server.Process.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(0, server.Process.ExitCode);
    }

    /// <summary>
    /// The server is killed at several moments of a roll. The roll is paid for once, and its answer comes when the player asks again.
    /// </summary>
    [Fact]
    public async Task A_throw_during_which_the_server_is_killed_costs_and_pays_once()
    {
        const long FIRST = 1_000_000, STAKE = 1_000;
        using var server = new ServerProcess();
        await server.Start();
        using var player = server.NewPlayer();
        await player.LogIn();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2,"chips":{{FIRST}}}""");
        var (chips, number) = (FIRST, 0);
        for (var kill = 0; kill < 6; kill++)
        {
            using (var line = new SocialPlayer(server.Address, player))
            {
                await line.Join();
                var end = Task.Run(async () =>
                {
                    await Task.Delay(Random.Shared.Next(20, 200));
                    server.Kill();
                });
                try
                {
                    while (true) await Throw(line);
                }
                catch (Exception fault) when (fault is EndOfStreamException or SocketException) { }
                await end;
            }
            await server.Start();
            await player.LogIn();
            using var next = new SocialPlayer(server.Address, player);
            await next.Join();
            await Throw(next);
        }
        Assert.True(number > 6);

        async Task Throw(SocialPlayer line)
        {
            var request = new RollLuckyDice { bets = [new() { index = 3, chips = [new() { value = STAKE, amount = 1 }] }] }.ToSocketObject();
            request[NumberedRequest.KEY] = $"throw {number}";
            await line.Send(new ExtensionMessage(LuckyDiceCommands.ROLL, request));
            var roll = await line.Wait<LuckyDiceRoll>(LuckyDiceCommands.ROLLED);
            await line.Wait(NumberedRequest.DONE);
            chips += roll.winnings.Sum(static won => won.winAmount) - STAKE;
            Assert.Equal(chips, roll.bank!.Value.Chips);
            number++;
        }
    }
}
