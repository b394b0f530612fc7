using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Notices;
using Quillfern.Server.Core;
using Quillfern.Server.Leaderboards;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tests.Leaderboards;

public class RingBoardTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    private const int WEEK = 7 * SecondsIn.DAY;

    [Fact]
    public async Task A_player_who_wins_most_of_a_ring_in_a_week_gets_one_cup_for_it()
    {
        var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.RINGS}},"amount":40}""");
        var (first, now) = (await Week(player), server.Now.ToUnixTimeSeconds());
        Assert.Equal((player.Id, 40L, TrophyKeys.RUBY), (first.Players[0].UserID, first.Players[0].Score, first.Players[0].TrophyKey));
        Assert.InRange(first.ResetTime, now + 1, now + WEEK);
        Assert.Empty(await Trophies(player, player.Id));

        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{first.ResetTime - now + 5}}}""");
        var next = await Week(player);
        Assert.Equal(first.ResetTime + WEEK, next.ResetTime);
        Assert.DoesNotContain(next.Players, row => row.UserID == player.Id && row.Score > 0);
        var weekly = new[] { (RingBoards.NumberOf(ItemIds.RINGS, 0), 5, 1) };
        Assert.Equal(weekly, (await Trophies(await server.NewGuest(), player.Id)).Where(static trophy => trophy.Item1 % 10 == 0));
        Assert.Equal(weekly, (await Trophies(player, player.Id)).Where(static trophy => trophy.Item1 % 10 == 0));
        var letters = HttpRecord.Read<NotificationsResult>(await player.Ask(new GetNotifications().Path)).Notifications;
        var weeks = letters.Where(static letter => letter.Type == LeaderboardNotices.WEEKLY).Select(static letter => letter.User);
        Assert.Equal((TrophyKeys.RUBY, "SIT_AND_GO_1"), weeks.Select(static told => (told.TrophyKey, told.LeaderboardLanguageKey)).Single());
    }

    [Fact]
    public async Task Villagers_have_cups_of_the_weeks_that_they_have_won()
    {
        var player = await server.NewGuest();
        var best = (await Board(player, LeaderboardTypes.ITEM_ALL_TIME)).Players.First(static row => Villager.Find(row.UserID) is not null);
        Assert.NotEmpty(await Trophies(player, best.UserID));
    }

    [Theory]
    [InlineData("2026-12-21", "2026-12-21", "2026-12-28")]
    [InlineData("2026-12-27", "2026-12-21", "2026-12-28")]
    [InlineData("2027-01-01", "2026-12-28", "2027-01-04")]
    public void A_week_lasts_from_Monday_to_Sunday(string day, string first, string end) =>
        Assert.Equal(new Period(Day(first), Day(end)), Period.Week(Day(day)));

    [Theory]
    [InlineData("2026-12-31", "2026-12-01", "2027-01-01")]
    [InlineData("2028-02-29", "2028-02-01", "2028-03-01")]
    public void A_month_is_one_of_the_calendar(string day, string first, string end) => Assert.Equal(new Period(Day(first), Day(end)), Period.Month(Day(day)));

    private static int Day(string date) =>
        DateOnly.Parse(date, System.Globalization.CultureInfo.InvariantCulture).DayNumber - new DateOnly(1970, 1, 1).DayNumber;

    private static Task<Leaderboard> Week(HttpPlayer player) => Board(player, LeaderboardTypes.ITEM_WEEKLY);

    private static async Task<Leaderboard> Board(HttpPlayer player, string type) =>
        HttpRecord.Read<LeaderboardsResult>(await player.Ask(new GetLeaderboards().Path)).Leaderboards.Single(board =>
            board.Type == type && board.ItemID == ItemIds.RINGS);

    private static async Task<(int, int, int)[]> Trophies(HttpPlayer asker, int player) =>
        [.. (await asker.Ask("user/get-profile", new() { ["queriedUserId"] = player })).Member("profile").Member("gameStatistics").Objects("trophies")
            .Select(HttpRecord.Read<UserTrophyData>).Select(static trophy => (trophy.LeaderboardID, trophy.TrophyID, trophy.Amount))];
}
