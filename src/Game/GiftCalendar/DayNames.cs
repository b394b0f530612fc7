using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>What a day is called: by its number, unless it has a better name.</summary>
internal static class DayNames
{
    /// <param name="day">From 0 on.</param>
    public static Text Of(EventCalendarEvent data, int day, bool isToday)
    {
        if (isToday) return Text.Key("CALENDAR_TODAY");
        // Noon is the same date wherever the player has been since.
        var date = PlayerDays.Of(data.StartTime + TimeManager.TIME_ONE_DAY_IN_SECONDS / 2);
        var holidays = DataPairManager.Instance.GetRecords<PublicHoliday>(PublicHoliday.KEY);
        if (holidays.FirstOrDefault(holiday => holiday.Day == date.Day && holiday.Month == date.Month) is { } holiday)
            return Text.Key(holiday.Holiday);
        return date.DayOfWeek switch
        {
            DayOfWeek.Saturday => Text.Key("SATURDAY"),
            DayOfWeek.Sunday => Text.Key("SUNDAY"),
            _ => Text.Key("CALENDAR_DAY", ("DAY", $"{day + 1}")),
        };
    }
}
