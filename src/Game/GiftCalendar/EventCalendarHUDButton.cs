using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.GiftCalendar;

/// <summary>
/// The button for the gift calendar in the village: a door with the colour and number of today's day. Before the first day and after the
/// last, the door is golden.
/// </summary>
public sealed class EventCalendarHUDButton : VillageButton
{
    private const float WIDTH = 300;

    private readonly Node m_Door;

    /// <param name="scale">The size of the door, which is smaller beside a table.</param>
    public EventCalendarHUDButton(float scale) : this(new Node { Scale = new Vector2(scale) }) { }

    private EventCalendarHUDButton(Node door) : base(door, static () => PopupManager.Instance.Show<EventCalendarPopup>(), figureSize: WIDTH * door.Scale.X)
    {
        (m_Door, Name) = (door, "CalendarButton");
        // Subscribed while the button is still hidden, since players get their first calendar only at a certain level.
        Hear(EventCalendarEvents.OnCalendarChanged, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var calendar = EventCalendarManager.Instance;
        if (calendar.EventCalendarData is not { BonusClaimed: false } data)
        {
            Hide();
            return;
        }
        Show();
        var today = calendar.Today;
        m_Door.Clear();
        m_Door.Add(new Image(today < 0 ? "calendar/doorway_gold" : "calendar/doorway", WIDTH) { Y = 156 });
        m_Door.Add(new Image(today < 0 ? "calendar/golden" : "calendar/leaf", WIDTH)
        { Y = 156, Tint = today < 0 ? Colour.White : DayDoor.ColourOf(data.Events[today], today) });
        if (today >= 0)
        {
            m_Door.Add(new Image("calendar/leaf_brass", WIDTH) { Y = 156 });
            m_Door.Add(new Label((today + 1).ToString(CultureInfo.InvariantCulture), TextLook.Light, 90) { Y = 190 });
        }
        Waiting = calendar.WaitingGifts;
        IsFree = Calls = calendar.WaitingGifts > 0;
        Plate = $"{calendar.ClaimedDayCount} / {data.Events.Count}";
    }
}
