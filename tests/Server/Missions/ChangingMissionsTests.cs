/*
 * Checks the missions that change by day and by week, first as plain calculation and then through
 * a running server. Two tests ask MissionPool directly for 400 consecutive periods, so they need
 * neither a player nor a clock. The last one compares the keywords that daily-mission/get-list
 * returns with the pool's result for the day number stored in the player's account row.
 */
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Missions;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class ChangingMissionsTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// A keyword missing from this list counts as reachable by poker. A new mission for another
    /// game must be added here, or the first test credits poker players with points that they can't
    /// earn.
    /// </summary>
    private static readonly string[] m_OtherGames =
    [
        MissionKeywords.PLAY_CUPS, MissionKeywords.PLAY_LUCKY_DICE, MissionKeywords.PLAY_BLACKJACK, MissionKeywords.WIN_BLACKJACK,
        MissionKeywords.PLAY_TOWER, MissionKeywords.CLIMB_TOWER, MissionKeywords.ROLL_DICE, MissionKeywords.SAY_HELLO,
    ];

    [Fact]
    public void Players_who_only_play_poker_reach_the_last_chest_of_every_day()
    {
        // Rewards[0] holds a mission's points. What remains without the other games must reach the
        // target of the day's last chest.
        for (var day = 0; day < 400; day++)
            Assert.True(MissionPool.Day(day).Where(static task => !m_OtherGames.Contains(task.Keyword)).Sum(static task => task.Rewards[0].Value)
                >= MissionPlan.Daily.Chests[^1].Target);
    }

    [Fact]
    public void Every_day_and_every_week_bring_the_same_points_and_no_mission_twice()
    {
        for (var period = 0; period < 400; period++)
        {
            var (day, week) = (MissionPool.Day(period), MissionPool.Week(period));
            // The comparison includes the order, so the pool must return its missions sorted by
            // these points. Together they make 130.
            Assert.Equal([10, 10, 10, 10, 15, 15, 20, 20, 20], day.Select(static task => task.Rewards[0].Value));
            // A keyword may come twice in a day if the targets differ.
            Assert.Equal(9, day.DistinctBy(static task => (task.Keyword, task.Target)).Count());
            // Missions with InsteadOf set are left out, since only the week's six own missions
            // must add up to 240. With at most ten in the list, up to four can be such
            // substitutes.
            var own = week.Where(static task => task.InsteadOf is null).ToArray();
            Assert.Equal((6, 6, 240), (own.Length, own.DistinctBy(static task => task.Keyword).Count(), own.Sum(static task => task.Rewards[0].Value)));
            Assert.True(week.Count <= 10);
            // This compares sequences, so the same keywords in another order would also pass.
            Assert.NotEqual(day.Select(static task => task.Keyword), MissionPool.Day(period + 1).Select(static task => task.Keyword));
        }
    }

    [Fact]
    public async Task Missions_change_at_midnight_for_players_who_can_do_them_all_and_never_during_the_day()
    {
        using var player = await server.NewGuest();
        using var beginner = await server.NewGuest();
        var first = await Keywords(player);
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":3}""");
        // The day had begun before the player reached this level, or before the server knew of changing missions.
        Assert.Equal(first, await Keywords(player));
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        var changed = await Keywords(player);
        // Read after the list was requested, so that the row holds the day for which the server
        // made the list.
        var today = await server.Ask(game => game.Database.Number($"SELECT day FROM account WHERE id = {player.Id}"));
        Assert.Equal(MissionPool.Day(today).Select(static task => task.Keyword), changed);
        // The beginner crossed the same midnight without the higher level and keeps the first
        // list.
        Assert.Equal(first, await Keywords(beginner));
    }

    private static async Task<IEnumerable<string>> Keywords(HttpPlayer player) =>
        HttpRecord.Read<DailyMissionsResult>(await player.Ask("daily-mission/get-list")).Missions.Select(static mission => mission.Keyword);
}
