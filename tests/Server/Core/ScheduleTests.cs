/*
 * Checks which occasions a rhythm yields around a moment and which of them a schedule lists as
 * time passes. The schedule tests go through Begin, which sets the clock before it creates and
 * plans the schedule, and then mostly compare the days of the month on which the listed occasions
 * start. Dates are read and printed in UTC. The schedule shares its clock with SetClock, so moving
 * that clock changes what the schedule lists.
 */
using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;

namespace Quillfern.Server.Tests.Core;

public sealed class ScheduleTests
{
    private const string FAIR = "fair";

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees a clock that
    /// another one has moved.
    /// </summary>
    private readonly ServerClock m_Clock = new(TimeProvider.System);

    /// <summary>
    /// A row has a rhythm, a moment and the expected starts with their lengths. Inside this class
    /// the plain name Rhythms means this property, hence the longer Server.Core.Rhythms. Example:
    /// Friday 18:00 to the end of Sunday is 6 + 24 + 24 = 54 hours.
    /// </summary>
    public static TheoryData<Rhythm, string, string> Rhythms => new()
    {
        { Server.Core.Rhythms.Daily, "2026-12-31 23:59:59", "2026-12-30/24h 2026-12-31/24h 2027-01-01/24h" },
        // The first date is a Sunday, the second the Monday after it.
        { Server.Core.Rhythms.Weekly(DayOfWeek.Sunday), "2026-03-01 23:59:59", "2026-02-22/24h 2026-03-01/24h 2026-03-08/24h" },
        { Server.Core.Rhythms.Weekly(DayOfWeek.Monday, DayOfWeek.Sunday), "2026-03-02 00:00:00", "2026-02-23/168h 2026-03-02/168h 2026-03-09/168h" },
        { Server.Core.Rhythms.Weekly(DayOfWeek.Friday, DayOfWeek.Sunday, 18), "2026-03-04 12:00:00", "2026-02-27T18/54h 2026-03-06T18/54h 2026-03-13T18/54h" },
        { Server.Core.Rhythms.Monthly(7), "2028-02-29 12:00:00", "2028-01-01/168h 2028-02-01/168h 2028-03-01/168h" },
        { Server.Core.Rhythms.Monthly(7, day: 15), "2028-02-29 12:00:00", "2028-01-15/168h 2028-02-15/168h 2028-03-15/168h" },
        { Server.Core.Rhythms.Yearly(12, 1, 37), "2027-01-03 12:00:00", "2026-12-01/888h 2027-12-01/888h 2028-12-01/888h" },
    };

    [Theory]
    [MemberData(nameof(Rhythms))]
    public void Repeating_events_are_known_shortly_before_and_after(Rhythm rhythm, string time, string expected)
    {
        Occasion[] around = [.. rhythm(Second(time))];
        Assert.Equal(expected, string.Join(' ', around.Select(static one =>
            $"{DateTimeOffset.FromUnixTimeSeconds(one.Start):yyyy-MM-ddTHH}/{(one.End - one.Start) / 3600}h".Replace("T00", "", StringComparison.Ordinal))));
        Assert.Equal(3, around.DistinctBy(static one => one.Number).Count());
    }

    [Fact]
    public void The_schedule_lists_running_events_those_within_a_week_and_recent_ones()
    {
        // On Wednesday the 4th, Friday the 13th is more than seven days away, so the 6th stands
        // alone.
        var schedule = Begin(isEmpty: false, "2026-03-04 12:00:00");
        Assert.Equal([6], DaysOf(schedule));
        Assert.Null(schedule.Now(FAIR));
        SetClock("2026-03-08 23:59:59");
        Assert.Equal([6, 13], DaysOf(schedule));
        Assert.Equal(6, DayOf(schedule.Now(FAIR)!));
        // The end is exclusive: at midnight after Sunday the event is over, and kept: 60 lists it
        // for one more minute.
        SetClock("2026-03-09 00:00:00");
        Assert.Equal([13], DaysOf(schedule));
        Assert.Equal([6, 13], DaysOf(schedule, kept: 60));
        SetClock("2026-03-09 00:01:00");
        Assert.Equal([13], DaysOf(schedule, kept: 60));
    }

    [Fact]
    public void Staged_events_replace_the_plan_until_a_test_asks_for_it()
    {
        var schedule = Begin(isEmpty: true, "2026-03-07 12:00:00");
        Assert.Empty(schedule.Of(FAIR));
        var first = schedule.Stage(FAIR, 60, 600, JsonText.Parse("""{"number":3}"""));
        Assert.Equal((3, 600), (first.Number % 10, first.End - first.Start));
        Assert.Null(schedule.Now(FAIR));
        var second = schedule.Stage(FAIR, 0, 600);
        Assert.Equal([second], schedule.Of(FAIR));
        // The expected array is evaluated first, so the event is staged beside the second one
        // before Of reads the list.
        Assert.Equal([second, schedule.Stage(FAIR, 0, 600, JsonText.Parse("""{"beside":true}"""))], schedule.Of(FAIR));
        // No last digit equals 11, so the condition given to Plan accepts no number.
        Assert.Throws<FormatException>(() => schedule.Stage(FAIR, 0, 600, JsonText.Parse("""{"number":11}""")));
        Assert.Throws<FormatException>(() => schedule.Stage("fear", 0, 600));
        schedule.Stage(FAIR, 0, 0);
        Assert.Empty(schedule.Of(FAIR));

        // A restarted server plans the same events again.
        Plan(schedule);
        Assert.Empty(schedule.Of(FAIR));
        schedule.FollowPlan(FAIR);
        Assert.Equal([6, 13], DaysOf(schedule));
    }

    private Schedule Begin(bool isEmpty, string time)
    {
        SetClock(time);
        var schedule = new Schedule(m_Clock, isEmpty);
        Plan(schedule);
        return schedule;
    }

    /// <summary>
    /// A wish without a number accepts any occasion; a wish for 3 matches numbers that end in 3,
    /// such as 13.
    /// </summary>
    private static void Plan(Schedule schedule) => schedule.Plan(FAIR, Server.Core.Rhythms.Weekly(DayOfWeek.Friday, DayOfWeek.Sunday),
        static (number, wish) => !wish.Has("number") || number % 10 == wish.Long("number"));

    private static int[] DaysOf(Schedule schedule, long kept = 0) => [.. schedule.Of(FAIR, kept).Select(DayOf)];

    private static int DayOf(Occasion one) => DateTimeOffset.FromUnixTimeSeconds(one.Start).Day;

    private static long Second(string time) => DateTimeOffset.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal).ToUnixTimeSeconds();

    /// <summary>
    /// The difference may be negative. The extra millisecond keeps the clock from landing short of
    /// the wanted second.
    /// </summary>
    private void SetClock(string time) => m_Clock.Advance(DateTimeOffset.FromUnixTimeSeconds(Second(time)) - m_Clock.Now + TimeSpan.FromMilliseconds(1));
}
