using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>Tells the player about doors that can be opened, even outside the calendar.</summary>
internal static class DoorNotices
{
    private const float TOAST_SECONDS = 4;

    /// <summary>
    /// Announces that a day's door can be opened. The notice stays in the letter box until the player goes to the door, or logs in again.
    /// </summary>
    public static void Announce(EventCalendarEvent day) => NotificationManager.Instance.EnqueueNotification(
        Describe(NameOf(day), Text.Key("CALENDAR_DAY_COMPLETED_TITLE"), Text.Key("CALENDAR_DAY_COMPLETED_MESSAGE"), "calendar/gift") with
        {
            IsFleeting = true,
            IsInBox = true,
            FireTime = TimeManager.Instance.ServerTime,
        });

    /// <summary>Announces that the golden doors can be opened. The notice stays in the letter box until the player goes there.</summary>
    public static void Announce(EventCalendarData calendar) => NotificationManager.Instance.EnqueueNotification(
        Describe(NameOf(calendar), Text.Key("CALENDAR_BONUS_REWARD"), Text.Key("CALENDAR_BONUS_REWARD_CLAIMABLE_MESSAGE"), "calendar/gift_gold") with
        {
            IsInBox = true,
            FireTime = TimeManager.Instance.ServerTime,
        });

    public static void Withdraw(EventCalendarEvent day) => NotificationManager.Instance.RemoveNotification(NameOf(day));

    /// <summary>Removes the notices of all doors of a calendar.</summary>
    public static void Withdraw(EventCalendarData calendar)
    {
        foreach (var day in calendar.Events) Withdraw(day);
        NotificationManager.Instance.RemoveNotification(NameOf(calendar));
    }

    private static string NameOf(EventCalendarEvent day) => $"calendar{day.GiftCalendarEventId}";
    private static string NameOf(EventCalendarData calendar) => $"goldenDoors{calendar.GiftCalendarId}";

    private static Notification Describe(string id, Text title, Text message, string picture)
    {
        return new()
        {
            ID = id,
            Title = title,
            Message = message,
            Icon = size => new Image(picture, size),
            Action = Open,
            Buttons = [new(Text.Key("CALENDAR_OPEN"), "ui/btn_orange_small", Open)],
            DisplayTime = TOAST_SECONDS,
        };

        void Open()
        {
            NotificationManager.Instance.RemoveNotification(id);
            PopupManager.Instance.Show<EventCalendarPopup>();
        }
    }
}
