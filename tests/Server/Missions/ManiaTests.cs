using Quillfern.Protocol.Missions;
using Quillfern.Server.Tests.Blackjack;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class ManiaTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_dealt_blackjack_advances_all_missions_of_its_mania()
    {
        var first = 20_000_000 + 10 * await Stage();
        using var guest = await BlackjackGuest.Come(server, 0);
        await server.Switch($$"""{"switch":"round","gameId":{{guest.GameId}},"cards":"As 6s Kh Td"}""");
        await guest.Sit();
        await guest.Bet(250);
        var told = new List<int>();
        // Rounds played, rounds won, a blackjack, and the longer row of rounds won.
        while (told.Count < 4)
            if ((await guest.Next<MissionProgressData>(MissionProgressData.OTHER)).MissionId - first is >= 0 and < 10 and var mission) told.Add(mission);
        Assert.Equal([0, 1, 2, 3], told.Order());
    }

    private async Task<int> Stage() =>
        (int)(await server.Switch("""{"switch":"event","kind":"mania","startsIn":0,"seconds":3600,"game":"BLACKJACK"}"""))["gameEventId"]!.GetValue<long>();
}
