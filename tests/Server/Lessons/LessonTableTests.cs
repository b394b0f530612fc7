using Quillfern.Players;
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
        await table.Enter((await player.Ask("poker/play-game", new() { ["locationId"] = 2901, ["buyin"] = 0 })).Int("id"));
        await table.Ask(TableRequest.READY_TO_SIT, new ReadyToSit());
        await table.Wait(TableCommands.INIT_ROOM);
        await server.Switch("""{"switch":"maintenance","on":true,"saloonId":2901}""");
        await table.Ask(TableRequest.REQUEST_SEAT, new SeatRequest());
        await table.Wait(TableCommands.ON_ROOM_CLOSED);
        Assert.Empty(await server.Ask(static game => game.Floor.Tables.ToArray()));
    }
}
