/*
 * Plays three small games as one guest and compares the progress of the hunt that belongs to each.
 * The test stages an event per game and keeps the event ids; after the moves in a game it hands
 * that id to ProgressIs, which reads the hunt from the server. Switches fix the dice and the
 * tower's tiles beforehand, so those numbers are exact, while the board's winnings are measured
 * from the player's chips.
 */
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tower;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class SmallGameHuntTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Dice_tower_and_board_each_advance_their_own_hunt()
    {
        var (dice, tower, board) = (await Stage(server, "LUCKY_DICE"), await Stage(server, "TOWER_GAME"), await Stage(server, "BOARDWALK"));
        using var player = await server.NewGuest();
        using var line = new SocialPlayer(server.Address, player);
        await line.Join();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":3}""");

        foreach (var rolls in (string[])["[1,1,2]", "[3,3,3]"])
        {
            await server.Switch($$"""{"switch":"luckyDice","userId":{{player.Id}},"rolls":{{rolls}}}""");
            await line.Ask(LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [new() { index = 1, chips = [new() { value = 200, amount = 1 }] }] });
            await line.Wait<LuckyDiceRoll>(LuckyDiceCommands.ROLLED);
        }
        // Two rolls were played and one of them won: 800 chips, four times the bet of 200.
        await ProgressIs(player, dice, (MissionKeywords.PLAY_LUCKY_DICE, 2), (MissionKeywords.WIN_LUCKY_DICE, 1), (MissionKeywords.WIN_CHIPS_LUCKY_DICE, 800));

        // One mission only counts chips from the hard tower.
        await Climb(player, difficulty: 2);
        await ProgressIs(player, tower, (MissionKeywords.PLAY_TOWER, 1), (MissionKeywords.CLIMB_TOWER, 1),
            (MissionKeywords.WIN_CHIPS_TOWER, 1_500), (MissionKeywords.WIN_CHIPS_TOWER_AT, 0));
        await Climb(player, difficulty: 3);
        await ProgressIs(player, tower, (MissionKeywords.PLAY_TOWER, 2), (MissionKeywords.CLIMB_TOWER, 2),
            (MissionKeywords.WIN_CHIPS_TOWER, 3_500), (MissionKeywords.WIN_CHIPS_TOWER_AT, 2_000));

        // Read after both climbs, so that the difference below holds the winnings of the throw
        // alone. The expected progress stops at 10,000, even if the throw brings more.
        var before = await Chips(player);
        await player.Ask(new ThrowDice());
        await ProgressIs(player, board, (MissionKeywords.ROLL_DICE, 1),
            (MissionKeywords.WIN_CHIPS_BOARD, Math.Min(10_000, await Chips(player) - before)), (MissionKeywords.UPGRADE_STREETS, 0));
    }

    private async Task Climb(HttpPlayer player, int difficulty)
    {
        // Makes tile 0 of row 0 the safe one, which is the tile selected below, so the climb can't
        // fail before the chips are cashed out.
        await server.Switch($$"""{"switch":"tower","userId":{{player.Id}},"safe":[[0]]}""");
        await player.Ask(new StartTowerRound { DifficultyId = difficulty, BetAmount = 1_000 });
        await player.Ask(new SelectTowerTile { RowIndex = 0, TileIndex = 0 });
        await player.Ask(new CashOutTower());
    }

    private static async Task ProgressIs(HttpPlayer player, int hunt, params (string Keyword, long Progress)[] expected)
    {
        var missions = (await HuntTests.Hunt(player, hunt))!.Missions!;
        // Both sides are sorted, so the order of the expected pairs doesn't matter, but a keyword
        // of the hunt that they leave out fails the test. Where missions share a keyword, the
        // first of them is compared.
        Assert.Equal(expected.Order(), missions.DistinctBy(static mission => mission.Keyword)
            .Select(static mission => (mission.Keyword, mission.Progress)).Order());
    }

    private async Task<long> Chips(HttpPlayer player) => (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["chips"]!.GetValue<long>();

    internal static async Task<int> Stage(ServerFixture server, string game) =>
        (int)(await server.Switch($$"""
            {"switch":"event","kind":"blitzEvent","startsIn":0,"seconds":3600,"themeColor":"pink","game":"{{game}}","beside":true}
            """))["gameEventId"]!.GetValue<long>();
}
