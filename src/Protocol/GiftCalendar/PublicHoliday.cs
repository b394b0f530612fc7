using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.GiftCalendar;

/// <summary>A holiday that has the same date every year.</summary>
public sealed class PublicHoliday : HttpRecord
{
    /// <summary>The name of the setting that holds the list of holidays.</summary>
    public const string KEY = "PUBLIC_HOLIDAY_CONFIG";

    public int Day;
    public int Month;

    /// <summary>The key of the holiday's name.</summary>
    public string Holiday = "";

    protected override void Fields(JsonKeys keys) => (Day, Month, Holiday) = (keys.Int("day", Day), keys.Int("month", Month), keys.Text("holiday", Holiday));
}
