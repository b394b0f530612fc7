using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The door of a day, in the day's colour. The node's position is the door's foot.</summary>
internal sealed class DayDoor : Node
{
    private static readonly Colour[] m_Colours =
        ["#E8604A", "#4F8FD0", "#E9A83A", "#3FA57A", "#D86A94", "#F08A3C", "#F2C04E", "#5FB4DC", "#2E7E5E", "#E0564C", "#8C6AC0", "#E9A83A",
            "#3E78C0", "#F2C04E"];

    private static readonly Dictionary<string, Colour> m_Named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Magenta"] = "#C85AA8",
        ["LightBlue"] = "#5FB4DC",
        ["Pink"] = "#E88AB0",
        ["Orange"] = "#F08A3C",
        ["Red"] = "#E0564C",
        ["Yellow"] = "#F0D050",
        ["Green"] = "#3FA57A",
        ["Blue"] = "#3E78C0",
        ["Gold"] = "#F2C04E",
        ["Black"] = "#4A4A56",
        ["DarkGreen"] = "#2E7E5E",
    };

    /// <param name="day">The index of the day, from 0.</param>
    /// <param name="dusk">The tint of the house, so that dark houses have dark doors.</param>
    public DayDoor(EventCalendarEvent data, int day, DayState state, Colour dusk)
    {
        var (colour, isSpecial) = (ColourOf(data, day), data.IsSpecialEvent);
        Add(new Image(isSpecial ? "calendar/doorway_gold" : "calendar/doorway", 300) { Y = 156, Tint = dusk });
        if (state == DayState.Claimed)
        {
            Add(new Image(LaneLook.GiftOf(data, isOpen: true), 170) { Y = 78 });
            Add(new Image("calendar/leaf_open", 380) { Y = 156, Tint = colour });
            Add(new Image("calendar/leaf_open_brass", 380) { Y = 156 });
            Add(new Image("ui/tick_on", 92) { Position = new Vector2(64, 40) });
            return;
        }
        Add(new Image("calendar/leaf", 300) { Y = 156, Tint = Mix(colour, dusk) });
        Add(new Image("calendar/leaf_brass", 300) { Y = 156, Tint = dusk });
        if (isSpecial) Add(new Image("calendar/wreath", 150) { Y = 196, Tint = dusk });
        if (state == DayState.Missed) Add(new Image("calendar/note", 104) { Position = new Vector2(8, 148), Rotation = 4 });
        if (state == DayState.Completed) Add(Gift = new Image(LaneLook.GiftOf(data, isOpen: false), 210) { Position = new Vector2(20, 62) });
    }

    /// <summary>The gift in front of the door; null unless the player can claim it.</summary>
    public Image? Gift { get; }

    /// <summary>Returns the colour that the server has chosen for the door, else the usual one of the day.</summary>
    /// <param name="day">The index of the day, from 0.</param>
    public static Colour ColourOf(EventCalendarEvent data, int day) =>
        m_Named.TryGetValue(data.Colour, out var chosen) ? chosen : m_Colours[day % m_Colours.Length];

    private static Colour Mix(Colour a, Colour b) => new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255));
}
