using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The names of days: "today", a holiday, a day of the weekend, or else the day's number.</summary>
internal static class DayNames
{
    /// <param name="day">The index of the day, from 0.</param>
    public static Text Of(EventCalendarEvent data, int day, bool isToday)
    {
        if (isToday) return Text.Key("CALENDAR_TODAY");
        // The date is that of the day's noon, so that it stays the same when the player has changed time zones.
        var date = PlayerDays.Of(data.StartTime + TimeManager.TIME_ONE_DAY_IN_SECONDS / 2);
        var holidays = DataPairManager.Instance.GetRecords<PublicHoliday>(PublicHoliday.KEY);
        if (holidays.FirstOrDefault(holiday => holiday.Day == date.Day && holiday.Month == date.Month) is { } holiday)
            return Text.Key(holiday.Holiday);
        return date.DayOfWeek switch
        {
            DayOfWeek.Saturday => Text.Key("SATURDAY"),
            DayOfWeek.Sunday => Text.Key("SUNDAY"),
            _ => Text.Key("DAY_X", ("NUMBER", $"{day + 1}")),
        };
    }
}
