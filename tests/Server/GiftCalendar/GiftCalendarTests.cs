using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.GiftCalendar;

public sealed class GiftCalendarTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Hands_open_todays_door_once()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (line, player) = (table.Players[0], table.Players[0].Player);
        Assert.Null((await player.Ask(new GetGiftCalendar())).Calendar);
        await Build(player, 14, 0, """{"1":18}""");
        await table.PlayHand();
        Assert.Equal(19, SocketRecord.Read<GiftCalendarProgress>((await line.Wait(GiftCalendarProgress.COMMAND)).Payload).value);
        var today = (await player.Ask(new GetGiftCalendar())).Calendar!.Events[0];
        Assert.False((await Claim(player, today)).Success);
        await table.PlayHand();

        var before = await Chips(player);
        Assert.Equal(3_000, Assert.Single((await Claim(player, today)).Rewards).Value);
        Assert.False((await Claim(player, today)).Success);
        Assert.Equal(before + 3_000, await Chips(player));

        // After the task is completed, no more progress is sent.
        for (var i = 0; i < 2; i++) await table.PlayHand();
        Assert.Equal([19, 20], line.Received.Where(static told => told.Command == GiftCalendarProgress.COMMAND)
            .Select(static told => SocketRecord.Read<GiftCalendarProgress>(told.Payload).value));
    }

    [Fact]
    public async Task A_task_that_asks_for_different_tables_counts_each_table_once()
    {
        using var table = new Duel(await server.Seat([0, 1]));
        var (line, player) = (table.Players[0], table.Players[0].Player);
        await Build(player, 14, 6, "{}");
        await table.PlayHand();
        var told = SocketRecord.Read<GiftCalendarProgress>((await line.Wait(GiftCalendarProgress.COMMAND)).Payload);
        await table.PlayHand();
        var today = (await player.Ask(new GetGiftCalendar())).Calendar!.Events[6];
        Assert.Equal((1, 1), (told.value, today.Progress));
        Assert.Equal(Assert.Single(today.CountedTemplateIds), Assert.Single(told.countedTemplateIds));
    }

    /// <summary>One player holds two kings. Only the first board has a pair of its own.</summary>
    [Theory]
    [InlineData("4s 4h 9d Js 8h", 1)]
    [InlineData("4s 5h 9d Js 8h", 0)]
    public async Task Sixth_door_counts_two_pairs_but_not_one(string board, long progress)
    {
        using var table = new Duel(await server.Seat([0, 1]));
        await server.Switch($$"""{"switch":"hand","gameId":{{table.Players[0].GameId}},"button":0,"stacks":[5000,5000],"cards":"Kc 7c Kd 2d {{board}}"}""");
        // The running hand was dealt before the test prepared the cards.
        await table.PlayHand();
        foreach (var one in table.Players) await Build(one.Player, 14, 5, "{}");
        await table.PlayHand();
        var doors = await Task.WhenAll(table.Players.Select(static one => one.Player.Ask(new GetGiftCalendar())));
        Assert.Equal(progress, doors.Sum(static door => door.Calendar!.Events[5].Progress));
    }

    [Fact]
    public async Task A_key_opens_one_missed_door_and_a_completed_day_needs_no_key()
    {
        using var player = await server.NewGuest();
        await Build(player, 14, 3, """{"2":5}""");
        var days = (await player.Ask(new GetGiftCalendar())).Calendar!.Events;
        Assert.True((await Claim(player, days[1])).Success);
        Assert.True((await Claim(player, days[0])).Success);
        Assert.False((await Claim(player, days[2])).Success);
        Assert.False((await Claim(player, days[3])).Success);
        Assert.False((await Claim(player, days[4])).Success);
        Assert.Null((await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["items"]![$"{ItemIds.HOUSE_KEY}"]);
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 20_000)]
    [InlineData(9, 40_000)]
    [InlineData(13, 80_000)]
    public async Task The_golden_doors_open_after_the_last_day_by_the_number_of_open_ones(int opened, long prize)
    {
        using var player = await server.NewGuest();
        // Prizes grow with the player's chips, so the player has no chips at the beginning of each case.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        await Build(player, 14, 13, $$"""{{{string.Join(',', Enumerable.Range(1, opened).Select(static day => $"\"{day}\":99000"))}}}""");
        foreach (var day in (await player.Ask(new GetGiftCalendar())).Calendar!.Events.Take(opened)) Assert.True((await Claim(player, day)).Success);
        Assert.False((await player.Ask(new ClaimGiftCalendarBonus())).Success);
        await server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        var bonus = await player.Ask(new ClaimGiftCalendarBonus());
        Assert.Equal((prize > 0, prize), (bonus.Success, bonus.Rewards.FirstOrDefault()?.Value ?? 0));
        Assert.False((await player.Ask(new ClaimGiftCalendarBonus())).Success);
    }

    [Fact]
    public async Task The_next_calendar_begins_when_the_golden_doors_are_open_and_other_gifts_come_by_letter()
    {
        using var player = await server.NewGuest();
        await Build(player, 14, 14, """{"1":99000,"2":99000,"3":99000,"4":99000,"5":99000,"14":99000}""");
        var days = (await player.Ask(new GetGiftCalendar())).Calendar!.Events;
        foreach (var day in days.Take(5)) Assert.True((await Claim(player, day)).Success);
        Assert.True((await player.Ask(new ClaimGiftCalendarBonus())).Success);
        Assert.NotEqual(days[0].GiftCalendarEventId, (await player.Ask(new GetGiftCalendar())).Calendar!.GiftCalendarId);
        Assert.Equal([Prize.CHIPS, Prize.ITEM], (await player.Ask(new GetNotifications())).Notifications
            .Where(static letter => letter.User.Title == "GIFT_CALENDAR").Select(static letter => letter.Request.RewardType));
    }

    [Fact]
    public async Task Unclaimed_gifts_of_the_calendar_come_once_by_letter_when_the_next_calendar_begins()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":0}""");
        await Build(player, 14, 17, """{"1":99000,"2":99000,"3":99000,"4":99000,"5":99000,"6":99000,"7":99000,"8":99000,"9":99000}""");
        for (var login = 0; login < 2; login++)
        {
            Assert.Equal(0, (await player.Ask(new GetGiftCalendar())).Calendar!.Events[0].Progress);
            var letters = (await player.Ask(new GetNotifications())).Notifications.Where(static letter => letter.User.Title == "GIFT_CALENDAR");
            // Four ordinary doors of each kind, the seventh one, and the golden doors for nine stars.
            Assert.Equal(
                [(Prize.CHIPS, 4 * 3_000 + 10_000 + 40_000, 1), (Prize.BOARD_MONEY, 4 * 10, 1), (Prize.ITEM, ItemIds.SPIN_TOKEN, 2)],
                letters.Select(static letter => (letter.Request.RewardType, letter.Request.RewardValue, letter.Request.RewardAmount)));
        }
    }

    [Fact]
    public async Task A_calendar_that_began_in_winter_keeps_its_snow_and_the_next_one_looks_different()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"plan","kind":"{{GameEventKinds.VAULT_THEME}}"}""");
        var now = server.Now;
        await Forward((long)(new DateTimeOffset(now.Year + 1, 12, 30, 12, 0, 0, TimeSpan.Zero) - now).TotalSeconds);
        await Build(player, 14, 0, "{}");
        await Forward(9 * 86_400);
        var lane = (await player.Ask(new GetGiftCalendar())).Calendar!;
        Assert.Equal(("LightBlue", "art/calendar/gift_winter", ""), (lane.Colour, lane.Events[0].GiftPicture, lane.Events[6].GiftPicture));
        await Forward(9 * 86_400);
        var next = (await player.Ask(new GetGiftCalendar())).Calendar!;
        Assert.NotEqual(lane.GiftCalendarId, next.GiftCalendarId);
        Assert.NotEqual(lane.Colour, next.Colour);
        Assert.Equal("", next.Events[0].GiftPicture + next.LeftPicture + next.BonusText);

        Task Forward(long seconds) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
    }

    private Task Build(HttpPlayer player, int days, int startedDaysAgo, string progress) =>
        server.Switch($$"""{"switch":"calendar","userId":{{player.Id}},"days":{{days}},"startedDaysAgo":{{startedDaysAgo}},"progress":{{progress}}}""");

    private static Task<GiftCalendarClaimed> Claim(HttpPlayer player, EventCalendarEvent day) =>
        player.Ask(new ClaimGiftCalendarDay { GiftCalendarEventId = day.GiftCalendarEventId });

    private async Task<long> Chips(HttpPlayer player) => (await server.Ask(game => game.Purse.Of(player.Id))).Chips;
}
