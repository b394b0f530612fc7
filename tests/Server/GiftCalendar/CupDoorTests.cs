using Quillfern.Server.Tests.Cups;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.GiftCalendar;

public sealed class CupDoorTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    /// <param name="day">
    /// The day of the calendar. The task of day 2 counts won hands. That of day 3 counts won chips, but not those of cups.
    /// </param>
    /// <param name="progress">The expected progress; null for none.</param>
    [Theory]
    [InlineData(2, 1L)]
    [InlineData(3, null)]
    public async Task A_hand_that_is_won_in_a_cup_counts_as_such_and_brings_no_chips(int day, long? progress)
    {
        using var table = await CupTable.Begin(server);
        await server.Switch($$"""{"switch":"calendar","userId":{{table.Player.Id}},"days":14,"startedDaysAgo":{{day - 1}}}""");
        await table.PlayOneHand([35_500, 500, 500, 500, 500], wins: true);
        await table.PlayToTheEnd();
        var doors = (await server.Switch($$"""{"switch":"ledger","userId":{{table.Player.Id}}}"""))["calendar"]!.AsObject();
        Assert.Equal(progress, (long?)doors.SingleOrDefault().Value);
    }
}
