/*
 * Runs a weekly club competition against a real server and checks points, chests, rosettes, chat
 * lines and leaderboards. A typical test gets connected players from Come, puts them in a club
 * with Found and Enter, gives points with Earn, moves the clock with the "clock" switch and then
 * reads the result through Info, Claim or Ledger. The server belongs to the class fixture, so the
 * tests share it: clubs, accounts and clock jumps of one test are still there for the next. For
 * that reason they create fresh guests and clubs, and compare with values read beforehand instead
 * of assuming a date or an empty server.
 */
using System.Text.Json.Nodes;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Community;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Community;

public sealed class FairTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Both are in seconds, the unit of the "clock" switch. Challenge ids count days, so an id
    /// times DAY is the second at which its week began, and adding WEEK gives its end.
    /// </summary>
    private const int DAY = 24 * 60 * 60, WEEK = 7 * DAY;
    /// <summary>
    /// Static because xUnit creates a new instance of the class for each test, while the clubs stay
    /// on the shared server. Found raises it to give each club a name of its own.
    /// </summary>
    private static int m_Clubs;

    /// <summary>
    /// The last two cases mark the edge: tenth place still brings bronze, eleventh brings null.
    /// </summary>
    [Theory]
    [InlineData(1, TrophyKeys.DIAMOND)]
    [InlineData(3, TrophyKeys.GOLD)]
    [InlineData(6, TrophyKeys.SILVER)]
    [InlineData(10, TrophyKeys.BRONZE)]
    [InlineData(11, null)]
    public void Clubs_win_rosettes_of_four_kinds(int rank, string? rosette) => Assert.Equal(rosette, Rosettes.Of(rank));

    [Fact]
    public async Task Two_mates_at_one_table_see_the_same_total_after_a_hand_and_it_is_the_servers()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        // Ada and bo are the two people at the table, connected a second time through the social
        // socket. They must share a club before the hand is played, or its points would not add up
        // to one total.
        using var ada = await Connect(table.Players[0].Player);
        using var bo = await Connect(table.Players[1].Player);
        var club = await Found(ada);
        await Enter(bo, club);
        await table.PlayHand();
        foreach (var player in table.Players) Assert.InRange((await player.Wait(CommunityChallengeProgress.NAME)).Payload.Int("progress"), 2, 8);

        var totals = new List<int>();
        foreach (var member in (SocialPlayer[])[ada, bo])
        {
            // One hand changes the points of both members, so each socket has to deliver two
            // updates that carry a challenge id above 0; others are skipped. The last update holds
            // the club's total, and the two contributions must add up to it, for example 8 + 2 =
            // 10.
            var told = new List<CommunityMemberUpdateData>();
            while (told.Count < 2)
                if (await member.Wait<CommunityMemberUpdateData>(CommunityCommands.MEMBER_UPDATED) is { ChallengeId: > 0 } points) told.Add(points);
            totals.Add(told[^1].Progress);
            Assert.Equal(told[^1].Progress, told.Sum(static points => points.Member.Contribution));
        }
        // The winner gets 8 points and the other player 2. If equal hands share the pot, both players get 8.
        Assert.Contains(totals[0], new[] { 10, 16 });
        // Compares three sources at once: ada's last update, bo's last update and the server's own
        // answer to a fresh request.
        Assert.Equal([totals[0], totals[0]], [totals[1], (await Info(ada)).Challenge!.Progress]);
    }

    [Fact]
    public async Task A_week_ends_with_a_chest_for_players_who_have_earned_one_and_it_is_opened_once()
    {
        using var ada = await Come();
        using var bo = await Come();
        using var cleo = await Come();
        var club = await Found(ada);
        await Enter(bo, club);
        await Enter(cleo, club);
        await Earn(ada, 300);
        await Earn(bo, 800);
        // Ada has points, but the week is still running, so there is nothing to claim yet.
        Assert.Null(await Claim(ada));
        // A jump of exactly one week ends the current week once, whatever day it is now, and lands
        // at the same point of the next one.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");

        var info = await Info(ada);
        Assert.Equal((0, 0), (info.Challenge!.Progress, info.Challenge.PersonalProgress));
        var result = info.LastChallengeResult!;
        // The club's total is 300 + 800 + 0 = 1,100 and decides the tier, while the last number is
        // ada's own share.
        Assert.Equal((true, "gold", "S", 1_100, 300),
            (result.IsChestClaimable, result.Tier!.LanguageKeyTierName, result.Chest.Title, result.TotalCommunityPoints, result.TotalIndividualContribution));
        // Sorted by contribution: bo with 800, ada with 300, cleo with 0. Cleo is listed although
        // she earned no chest.
        Assert.Equal([bo.Player.Id, ada.Player.Id, cleo.Player.Id], result.UserScores.Select(static score => score.UserId));
        Assert.False((await Info(cleo)).LastChallengeResult!.IsEarned);
        var news = new List<Message>();
        // Reads chat lines until the one that opens the new week, which must therefore come last.
        // The filter compares enum values, so lines whose type has a lower number than
        // CommunityChallengeMVP are dropped.
        while (news.Count == 0 || news[^1].Type != MessageType.CommunityChallengeStarted)
            if ((await ada.Wait<ClubMessage>(CommunityCommands.SAID)).Message is { Type: >= MessageType.CommunityChallengeMVP } line) news.Add(line);
        Assert.Equal([MessageType.CommunityChallengeEnded, MessageType.CommunityChallengeMVP, MessageType.CommunityChallengeStarted],
            news.Select(static line => line.Type));
        // The lines are written today, but carry the time at which the week ended.
        Assert.All(news, line => Assert.Equal(result.LastChallengeId * DAY + WEEK, line.Timestamp));
        // The line about the end carries the club's place as text, and the line about the best
        // player names bo as its sender.
        Assert.Equal(($"{result.CommunityRank}", bo.Player.Id), (news[0].Args.Text(TalkArguments.PLACE), news[1].Sender));
        var told = (await ada.Player.Ask(new GetProfile { UserId = bo.Player.Id })).Profile!.All.Member("user");
        Assert.Equal(club, told.Int("teamId"));
        Assert.Equal(club, (await ada.Player.Ask("config/get-game-data")).Member("user").Int("teamId"));
        // Bo has the most points, so his profile marks him as the best and shows a chest other
        // than the one ada gets: number 19 counted from CLUB_CHESTS. Cleo has no points and thus
        // no last week at all.
        Assert.Equal((ItemIds.CLUB_CHESTS + 3 * 6 + 1, true, 800), await LastWeekOf(bo));
        Assert.Equal((result.Chest.ItemReward, false, 300), await LastWeekOf(ada));
        Assert.Null(await LastWeekOf(cleo));
        Assert.Null(await Claim(cleo));

        // The ledger is read on both sides of the claim, so the differences in chips and gold must
        // equal what the chest says it contained. After the refused second claim the ledger is
        // compared as text, which would show a change in any of its entries.
        var before = await Ledger(ada);
        var opened = (await Claim(ada))!;
        var after = await Ledger(ada);
        Assert.Equal(result.Chest.ItemReward, opened.Rewards.Single().Value);
        Assert.Equal(Sum(opened, Prize.CHIPS), (long)after["chips"]! - (long)before["chips"]!);
        Assert.Equal(Sum(opened, Prize.BOARD_MONEY), (long)after["gold"]! - (long)before["gold"]!);
        Assert.Null(await Claim(ada));
        Assert.Equal(after.ToJsonString(), (await Ledger(ada)).ToJsonString());

        // A chest that isn't opened within a week moves to the player's belongings.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        // The answer is not used; the call puts a request about the fair between the clock jump
        // and the reading of the ledger.
        await Info(bo);
        Assert.Equal(1, (long)(await Ledger(bo))["items"]![$"{ItemIds.CLUB_CHESTS + 3 * 6 + 1}"]!);
        // Only bo left his chest unopened. Ada opened hers, so she must not get the letter.
        Assert.Single((await bo.Player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == ClubNotices.CHEST_KEPT);
        Assert.DoesNotContain((await ada.Player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == ClubNotices.CHEST_KEPT);
    }

    [Fact]
    public async Task A_club_that_has_done_nothing_wins_no_rosette()
    {
        using var idle = await Come();
        using var busy = await Come();
        var clubs = new[] { await Found(idle), await Found(busy) };
        // Only the second club gets points, so the expected counts are 0 and 1 in the order in
        // which the clubs were founded.
        await Earn(busy, 40_000);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        await Info(idle);
        var rosettes = new List<int>();
        foreach (var club in clubs) rosettes.Add(
            (await busy.Player.Ask(new CommunityGetProfileRequestData { CommunityId = club })).Community!.Trophies.Sum(static trophy => trophy.Amount));
        Assert.Equal([0, 1], rosettes);
    }

    [Fact]
    public async Task Each_member_of_a_very_good_club_gets_one_letter_about_its_rosette()
    {
        using var ada = await Come();
        using var bo = await Come();
        await Enter(bo, await Found(ada));
        await Earn(ada, 90_000);
        // The second week brings the club no points. It is there to show that the letter about the
        // first one isn't sent again. Info is asked after each jump, so the weeks are passed one
        // by one.
        for (var week = 0; week < 2; week++)
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
            await Info(ada);
        }
        foreach (var member in (SocialPlayer[])[ada, bo])
            Assert.Single((await member.Player.Ask(new GetNotifications())).Notifications, static letter => letter.Type == LeaderboardNotices.COMMUNITY);
    }

    [Fact]
    public async Task The_chat_reports_a_new_leader_once_a_day()
    {
        using var ada = await Come();
        using var bo = await Come();
        var club = await Found(ada);
        await Enter(bo, club);
        // The first points of the week overtake nobody.
        await Earn(bo, 10);
        // Bo starts with 10. Ada then leads with 30, bo with 40 and ada again with 60. The third
        // change happens on the same day and ada has already been announced, so only two lines are
        // expected: ada, then bo.
        foreach (var player in (SocialPlayer[])[ada, bo, ada]) await Earn(player, 30);
        // Reads the stored lines from the database instead of waiting on a socket, because a
        // missing third line could not be told from a late one there. Sorting by id keeps the
        // order in which they were written.
        Assert.Equal([ada.Player.Id, bo.Player.Id], await server.Ask(game => game.Database.Query(
            $"SELECT sender FROM club_line WHERE club = {club} AND type = {(int)MessageType.MVPChanged} ORDER BY id", static row => row.GetInt32(0))));
    }

    [Fact]
    public async Task Players_without_a_club_see_what_villagers_won_last_week()
    {
        using var ada = await Come();
        // Ada has no club in this test and looks at club 1 from outside. Its first member serves
        // as the villager whose last week is checked.
        var leader = (await Club(1)).Members[0].UserId;
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        Assert.True((await ada.Player.Ask(new GetProfile { UserId = leader })).LastWeek!.Points > 0);
        // Counted after the first jump, so the rise that is checked can only come from the second
        // week.
        var before = await Rosettes();
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        Assert.True(await Rosettes() > before);

        async Task<CommunityData> Club(int id) => (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = id })).Community!;

        async Task<int> Rosettes()
        {
            var all = 0;
            // Adds up the rosettes of clubs 1 to 12. One club alone might win nothing in a given
            // week.
            for (var id = 1; id <= 12; id++) all += (await Club(id)).Trophies.Sum(static trophy => trophy.Amount);
            return all;
        }
    }

    [Fact]
    public async Task The_chat_says_once_that_the_chests_have_grown_even_if_villagers_earned_the_points()
    {
        using var ada = await Come();
        // By Thursday the villagers of club 1 have had time to earn points, so the chests can have
        // grown before ada joins.
        await server.ForwardTo(DayOfWeek.Thursday);
        await Enter(ada, 1);
        for (var hand = 0; hand < 2; hand++) await Earn(ada, 2);
        // The ping comes back after the messages sent before it, so the loop below can read what
        // has arrived and stop, without waiting for a line that may not come.
        await ada.Ping();
        var sizes = new List<string>();
        while (ada.HasUnread)
            if (await ada.NextCall() is { Command: CommunityCommands.SAID } said
                && SocketRecord.Read<ClubMessage>(said.Payload).Message is { Type: MessageType.CommunityChestUnlocked } line)
                sizes.Add(line.Args.Text(TalkArguments.LEVEL));
        var fair = (await Info(ada)).Challenge!;
        // Expects a single line with the title of the level reached. Two lines, or one for a lower
        // level, would fail.
        Assert.Equal([fair.Levels[fair.LevelReached].Title], sizes);
    }

    [Fact]
    public async Task The_best_club_chest_can_be_opened_before_the_week_ends_but_only_once()
    {
        using var ada = await Come();
        await Found(ada);
        // One point below the limit of 50,000; the next Earn reaches it exactly.
        await Earn(ada, 49_999);
        Assert.False((await Info(ada)).Challenge!.CanClaimFinalReward);
        await Earn(ada, 1);
        Assert.True((await Info(ada)).Challenge!.CanClaimFinalReward);
        // Games that open chests by themselves get the chest as it is.
        var claimed = (await Claim(ada, opens: false))!;
        // Number 35 is the last of the 36 chest ids. With opens set to false Contents stays null,
        // and the chest is then opened as an ordinary item.
        Assert.Equal((ItemIds.CLUB_CHESTS + 35, 6, null), (claimed.Rewards.Single().Value, claimed.Level, claimed.Contents));
        Assert.NotNull((await ada.Player.Ask(new OpenChest { ItemId = ItemIds.CLUB_CHESTS + 35 })).Rewards);
        Assert.Null(await Claim(ada));
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        // The week still counts as earned, but its chest was claimed early and can't be claimed
        // again.
        Assert.Equal((true, false), ((await Info(ada)).LastChallengeResult!.IsEarned, (await Info(ada)).LastChallengeResult!.IsChestClaimable));
        Assert.Null(await Claim(ada));
    }

    [Fact]
    public async Task A_club_keeps_the_points_of_a_member_who_leaves_and_the_member_starts_again_at_0()
    {
        using var ada = await Come();
        using var bo = await Come();
        var club = await Found(ada);
        await Enter(bo, club);
        await Earn(bo, 150);
        await bo.Ask(CommunityCommands.LEAVE, new EmptyRecord());
        // Waits until the server confirms the exit, so that the request to join again does not
        // come from someone who is still a member.
        await bo.Wait(CommunityCommands.LEFT);
        await Enter(bo, club);
        var way = (await Info(bo)).Challenge!;
        // The club keeps the 150 points, while bo's own count starts at 0 after he returns.
        Assert.Equal((150, 0), (way.Progress, way.PersonalProgress));
        Assert.Equal(150, (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = club })).Community!.TotalContribution);
    }

    [Fact]
    public async Task Villagers_earn_club_points_too_and_leaderboards_rank_clubs_and_members()
    {
        using var ada = await Come();
        var club = await Found(ada);
        // On a Monday morning, hardly any villager has points.
        var untilThursday = (await Info(ada)).Challenge!.EndTime - server.Now.ToUnixTimeSeconds() + 3 * DAY;
        // The time left until EndTime leads to the start of the next week, a Monday, and three
        // days more lead to Thursday. With two days left, the jump is five days long.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{untilThursday}}}""");
        await Earn(ada, 40_000);
        var boards = (await ada.Player.Ask(new GetLeaderboards())).Leaderboards;
        var clubs = boards.Single(static board => board.Type == LeaderboardTypes.COMMUNITY_POINTS).Players;
        Assert.Equal((club, 40_000, TrophyKeys.DIAMOND), (clubs[0].CommunityID, clubs[0].Score, clubs[0].TrophyKey));
        // Ada's club is only one row, so more than ten rows with points prove that villagers'
        // clubs earned some too.
        Assert.True(clubs.Count(static row => row.Score > 0) > 10);
        var members = boards.Single(static board => board.Type == LeaderboardTypes.COMMUNITY_POINTS_PERSONAL).Players;
        Assert.Equal((ada.Player.Id, 40_000), (members[0].UserID, members[0].Score));
        // The same values as in Found. The badge must appear both on the club's row and on that of
        // its member.
        var badge = new CommunityBadge(1, 21, 46, 61);
        Assert.Equal((badge, badge), (clubs[0].CommunityBadge, members[0].CommunityBadge));
        // The rows of clubs must match what their pages say, even if the clubs have earned points since.
        var second = (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = clubs[1].CommunityID })).Community!;
        Assert.Equal(2, second.CommunityRank);
        // The page is asked for after the leaderboard, and villagers may earn points in between.
        // The total can therefore be up to 100 higher, but not lower.
        Assert.InRange(second.TotalContribution, clubs[1].Score, clubs[1].Score + 100);
    }

    [Fact]
    public async Task A_clock_that_was_ahead_does_not_delay_the_fair()
    {
        using var ada = await Come();
        await Found(ada);
        var begun = (await Info(ada)).Challenge!;
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{50 * WEEK}}}""");
        // Ids count days, so 50 weeks add 50 * 7 = 350.
        Assert.Equal(begun.ChallengeId + 350, (await Info(ada)).Challenge!.ChallengeId);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{-50 * WEEK}}}""");
        // The points must land in the week that was running before the jump, with its old id and
        // end. If the server stayed in the later week, they would count there.
        await Earn(ada, 40);
        var now = (await Info(ada)).Challenge!;
        Assert.Equal((begun.ChallengeId, begun.EndTime, 40), (now.ChallengeId, now.EndTime, now.Progress));
    }

    [Theory]
    [InlineData(-18)]
    [InlineData(50)]
    public async Task A_clock_that_is_wrong_for_a_moment_takes_nothing_and_gives_nothing_twice(int weeks)
    {
        using var ada = await Come();
        var club = await Found(ada);
        await Earn(ada, 40_000);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK}}}""");
        // Keeps the chest's item id, because the chest may later lie among the belongings instead
        // of being claimable.
        var (chest, rosettes) = ((await Info(ada)).LastChallengeResult!.Chest.ItemReward, await Rosettes());
        Assert.Equal(1, rosettes);
        await Earn(ada, 400);

        // Jumps away and straight back, so the clock ends where it began. Info is asked at both
        // stops, which lets the server see the wrong time too.
        foreach (var way in (int[])[weeks, -weeks])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{way * WEEK}}}""");
            await Info(ada);
        }
        Assert.Equal((400, rosettes), ((await Info(ada)).Challenge!.PersonalProgress, await Rosettes()));
        Assert.Equal(1L, await Chests());

        // The week that had ended too early ends a second time, but each chest is given only once.
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * WEEK}}}""");
        await Info(ada);
        var things = (await Ledger(ada))["items"]!.AsObject();
        // Two chests in all: one for the week with 40,000 points and one for the week with 400.
        // The range covers the 36 chest ids, since the two chests may differ in kind.
        Assert.Equal(2, things.Where(static thing => int.Parse(thing.Key) - ItemIds.CLUB_CHESTS is >= 0 and < 36).Sum(static thing => (long)thing.Value!));

        async Task<int> Rosettes() =>
            (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = club })).Community!.Trophies.Sum(static trophy => trophy.Amount);

        // Counts the chests in the player's belongings and those that can still be opened.
        async Task<long> Chests() =>
            ((await Info(ada)).LastChallengeResult is { IsChestClaimable: true } ? 1 : 0) + (long)((await Ledger(ada))["items"]![$"{chest}"] ?? 0L);
    }

    [Fact]
    public async Task A_clock_that_was_a_year_behind_for_a_moment_gives_the_villagers_clubs_no_rosettes()
    {
        using var ada = await Come();
        var before = await Rosettes();
        // A year back and a year forward again cancel out, so the number of rosettes of club 1
        // must be the same as before.
        foreach (var weeks in (int[])[-52, 52])
        {
            await server.Switch($$"""{"switch":"clock","forwardSeconds":{{weeks * WEEK}}}""");
            await Info(ada);
        }
        Assert.Equal(before, await Rosettes());

        async Task<int> Rosettes() =>
            (await ada.Player.Ask(new CommunityGetProfileRequestData { CommunityId = 1 })).Community!.Trophies.Sum(static trophy => trophy.Amount);
    }

    [Fact]
    public async Task With_a_booster_a_hand_brings_twice_as_many_club_points()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        using var ada = await Connect(table.Players[0].Player);
        await Found(ada);
        await table.PlayHand();
        var once = await Brought();
        await server.Switch($$"""{"switch":"give","userId":{{ada.Player.Id}},"itemId":{{ItemIds.COMMUNITY_BOOSTER}}}""");
        Assert.True((await ada.Player.Ask(new UseItem { ItemIds = [ItemIds.COMMUNITY_BOOSTER] })).Result);
        await table.PlayHand();
        // The two hands are not compared with each other, because ada may lose one and win the
        // other. Without the booster a hand brings 2 or 8 points, with it 4 or 16.
        Assert.Contains(once, (int[])[2, 8]);
        Assert.Contains(await Brought(), (int[])[4, 16]);

        async Task<int> Brought() => (await table.Players[0].Wait(CommunityChallengeProgress.NAME)).Payload.Int("progress");
    }

    [Fact]
    public async Task A_token_brings_points_to_players_who_have_a_club_and_is_kept_by_players_who_have_none()
    {
        using var ada = await Come();
        await server.Switch($$"""{"switch":"give","userId":{{ada.Player.Id}},"itemId":{{ItemIds.COMMUNITY_POINTS_TOKEN}}}""");
        // The refused attempt must leave the token in place: the next one succeeds without another
        // being given. The third fails because the token is used up, and the 25 points are counted
        // once.
        Assert.False(await Use());
        await Found(ada);
        Assert.True(await Use());
        Assert.False(await Use());
        Assert.Equal(25, (await Info(ada)).Challenge!.PersonalProgress);

        async Task<bool> Use() =>
            (await ada.Player.Ask(new UseItem().Path, new UseItem { ItemIds = [ItemIds.COMMUNITY_POINTS_TOKEN] }.ToJson())).Bool("result");
    }

    /// <summary>
    /// A chest can hold several prizes of one type, so their values are added; without any, the sum
    /// is 0. Contents is null if the chest was claimed unopened, so the claim must have opened it.
    /// </summary>
    private static long Sum(ChallengeRewardClaimed opened, string type) =>
        opened.Contents!.Where(prize => prize.Type == type).Sum(static prize => prize.Value);

    private static Task<CommunityGetChallengeInfoResponseData> Info(SocialPlayer player) => player.Player.Ask(new CommunityGetChallengeInfoRequestData());

    /// <summary>Returns what a player's profile says about their last week in the club.</summary>
    private static async Task<(int Chest, bool IsBest, int Points)?> LastWeekOf(SocialPlayer player)
    {
        // Players ask for their own profile here. The result is null if it has no last week, as
        // for a member without points.
        return (await player.Player.Ask(new GetProfile { UserId = player.Player.Id })).LastWeek is { } week ? (week.ItemId, week.IsMvp, week.Points) : null;
    }

    /// <summary>Claims a chest. Returns null if there is none.</summary>
    private static async Task<ChallengeRewardClaimed?> Claim(SocialPlayer player, bool opens = true)
    {
        // Asks by path and reads the raw answer, because a refusal comes back as another command.
        // Only an answer named like ChallengeRewardClaimed is parsed; anything else counts as no
        // chest.
        var request = new ClaimChallengeReward { OpensChest = opens };
        var answer = await player.Player.Ask(request.Path, request.ToJson());
        return answer.Text("cmd") == new ChallengeRewardClaimed().Name ? HttpRecord.Read<ChallengeRewardClaimed>(answer) : null;
    }

    private static async Task Enter(SocialPlayer player, int club)
    {
        // The answer to the request arrives as a message of its own. Waiting for it makes sure
        // that points given afterwards are earned inside the club.
        await player.Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = club });
        Assert.True((await player.Wait<CommunityBaseData>(CommunityCommands.JOINED)).IsDone);
    }

    private static async Task<int> Found(SocialPlayer player)
    {
        // The founder is a member at once, so tests call Earn right after this. The minimum level
        // equals the level that Connect gives, which lets other test players enter.
        await player.Ask(CommunityCommands.CREATE, new CommunityPlan
        {
            Name = $"Fair club {Interlocked.Increment(ref m_Clubs)}",
            Description = "We drive.",
            MinimumLevel = 5,
            LocationId = 2,
            Badge = new(1, 21, 46, 61),
        });
        var founded = await player.Wait<CommunityCreateData>(CommunityCommands.CREATED);
        Assert.True(founded.IsDone);
        return founded.CommunityId;
    }

    /// <summary>
    /// Gives points without playing hands. In these strings only double braces insert a value, so
    /// single ones are plain JSON.
    /// </summary>
    private Task Earn(SocialPlayer player, int points) => server.Switch($$"""{"switch":"clubPoints","userId":{{player.Player.Id}},"points":{{points}}}""");

    /// <summary>
    /// The answer holds chips, gold and items; the items are keyed by their id as text.
    /// </summary>
    private Task<JsonObject> Ledger(SocialPlayer player) => server.Switch($$"""{"switch":"ledger","userId":{{player.Player.Id}}}""");

    private async Task<SocialPlayer> Come() => await Connect(await server.NewGuest());

    private async Task<SocialPlayer> Connect(HttpPlayer player)
    {
        // Sets level and gold before the player joins the social socket. The caller owns the
        // returned connection and must dispose of it.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":5,"gold":100}""");
        var line = new SocialPlayer(server.Address, player);
        await line.Join();
        return line;
    }
}
