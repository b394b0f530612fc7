using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.GiftCalendar;

/// <summary>A day that has a name, the same in every year.</summary>
public sealed class PublicHoliday : HttpRecord
{
    /// <summary>The data pair with the list of holidays.</summary>
    public const string KEY = "PUBLIC_HOLIDAY_CONFIG";

    public int Day;
    public int Month;

    /// <summary>The key of the day's name.</summary>
    public string Holiday = "";

    protected override void Fields(JsonKeys keys) => (Day, Month, Holiday) = (keys.Int("day", Day), keys.Int("month", Month), keys.Text("holiday", Holiday));
}
