/*
 * Tests daily and weekly missions from progress through claims to chests, including what happens
 * when a day or week ends in between. Most tests finish missions through the progress switch
 * instead of playing, then claim them and read the lists again. The server and its clock are
 * shared by the tests, so each uses new players and compares with values read beforehand. After
 * the clock moves, the order of requests matters: a request for the list begins the player's new
 * day, while a claim sent first can still be paid for the old one.
 */
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Missions;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Missions;

public sealed class MissionTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task A_hand_counts_for_the_day_and_the_week_and_each_mission_pays_once()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (winner, loser) = (table.Players[0], table.Players[1]);
        // The winner has two pairs.
        await server.Switch($$"""{"switch":"hand","gameId":{{winner.GameId}},"button":0,"cards":"2c As 7d Ah Kd Qc Kc 4d 9s"}""");
        // The prepared cards are for the next hand, so the running one is played first.
        await table.PlayHand();
        await table.PlayHand();
        // The winner holds As Ah and the board brings Kd and Kc, which makes aces and kings.
        var pairs = (await Daily(winner.Player)).Missions.Single(static mission => mission.Keyword == MissionKeywords.WIN_TWO_PAIRS);
        Assert.True(pairs.IsClaimable);
        await Hear(winner, MissionProgressData.DAILY, pairs.MissionId, 1);
        // The loser's two hands count as well, since this mission asks only for hands played.
        var played = (await Weekly(loser.Player)).Missions.Single(static mission => mission.Keyword == MissionKeywords.PLAY_HANDS);
        Assert.Equal(2, played.Progress);
        await Hear(loser, MissionProgressData.WEEKLY, played.MissionId, 2);

        // Read just before the claim, so that the difference is the mission's 30 alone.
        var experience = await Experience(winner.Player);
        var claimed = await Claim(winner.Player, pairs.MissionId);
        Assert.Equal([("activity_points", 20L), ("xp", 30L)], claimed.Rewards.Select(static reward => (reward.Type, reward.Value)));
        Assert.Equal(experience + 30, await Experience(winner.Player));
        Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await Claim(winner.Player, pairs.MissionId)).Message);
        // The id comes from the loser's list but is valid for the winner too, whose own progress
        // isn't complete.
        Assert.Equal(MissionClaimed.NOT_COMPLETED, (await Claim(winner.Player, played.MissionId)).Message);
        Assert.Equal(MissionClaimed.NOT_FOUND, (await Claim(winner.Player, pairs.MissionId + 100)).Message);
        // The same 20 points count for the day, which comes first in Achievements, and for the
        // week.
        Assert.Equal([20, 20], (await Daily(winner.Player)).Achievements.Select(static points => points.Progress));
    }

    [Fact]
    public async Task Chests_open_from_the_lowest_on_and_each_once()
    {
        using var player = await server.NewGuest();
        await ClaimAll(player);
        var points = (await Daily(player)).Achievements[0];
        Assert.Equal(130, points.Progress);
        // Read after all missions were claimed, so that only the chests can change the balance
        // from here on.
        var before = (await server.Ask(game => game.Purse.Of(player.Id))).Chips;

        var levels = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            // The first chest is only claimed and then opened by a second request. The other two
            // are opened with the claim, so both ways are covered.
            var opened = HttpRecord.Read<AchievementClaimed>(await Open(player, points.AchievementId, opensChest: i > 0));
            var next = Assert.Single(opened.NextAchievement!.Levels);
            levels.Add($"{next.Level} {next.Claimed}");
            // Clients that don't let the server open the chest do so with another request.
            var contents = opened.Contents ?? (await player.Ask(new OpenChest { ItemId = (int)opened.Rewards.Single().Value })).Rewards!;
            before += contents.Where(static reward => reward.Type == Prize.CHIPS).Sum(static reward => reward.Value);
        }
        // Each answer shows the level that comes next. After the third chest there is none, so the
        // third comes back as claimed.
        Assert.Equal(["2 False", "3 False", "3 True"], levels);
        Assert.Equal(before, (await server.Ask(game => game.Purse.Of(player.Id))).Chips);
        Assert.Equal(ClaimAchievement.REFUSED, (await Open(player, points.AchievementId)).Int("messageCode"));
        // The day's points count for the week, whose first chest is still far away.
        Assert.Equal(130, (await Weekly(player)).Achievements[0].Progress);
        Assert.Equal(ClaimAchievement.REFUSED, (await Open(player, (await Weekly(player)).Achievements[0].AchievementId)).Int("messageCode"));
    }

    [Fact]
    public async Task Chests_reached_before_midnight_are_delivered_and_the_new_day_begins_without_points()
    {
        using var player = await server.NewGuest();
        var old = await Daily(player);
        // The first mission is the daily visit, which the request for the list has already
        // completed.
        foreach (var mission in old.Missions.Skip(1).Take(4)) await Finish(player, mission);
        // The visit brings 10 points, the other missions 10 + 20 + 15 + 15: enough for two chests. Nobody has claimed anything.
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");

        // This request begins the new day before the claim below is sent, so the old mission is no
        // longer found. The test of the last second sends its claim first and is paid.
        var now = await Daily(player);
        Assert.Equal(MissionClaimed.NOT_FOUND, (await Claim(player, old.Missions[1].MissionId)).Message);
        Assert.Empty(now.Missions.Select(static mission => mission.MissionId).Intersect(old.Missions.Select(static mission => mission.MissionId)));
        // The only progress of the new day is its own visit.
        Assert.Equal(1, now.Missions.Sum(static mission => mission.Progress));
        // The achievement keeps its id from day to day, while its points and opened chests start
        // afresh.
        Assert.Equal((old.Achievements[0].AchievementId, 0, false),
            (now.Achievements[0].AchievementId, now.Achievements[0].Progress, now.Achievements[0].Levels[0].Claimed));
        var owned = HttpRecord.Read<ItemsResult>(await player.Ask("item/get-items")).Inventory!;
        Assert.Equal([(ItemIds.CLASSIC_CHEST, 1), (ItemIds.GOLDEN_CHEST, 1)], owned.Select(static row => (row.ItemId, row.Amount)));

        // The letter about the next day's chests replaces the first one, since both say the same.
        foreach (var mission in now.Missions.Skip(1).Take(4)) await Finish(player, mission);
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        await Daily(player);
        Assert.Single(await Letters());

        // The letter goes with the last chest of its kind.
        await player.Ask(new OpenChest { ItemId = ItemIds.GOLDEN_CHEST });
        Assert.Single(await Letters());
        // Each of the two days delivered a golden chest, so this opens the last one. The classic
        // chest that was never opened doesn't keep the letter.
        await player.Ask(new OpenChest { ItemId = ItemIds.GOLDEN_CHEST });
        Assert.Empty(await Letters());

        async Task<IEnumerable<Notice>> Letters() =>
            (await player.Ask(new GetNotifications())).Notifications.Where(static letter => letter.Type == MissionNotices.OVER);
    }

    [Fact]
    public async Task A_mission_claimed_in_the_days_last_second_is_paid_once_even_if_the_claim_arrives_after_midnight()
    {
        using var player = await server.NewGuest();
        // The second mission is used because the first, the daily visit, is complete without any
        // help.
        var mission = (await Daily(player)).Missions[1];
        await Finish(player, mission);
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        // Asks the server directly and not as the player, since a request for the list would begin
        // the new day before the claim arrives.
        var before = (await server.Ask(game => game.Accounts.Get(player.Id))).Xp;
        var claimed = await Claim(player, mission.MissionId);
        Assert.Equal((true, "", 2), (claimed.Success, claimed.Message, claimed.Rewards.Count));
        // The claim stays known after midnight, so the repetition is answered as already claimed
        // and not as unknown.
        Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await Claim(player, mission.MissionId)).Message);
        var (today, week) = (await Daily(player), (await Weekly(player)).Achievements[0].Progress);
        Assert.Equal(0, today.Achievements[0].Progress);
        // The mission and yesterday's visit bring 10 each.
        Assert.Equal(before + 20, (await server.Ask(game => game.Accounts.Get(player.Id))).Xp);
        // The week has 20 if it goes on, from the mission and the visit. It has 0 if this midnight
        // ended the week too and the points went to the old one.
        Assert.Contains(week, (long[])[0, 20]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_chest_pressed_in_the_last_second_of_its_day_or_week_opens_even_if_the_press_arrives_after_midnight(bool isOfWeek)
    {
        using var player = await server.NewGuest();
        await ClaimAll(player);
        // The day's missions are already claimed. Claiming the week's as well makes its chests
        // reachable for the second case.
        foreach (var mission in (await Weekly(player)).Missions)
        {
            await Finish(player, mission);
            Assert.True((await Claim(player, mission.MissionId)).Success);
        }
        // Kept from before midnight, as the later checks need the old end time and the reward of
        // the lowest chest.
        var points = (await Daily(player)).Achievements[isOfWeek ? 1 : 0];
        // Seven days always pass the end of the current week, whichever day it is.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(isOfWeek ? 7 : 1) * 86_400}}}""");
        // This must be the player's first request after the clock moved, because the list would
        // close the old period.
        var opened = HttpRecord.Read<AchievementClaimed>(await Open(player, points.AchievementId));
        Assert.Equal(points.Levels[0].Rewards[0].Value, opened.Rewards.Single().Value);
        Assert.NotEmpty(opened.Contents!);
        // The answer still describes the old day or week, although the clock is already in the
        // next one.
        Assert.Equal(points.EndTime, opened.NextAchievement!.EndTime);

        var now = (await Daily(player)).Achievements[isOfWeek ? 1 : 0];
        Assert.Equal((0, false), (now.Progress, now.Levels[0].Claimed));
        // The same id now stands for the new period, which has no points yet.
        Assert.Equal(ClaimAchievement.REFUSED, (await Open(player, points.AchievementId)).Int("messageCode"));
        // The other chests that the player had reached are delivered, but not the one that they have opened.
        var owned = HttpRecord.Read<ItemsResult>(await player.Ask("item/get-items")).Inventory!;
        Assert.DoesNotContain(owned, row => row.ItemId == opened.Rewards[0].Value);
        Assert.Contains(owned, static row => row.ItemId == ItemIds.GOLDEN_CHEST);
    }

    [Fact]
    public async Task A_player_who_asks_for_nothing_in_the_new_day_hears_that_the_old_one_was_paid()
    {
        using var player = await server.NewGuest();
        // All missions are finished but none is claimed, so their rewards are still due at
        // midnight.
        foreach (var mission in (await Daily(player)).Missions) await Finish(player, mission);
        using var line = new SocialPlayer(server.Address, player);
        // The player joins before the clock moves, so that the connection is open when the news is
        // sent.
        await line.Join();
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        await server.Ask(game =>
        {
            // Counts progress inside the server, as a game would, without any request from the
            // player. This alone has to make the server notice the new day and settle the old one.
            // The returned value only satisfies Ask.
            game.Features.Get<MissionsFeature>()!.Count(player.Id, (MissionKeywords.SAY_HELLO, 1));
            return true;
        });
        await line.Wait(SocialCommands.ON_STANDING_CHANGED);
        var account = await server.Ask(game => game.Accounts.Get(player.Id));
        // Nothing was claimed by the player, so the higher level comes from experience that the
        // server paid by itself.
        Assert.True(account.Level > 1);
    }

    [Fact]
    public async Task After_a_clock_that_ran_ahead_was_set_right_today_counts_once()
    {
        // The clock is set three days ahead, which is 259,200 seconds.
        await server.Switch("""{"switch":"clock","forwardSeconds":259200}""");
        using var player = await server.NewGuest();
        // The visit has to be recorded while the clock is ahead, so that the account's last day
        // lies in the future once the clock is set back.
        await player.Ask("config/get-game-data");
        await server.Switch("""{"switch":"clock","forwardSeconds":-259200}""");
        // Repeated requests would raise the count if a stored day other than today were taken for
        // a new visit each time.
        for (var i = 0; i < 3; i++) await Weekly(player);
        Assert.Equal(1, (await Weekly(player)).Missions.Single(static mission => mission.Keyword == MissionKeywords.LOGIN_DAYS).Progress);
        Assert.Equal(1, (await Daily(player)).Missions[0].Progress);
    }

    [Fact]
    public async Task A_higher_league_rank_pays_more_for_the_daily_visit()
    {
        using var player = await server.NewGuest();
        // The rank has to be set before the first list is requested, as the reward is read from
        // that list.
        await server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":2,"rankIndex":1,"points":0}""");
        var login = (await Daily(player)).Missions[0];
        // The visit brings 10 points without a rank, and 17 with this one.
        Assert.Equal((MissionKeywords.DAILY_LOGIN, 17), (login.Keyword, login.Rewards[0].Value));
        Assert.Equal(17, (await Claim(player, login.MissionId)).Rewards[0].Value);
        // The list, the payment and the day's points must agree on the higher amount.
        Assert.Equal(17, (await Daily(player)).Achievements[0].Progress);
    }

    /// <summary>
    /// Finishes and claims all of today's missions, including the visit, so that every chest of the
    /// day can be opened.
    /// </summary>
    private async Task ClaimAll(HttpPlayer player)
    {
        foreach (var mission in (await Daily(player)).Missions)
        {
            await Finish(player, mission);
            Assert.True((await Claim(player, mission.MissionId)).Success);
        }
    }

    /// <summary>
    /// Brings the mission to its target without claiming it. Its points are added by a claim or
    /// when the day ends.
    /// </summary>
    private Task Finish(HttpPlayer player, Mission mission) =>
        server.Switch($$"""{"switch":"progress","userId":{{player.Id}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");

    private static async Task<DailyMissionsResult> Daily(HttpPlayer player) => HttpRecord.Read<DailyMissionsResult>(await player.Ask("daily-mission/get-list"));
    private static async Task<WeeklyMissionsResult> Weekly(HttpPlayer player) => HttpRecord.Read<WeeklyMissionsResult>(await player.Ask("weekly-mission/get-list"));

    /// <summary>
    /// A refused claim is returned like a paid one, with the reason in Message, so callers have to
    /// check Success themselves.
    /// </summary>
    private static async Task<MissionClaimed> Claim(HttpPlayer player, int mission) =>
        HttpRecord.Read<MissionClaimed>(await player.Ask("mission/claim", new() { ["missionId"] = mission }));

    /// <summary>
    /// With opensChest false the chest is left to the player as an item, to be opened by a separate
    /// OpenChest request.
    /// </summary>
    private static Task<System.Text.Json.JsonElement> Open(HttpPlayer player, int points, bool opensChest = true) =>
        player.Ask(new ClaimAchievement().Path, new ClaimAchievement { AchievementId = points, OpensChest = opensChest }.ToJson());

    private static async Task<long> Experience(HttpPlayer player) => (await player.Ask("config/get-game-data")).Member("user").Long("xp");

    /// <summary>Waits until the player has received this progress, which may have come while the hands were played.</summary>
    private static async Task Hear(TablePlayer player, string name, int mission, long value)
    {
        if (!player.Received.Exists(call => call.Command == name && Fits(call.Payload))) await player.Wait(name, Fits);

        // The value must match as well as the mission. Otherwise the message after the first hand,
        // with 1, could pass for the expected 2.
        bool Fits(SocketObject payload) => SocketRecord.Read<MissionProgressData>(payload) is var told && (told.MissionId, told.Value) == (mission, value);
    }
}
