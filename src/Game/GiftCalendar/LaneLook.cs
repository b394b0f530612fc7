using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>Finds what a calendar looks like. For colours and pictures that this version of the game doesn't have, it has the usual ones.</summary>
internal static class LaneLook
{
    private const string SNOW = "LightBlue";
    private const float TINT = 0.4f;

    /// <summary>The colour of the sky, which continues above and below the picture of the lane.</summary>
    public static readonly Colour Night = "#0B1530";

    private static readonly Dictionary<string, Colour> m_Colours = new()
    {
        ["Magenta"] = "#FF5AC8",
        ["Pink"] = "#FF9CC8",
        ["Orange"] = "#FF9A3C",
        ["Red"] = "#FF5A4A",
        ["Yellow"] = "#FFE060",
        ["Green"] = "#5AE08C",
        ["Gold"] = "#F2C04E",
        ["Black"] = "#40404A",
        ["DarkGreen"] = "#2E7E5E",
    };

    /// <summary>The large pictures of the player's calendar. Empty if they have none.</summary>
    public static IEnumerable<string> Pictures => EventCalendarManager.Instance.EventCalendarData is not { BonusClaimed: false } data ? []
        : [PictureOf(data.Colour), .. data.Events.Select(static (_, day) => DayHouse.DrawingOf(day)).Distinct()];

    /// <summary>Creates the picture of the lane behind the houses.</summary>
    /// <param name="colour">The name of the evening's colour.</param>
    public static Scenery Behind(string colour) =>
        new(PictureOf(colour), Night, colour == SNOW ? Colour.White : Colour.Mix(Colour.White, m_Colours.GetValueOrDefault(colour, Colour.White), TINT));

    /// <summary>The name of the picture of the open gift behind the golden doors.</summary>
    public static string OpenBonus =>
        DownloadManager.DrawingOf(EventCalendarManager.Instance.EventCalendarData?.OpenBonusPicture ?? "", "calendar/gift_gold_open");

    /// <summary>Returns the name of the picture of a day's gift.</summary>
    public static string GiftOf(EventCalendarEvent day, bool isOpen) => DownloadManager.DrawingOf(
        isOpen ? day.OpenGiftPicture : day.GiftPicture, "calendar/gift" + (day.IsSpecialEvent ? "_gold" : "") + (isOpen ? "_open" : ""));

    private static string PictureOf(string colour) => colour == SNOW ? "calendar/lane_winter" : "calendar/lane";
}
