using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Vault;

namespace Quillfern.Server.GiftCalendar;

/// <summary>The look of a calendar: the colour of the evening, and in some seasons also pictures and words.</summary>
internal sealed record LaneLook(string Colour)
{
    /// <summary>Colours outside the seasons, which new calendars have in turn.</summary>
    private static readonly string[] m_Colours = ["Blue", "Magenta", "Green", "Orange"];

    private string Title { get; init; } = "";
    private string Gift { get; init; } = "";
    private string Words { get; init; } = "";

    /// <param name="season">The season on the calendar's first day, one of <see cref="VaultThemes"/>; empty for none.</param>
    public static LaneLook Of(string season, int firstDay) => season switch
    {
        VaultThemes.WINTER => new("LightBlue") { Title = "art/calendar/wreath", Gift = "art/calendar/gift_winter", Words = "GOLDEN_DOORS_WINTER" },
        VaultThemes.HARVEST => new("Orange") { Words = "GOLDEN_DOORS_HARVEST" },
        _ => new(m_Colours[firstDay / GiftCalendarFeature.DAYS % m_Colours.Length]),
    };

    public EventCalendarData AddTo(EventCalendarData calendar)
    {
        (calendar.Colour, calendar.LeftPicture, calendar.RightPicture, calendar.BonusText) = (Colour, Title, Title, Words);
        // The gifts of special days are golden in all seasons.
        if (Gift.Length > 0)
            foreach (var day in calendar.Events.Where(static day => !day.IsSpecialEvent)) (day.GiftPicture, day.OpenGiftPicture) = (Gift, Gift + "_open");
        return calendar;
    }
}
