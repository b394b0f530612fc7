/*
 * Tests mansion hunts from their announcement to the days after their end: earning points, opening
 * the chest, restarting and late claims. Stage creates a hunt through a server switch and returns
 * its id, by which Hunt, Open and Reset then address it. Do only finishes a mission, while Earn
 * also claims it. The tests share one server and move its clock, so each stages its own hunt
 * relative to the server's present time and uses new players.
 */
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class HuntTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const long DAY = 86_400;

    [Fact]
    public async Task During_a_hunt_only_the_mansion_pays_and_then_it_can_restart_once()
    {
        var id = await Stage(0, DAY);
        using var player = await server.NewGuest();
        var hunt = await Hunt(player, id);
        // The 900 is the sum of the targets of all levels, not the highest target. The color was
        // staged in lower case and comes back in capitals.
        Assert.Equal((1_000, 900, "PINK"),
            (hunt!.Missions!.Sum(static mission => mission.Rewards[0].Value), hunt.Achievement!.Levels.Sum(static level => level.Target), hunt.ThemeColor));
        // Six missions are not enough to open the chest while the hunt still runs.
        await Earn(player, hunt.Missions!.Take(6));
        Assert.Equal(ClaimAchievement.REFUSED, (await Open(player, id)).Int("messageCode"));
        // Nor can its chest be opened as one of the day or the week.
        Assert.Equal(ClaimAchievement.REFUSED, (await player.Ask(new ClaimAchievement().Path, new ClaimAchievement().ToJson())).Int("messageCode"));
        await Earn(player, hunt.Missions!.Skip(6));
        // Claiming every mission doesn't allow a restart yet. The chest has to be opened first.
        Assert.Equal(ResetHunt.REFUSED, (await Reset(player, id)).Int("messageCode"));

        var opened = HttpRecord.Read<HuntClaimed>(await Open(player, id));
        Assert.Equal((4, 20_000), (opened.ClaimedAchievementLevel, opened.Contents![0].Value));
        Assert.Equal(ClaimAchievement.REFUSED, (await Open(player, id)).Int("messageCode"));
        Assert.Equal("ResetBlitzProgress", (await Reset(player, id)).Text("cmd"));
        hunt = await Hunt(player, id);
        Assert.Equal((0, 0, false),
            (hunt!.Achievement!.Progress, hunt.Missions!.Sum(static mission => mission.Progress), hunt.Achievement.Levels.Any(static level => level.Claimed)));

        // The second round claims the same missions again, which works only because the restart
        // cleared their claims as well as their progress.
        await Earn(player, hunt.Missions!);
        Assert.Equal(4, HttpRecord.Read<HuntClaimed>(await Open(player, id)).ClaimedAchievementLevel);
        Assert.Equal((false, ResetHunt.REFUSED), ((await Hunt(player, id))!.IsReplayable, (await Reset(player, id)).Int("messageCode")));
    }

    [Fact]
    public async Task After_a_hunt_the_last_checkpoints_chest_can_be_claimed_for_three_days()
    {
        // A hunt of 600 seconds is over once the clock has moved by 601.
        var id = await Stage(0, 600);
        using var asks = await server.NewGuest();
        using var forgets = await server.NewGuest();
        using var idle = await server.NewGuest();
        foreach (var player in (HttpPlayer[])[asks, forgets]) await Earn(player, (await Hunt(player, id))!.Missions!.Take(3));
        await server.Switch("""{"switch":"clock","forwardSeconds":601}""");

        // A player without any checkpoint has nothing left to claim, so the hunt disappears for
        // them at its end.
        Assert.Null(await Hunt(idle, id));
        var claimed = HttpRecord.Read<HuntClaimed>(await Open(asks, id, opensChest: false));
        // Without opensChest the answer names the chest as an item and has no contents. Chest
        // items count from zero, so level 2 is HUNT_CHESTS + 1.
        Assert.Equal((2, ItemIds.HUNT_CHESTS + 1, null), (claimed.ClaimedAchievementLevel, claimed.Rewards.Single().Value, claimed.Contents));
        Assert.Equal(8_000, (await asks.Ask(new OpenChest { ItemId = ItemIds.HUNT_CHESTS + 1 })).Rewards![0].Value);
        Assert.Null(await Hunt(asks, id));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * DAY}}}""");
        // This request comes before the inventory is read, to give the server an occasion to
        // deliver the chest that was never claimed.
        await forgets.Ask("daily-mission/get-list");
        Assert.Equal([(ItemIds.HUNT_CHESTS + 1, 1)],
            HttpRecord.Read<ItemsResult>(await forgets.Ask("item/get-items")).Inventory!.Select(static row => (row.ItemId, row.Amount)));
    }

    [Fact]
    public async Task A_hunt_has_one_chest_for_everything_done_in_time()
    {
        var id = await Stage(0, 600);
        using var player = await server.NewGuest();
        var missions = (await Hunt(player, id))!.Missions!;
        await Earn(player, missions.Take(1));
        // These two missions are finished but not claimed. Together with the claimed one they give
        // level 2, the same as three claimed missions in the test above.
        foreach (var mission in missions.Skip(1).Take(2)) await Do(player, mission);
        await server.Switch("""{"switch":"clock","forwardSeconds":601}""");
        Assert.Equal(2, HttpRecord.Read<HuntClaimed>(await Open(player, id)).ClaimedAchievementLevel);
    }

    [Fact]
    public async Task After_its_chest_is_opened_a_hunt_counts_nothing_until_it_restarts()
    {
        var id = await Stage(0, DAY);
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0].Player;
        var missions = (await Hunt(player, id))!.Missions!;
        var hands = missions.Single(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        // The mission for hands is left out so that its progress is still zero when the chest
        // opens. The others suffice for level 4.
        await Earn(player, missions.Where(mission => mission != hands));
        Assert.Equal(4, HttpRecord.Read<HuntClaimed>(await Open(player, id)).ClaimedAchievementLevel);
        await table.PlayHand();
        Assert.Equal(0, await Hands());
        await Reset(player, id);
        await table.PlayHand();
        Assert.Equal(1, await Hands());

        // Reads the hunt anew on each call. The mission is found by its id, which stays the same
        // after the restart.
        async Task<long> Hands() => (await Hunt(player, id))!.Missions!.Single(mission => mission.MissionId == hands.MissionId).Progress;
    }

    [Fact]
    public async Task Clients_know_of_a_hunt_days_before_but_nothing_counts_until_it_begins()
    {
        var id = await Stage(2 * DAY, DAY);
        using var table = new Duel(await server.Seat([0, 1]));
        await table.PlayHand();
        var hunt = await Hunt(table.Players[0].Player, id);
        // The staged length of one day comes back as 86,400, so the dates are in seconds. The hand
        // played before the start left no progress.
        Assert.Equal((DAY, 0), (hunt!.EndDate - hunt.StartDate, hunt.Missions!.Sum(static mission => mission.Progress)));
    }

    /// <summary>
    /// Both times are in seconds, and startsIn counts from the server's present time. The hunt is
    /// for cash games, so hands at a Duel table can advance it.
    /// </summary>
    private async Task<int> Stage(long startsIn, long seconds)
    {
        var staged = await server.Switch($$"""
            {"switch":"event","kind":"blitzEvent","startsIn":{{startsIn}},"seconds":{{seconds}},"themeColor":"pink","game":"CASH_GAME"}
            """);
        return (int)staged["gameEventId"]!.GetValue<long>();
    }

    /// <summary>
    /// Finishes and claims the missions one after the other. Each claim must succeed, so a mission
    /// that was already claimed makes the test fail here.
    /// </summary>
    private async Task Earn(HttpPlayer player, IEnumerable<Mission> missions)
    {
        foreach (var mission in missions)
        {
            await Do(player, mission);
            Assert.True((await player.Ask("mission/claim", new() { ["missionId"] = mission.MissionId })).Bool("success"));
        }
    }

    /// <summary>
    /// Reports the mission's full target as progress but claims nothing.
    /// </summary>
    private Task Do(HttpPlayer player, Mission mission) =>
        server.Switch($$"""{"switch":"progress","userId":{{player.Id}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");

    /// <summary>
    /// Returns null if the player's list doesn't contain this hunt, which the tests use to check
    /// that it has disappeared.
    /// </summary>
    internal static async Task<GameEventData?> Hunt(HttpPlayer player, int id) =>
        HttpRecord.Read<GameEventsResult>(await player.Ask("game-event/get-game-events")).Events[GameEventKinds.MANSION_HUNT]
            .FirstOrDefault(hunt => hunt.GameEventID == id);

    /// <summary>
    /// Returns the raw answer, because a refusal is read by its messageCode and a success as
    /// HuntClaimed.
    /// </summary>
    private static Task<System.Text.Json.JsonElement> Open(HttpPlayer player, int id, bool opensChest = true) =>
        player.Ask(new ClaimHunt().Path, new ClaimHunt { GameEventId = id, OpensChest = opensChest }.ToJson());

    private static Task<System.Text.Json.JsonElement> Reset(HttpPlayer player, int id) =>
        player.Ask("game-event/reset-blitz-progress", new() { ["gameEventId"] = id });
}
