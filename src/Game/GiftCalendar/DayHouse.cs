using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The house of a day. It is lit inside after its door has been opened.</summary>
internal sealed class DayHouse : Pressable
{
    private const float CHIMNEY = 326, HOP = 16, HOP_SECONDS = 0.16f, BETWEEN_HOPS = 3;

    /// <summary>How far to the right the chimney of each drawing is from its middle; 0 for a house without one.</summary>
    private static readonly float[] m_Chimneys = [44, 0, -44, 0, 62, 0, 46, 0, 46, -62, -44, 0, 0, 46];

    private readonly Action m_Choose;

    /// <param name="day">The index of the day, from 0.</param>
    public DayHouse(EventCalendarEvent data, int day, bool isToday, bool isChosen, Action choose)
    {
        (m_Choose, Pivot, Size, Name) = (choose, Anchors.Bottom, new Vector2(200, 330), $"CalendarDay{day + 1}");
        var state = EventCalendarManager.StateOf(data);
        var isLit = state is DayState.Claimed or DayState.Active or DayState.Completed;
        var dusk = isLit ? Colour.White : state == DayState.Missed ? "#6C78A6" : (Colour)"#A3AEDA";
        var chimney = m_Chimneys[day % m_Chimneys.Length];
        var drawing = DrawingOf(day);
        var door = new DayDoor(data, day, state, dusk) { Scale = new Vector2(0.42f) };
        Add(new Node
        {
            Anchor = Anchors.Bottom,
            Content =
            {
                new Image("fx/glow", 460) { Y = 150, Light = true, Tint = "#FFC65A", Active = isToday && state != DayState.Claimed },
                new ChimneySmoke(day * 0.37f % 1) { Position = new Vector2(chimney, CHIMNEY), Active = state == DayState.Claimed && chimney != 0 },
                new Image(drawing, 260) { Y = 170, Tint = dusk },
                new Image(drawing + "_lit", 260) { Y = 170, Active = state == DayState.Claimed },
                new Image("calendar/chosen", 152) { Y = 78, Active = isChosen },
                door,
                new Image(isToday ? "calendar/plaque_today" : "calendar/plaque", isToday ? 62 : 54) { Y = 168, Tint = isToday ? Colour.White : dusk },
                new Label((day + 1).ToString(CultureInfo.InvariantCulture), TextLook.Light, isToday ? 30 : 26) { Y = 167 },
            },
        });
        if (door.Gift is not { } gift) return;
        var hop = new Sequence().Append(gift.TweenY(gift.Y + HOP, HOP_SECONDS, Ease.OutQuad).Delay(BETWEEN_HOPS))
            .Append(gift.TweenY(gift.Y, HOP_SECONDS, Ease.InQuad));
        hop.Of(gift).Forever();
    }

    /// <summary>Returns the name of the house's picture.</summary>
    /// <param name="day">The index of the day, from 0.</param>
    public static string DrawingOf(int day) => string.Create(CultureInfo.InvariantCulture, $"calendar/house_{day % m_Chimneys.Length + 1}");

    protected override void OnPress() => m_Choose();
}
