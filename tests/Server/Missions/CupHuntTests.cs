/*
 * Wins a whole cup and checks that it advances the hunt for its own game and leaves a cash game
 * hunt at zero. Both hunts are staged before the table begins, so both are running while the cup
 * is played. They are told apart by the event ids that SmallGameHuntTests.Stage returns.
 */
using Quillfern.Protocol.Missions;
using Quillfern.Server.Tests.Cups;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class CupHuntTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData("SIT_N_GO", 2001, 10_000, new long[] { 33_500, 1_000, 1_000, 1_000, 1_000 })]
    [InlineData("SPIN_AND_PLAY", 3001, 2_000, new long[] { 6_500, 500, 500 })]
    public async Task A_cup_advances_only_the_hunt_for_cups(string game, int saloon, long buyIn, long[] stacks)
    {
        var (id, elsewhere) = (await SmallGameHuntTests.Stage(server, game), await SmallGameHuntTests.Stage(server, "CASH_GAME"));
        using var table = await CupTable.Begin(server, saloon, buyIn);
        await table.PlayOneHand(stacks, wins: true);
        // Place 0 is the first place, without which the mission for won cups would stay at zero.
        Assert.Equal(0, (await table.PlayToTheEnd()).place);

        var missions = (await HuntTests.Hunt(table.Player, id))!.Missions!;
        // The counts are exactly 1 for hands too, so the one hand and the cup's end must not be
        // counted twice.
        foreach (var keyword in (string[])[MissionKeywords.PLAY_CUPS, MissionKeywords.WIN_CUPS, MissionKeywords.WIN_HANDS, MissionKeywords.PLAY_HANDS])
            Assert.Equal(1, missions.Single(mission => mission.Keyword == keyword).Progress);
        Assert.All((await HuntTests.Hunt(table.Player, elsewhere))!.Missions!, static mission => Assert.Equal(0, mission.Progress));
    }
}
