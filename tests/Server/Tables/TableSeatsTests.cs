/*
 * Checks whom TableSeats reports through Changed as a two-seat table fills and empties, by
 * collecting the user IDs and clearing them after each look.
 */
using Quillfern.Server.Tables;

namespace Quillfern.Server.Tests.Tables;

public class TableSeatsTests
{
    [Fact]
    public void Everybody_at_a_table_has_a_new_status_when_it_is_full_and_when_a_seat_is_free_again()
    {
        var (seats, told) = (new TableSeats(2, new(), new(TimeProvider.System)), new List<int>());
        seats.Changed += told.Add;
        seats.Occupy(new(0, 1001, "Ada", 1, 0));
        Assert.Equal([1001], Told());
        // The hold takes the last free seat, so Ada is told now and not again when Bo sits down.
        seats.Hold(1002, 0, isPaidFor: false);
        Assert.Equal([1001], Told());
        var bo = seats.Occupy(new(1, 1002, "Bo", 1, 0));
        Assert.Equal([1002], Told());
        seats.Free(bo);
        Assert.Equal([1001, 1002], Told());

        int[] Told()
        {
            int[] all = [.. told.Order()];
            told.Clear();
            return all;
        }
    }
}
