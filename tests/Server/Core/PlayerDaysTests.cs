/*
 * Checks how the server numbers the days and weeks of a player when time zones change and the
 * clock is wrong. Begin reports a login with the offset from UTC in minutes, Today gives the
 * number of the current day and StartOf the second at which a day begins. Each test sets the clock
 * with SetClock, lets player 1 log in and moves the clock on. The numbers must not go back.
 */
using System.Globalization;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Tests.Core;

public sealed class PlayerDaysTests : IDisposable
{
    /// <summary>
    /// Lives in memory, and xUnit creates the class anew for each test case, so no case sees the
    /// days of another.
    /// </summary>
    private readonly Database m_Database = new(":memory:");
    private readonly ServerClock m_Clock = new(TimeProvider.System);
    private readonly PlayerDays m_Days;

    public PlayerDaysTests()
    {
        m_Database.Execute($"INSERT INTO account (id, provider_token, nickname, created_at, chips, gold) VALUES (1, x'01', 'Ada', 0, 0, 0)");
        m_Days = new(m_Database, m_Clock);
    }

    public void Dispose() => m_Database.Dispose();

    private long Week => Period.WeekOf(m_Days.Today(1));
    private long DayLeft => m_Days.StartOf(1, m_Days.Today(1) + 1) - m_Clock.Seconds;
    /// <summary>
    /// Period.FirstOf gives the first day of the next week, and StartOf turns it into a time for
    /// this player.
    /// </summary>
    private long WeekLeft => m_Days.StartOf(1, Period.FirstOf(Week + 1)) - m_Clock.Seconds;

    /// <summary>Times are UTC; 2026-03-01 was a Sunday.</summary>
    [Theory]
    [InlineData(0, "2026-03-01 23:59:50", 10, 10)]
    [InlineData(0, "2026-03-02 00:00:00", 86_400, 7 * 86_400)]
    [InlineData(60, "2026-03-01 22:59:50", 10, 10)]
    [InlineData(-300, "2026-03-02 04:59:50", 10, 10)]
    [InlineData(330, "2026-03-01 18:29:50", 10, 10)]
    [InlineData(840, "2026-02-28 09:59:50", 10, 86_410)]
    // No time zone has such an offset, so it is ignored.
    [InlineData(100_000, "2026-03-01 09:59:50", 10, 10)]
    public void A_day_ends_at_the_midnight_of_the_player_and_a_week_with_their_Sunday(int minutes, string now, long dayLeft, long weekLeft)
    {
        // An offset of 330 minutes makes 18:29:50 UTC 23:59:50 for the player, 10 seconds before
        // midnight. With 840 it is late on Saturday, so Sunday's 86,400 seconds are added to the
        // week. The row with 100,000 minutes expects what 840 would give on Sunday.
        SetClock(now);
        m_Days.Begin(1, minutes);
        var (today, week) = (m_Days.Today(1), Week);
        Assert.Equal(dayLeft, DayLeft);
        Assert.Equal(weekLeft, WeekLeft);
        m_Clock.Advance(TimeSpan.FromSeconds(dayLeft));
        // The week changes only if the day that ends is its last one, which is when both remaining
        // times are equal.
        Assert.Equal((today + 1, dayLeft == weekLeft ? week + 1 : week), (m_Days.Today(1), Week));
    }

    [Fact]
    public void Neither_a_clock_that_is_set_back_nor_another_time_zone_gives_a_day_twice()
    {
        SetClock("2026-03-02 00:30:00");
        m_Days.Begin(1, 60);
        var today = m_Days.Today(1);
        m_Clock.Advance(TimeSpan.FromDays(-3));
        Assert.Equal(today, m_Days.Today(1));
        m_Clock.Advance(TimeSpan.FromDays(3));
        m_Days.Begin(1, -600);
        Assert.Equal(today, m_Days.Today(1));
        // At an offset of -600 it is 14:30 on the day before, so the day already begun can last
        // another 33.5 hours. Hence the bound of two days.
        Assert.InRange(DayLeft, 1, 2 * 86_400);
    }

    [Fact]
    public void After_a_clock_that_ran_a_year_ahead_days_go_on_within_the_week()
    {
        SetClock("2027-03-05 12:00:00");
        m_Days.Begin(1, 0);
        var today = m_Days.Today(1);
        SetClock("2026-03-02 12:00:00");
        m_Days.Begin(1, 0);
        Assert.Equal(today, m_Days.Today(1));
        m_Clock.Advance(TimeSpan.FromDays(7));
        // The wrong clock stopped on a Friday and the right one shows a Monday. A week later it is
        // Monday again, so the count has moved on by three days, not by a year.
        Assert.InRange(m_Days.Today(1), today + 1, today + 7);
        Assert.Equal(Period.FirstOf(Week), m_Days.Today(1));
        Assert.Equal(86_400 / 2, DayLeft);
    }

    /// <summary>
    /// After the clock was set back, the first days don't count; <c>waits</c> is their number. They are fewer than seven, and after them
    /// every day counts again.
    /// </summary>
    [Theory]
    [InlineData(-3, 3)]
    [InlineData(-7, 0)]
    [InlineData(-10, 3)]
    [InlineData(-365, 1)]
    public void After_a_clock_that_was_set_back_each_day_counts_again(int days, int waits)
    {
        SetClock("2026-03-04 12:00:00");
        m_Days.Begin(1, 60);
        var first = m_Days.Today(1);
        m_Clock.Advance(TimeSpan.FromDays(days));
        for (var day = 0; day < 20; day++)
        {
            // The player logs in twice a day, once with the offset of another time zone.
            m_Days.Begin(1, -120);
            m_Days.Begin(1, 60);
            // Whole weeks are skipped and only the rest is waited out: 10 days back leave 3, and
            // 365 leave 1. With 3 days to wait, days 0 to 3 keep the first number and day 4 brings
            // the next.
            Assert.Equal(first + Math.Max(0, day - waits), m_Days.Today(1));
            Assert.InRange(m_Clock.Seconds, m_Days.StartOf(1, m_Days.Today(1)), m_Days.StartOf(1, m_Days.Today(1) + 1) - 1);
            m_Clock.Advance(TimeSpan.FromDays(1));
        }
        // After the clock has been corrected, the player has neither lost nor gained a day.
        m_Clock.Advance(TimeSpan.FromDays(-days));
        m_Days.Begin(1, 60);
        Assert.Equal(first + 20, m_Days.Today(1));
    }

    /// <summary>
    /// The clock can only be moved by a span, so this adds the difference to the wanted time, which
    /// may be negative. The extra millisecond puts it just past the full second.
    /// </summary>
    private void SetClock(string now) =>
        m_Clock.Advance(DateTimeOffset.Parse(now, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal) - m_Clock.Now + TimeSpan.FromMilliseconds(1));
}
