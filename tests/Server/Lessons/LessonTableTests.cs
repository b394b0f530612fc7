using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Lessons;

public class LessonTableTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_lesson_that_closes_before_its_player_sees_the_table_tells_them_so()
    {
        using var player = await server.NewGuest();
        using var table = new TablePlayer(server.Address, player);
        await table.Enter((await player.Ask("poker/play-game", new() { ["locationId"] = 2903, ["buyin"] = 0 })).Int("id"));
        await table.Ask(TableRequest.READY_TO_SIT, new ReadyToSit());
        await table.Wait(TableCommands.INIT_ROOM);
        await server.Switch("""{"switch":"maintenance","on":true,"saloonId":2903}""");
        await table.Ask(TableRequest.REQUEST_SEAT, new SeatRequest());
        await table.Wait(TableCommands.ON_ROOM_CLOSED);
        Assert.Empty(await server.Ask(static game => game.Floor.Tables.ToArray()));
    }

    [Theory]
    [InlineData(TableCommands.ON_DEVIDE_WINNINGS)]
    [InlineData(TournamentCommands.ON_SIT_N_GO_RESULT)]
    public async Task A_player_who_loses_the_connection_at_the_end_of_a_lesson_gets_the_result_again(string last)
    {
        using var player = await server.NewGuest();
        var lesson = (await player.Ask("poker/play-game", new() { ["locationId"] = 2901, ["buyin"] = 0 })).Int("id");
        using (var table = await PlayUntil(player, lesson, last)) { }
        await server.Pause(0.5);
        Assert.Equal(lesson, (await player.Ask("poker/play-game", new() { ["id"] = $"{lesson}", ["buyin"] = -1 })).Int("id"));
        using var again = new TablePlayer(server.Address, player);
        var room = await again.Sit(lesson);
        Assert.Contains(room.playerData, seated => seated.UserID == player.Id);
        Assert.Equal(1, (await again.Wait<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT)).pokerTutorialId);

        await player.Ask("poker/leave-game", new() { ["id"] = lesson });
        await WaitUntilClosed(lesson);
    }

    [Fact]
    public async Task A_player_who_misses_the_end_of_a_lesson_finds_the_table_again_and_has_learnt_nothing()
    {
        using var player = await server.NewGuest();
        var lesson = (await player.Ask("poker/play-game", new() { ["locationId"] = 2901, ["buyin"] = 0 })).Int("id");
        await server.Switch("""{"switch":"bots","delay":0.1}""");
        using (var table = await PlayUntil(player, lesson, TableCommands.ON_TURN_START)) { }
        await server.Switch("""{"switch":"bots","delay":0}""");
        while (await server.Ask(game => game.Floor.Find(lesson)!.Seats.Taken.Any(static seat => seat.Hand is not null))) await server.Pause(0.02);
        Assert.Equal(lesson, (await player.Ask("poker/play-game", new() { ["id"] = $"{lesson}", ["buyin"] = -1 })).Int("id"));
        using var again = new TablePlayer(server.Address, player);
        var room = await again.Sit(lesson);
        Assert.Equal((1, true, true), (room.roundsStarted, room.tourneyStarted, room.isTutorialGame));
        Assert.Empty((await player.Ask("config/get-game-data")).Array("finishedTutorials"));

        await again.Ask(TableRequest.LEAVE, new LeaveRequest());
        Assert.Equal(-1, (await again.Wait<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT)).pokerTutorialId);
        await WaitUntilClosed(lesson);
    }

    /// <summary>A lesson's table closes a moment after its player has left.</summary>
    private async Task WaitUntilClosed(int lesson)
    {
        for (var looks = 0; await server.Ask(game => game.Floor.Find(lesson)) is not null; looks++)
        {
            Assert.True(looks < 200, "The table stays open.");
            await server.Pause(0.05);
        }
    }

    /// <summary>Folds in a lesson, and waits for a later message.</summary>
    private async Task<TablePlayer> PlayUntil(HttpPlayer player, int lesson, string last)
    {
        var table = new TablePlayer(server.Address, player);
        await table.Sit(lesson);
        await table.Wait(TableCommands.ON_TURN_START, turn => turn.Int("index") == table.Seat);
        await table.Act(PokerPlayer.Action.FOLD);
        await table.Wait(last);
        return table;
    }
}
