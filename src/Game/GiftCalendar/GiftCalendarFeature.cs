using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Reminders;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.GiftCalendar;

/// <summary>A calendar with a house for each day. A task at the tables opens its door, and behind it is a gift.</summary>
public sealed class GiftCalendarFeature : Feature
{
    private const int HOUR = 60 * 60;

    public override void Begin()
    {
        _ = EventCalendarManager.Instance;
        ItemAction.Uses[ItemTags.HOUSE_KEY] = new(Text.Key("USE"), static _ =>
        {
            if (EventCalendarManager.Instance.EventCalendarData is not null) PopupManager.Instance.Show<EventCalendarPopup>();
            else PopupManager.Instance.ShowMessage(Text.Key("CALENDAR_FAILED_TITLE"), Text.Key("EVENT_CALENDAR_UNAVAILABLE"));
            return Task.CompletedTask;
        })
        { Fits = static item => EventCalendarManager.Instance.EventCalendarData?.ItemId == item.ItemId };
        Destinations.Add(
            "show_event_calendar",
            static () => PopupManager.Instance.Show<EventCalendarPopup>(),
            static () => EventCalendarManager.Instance.EventCalendarData is not null);
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
        [new EventCalendarHUDButton(0.56f) { Place = HudPlace.Door, Greeting = Text.Key("NEW_CALENDAR"), Scenery = LaneLook.Pictures }];
    public override IEnumerable<BaseHUDButton> AtTables => [new EventCalendarHUDButton(0.34f) { Place = HudPlace.Door }];

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor
    {
        get
        {
            var (calendar, now) = (EventCalendarManager.Instance, TimeManager.Instance.GetLongServerTimeSeconds());
            if (calendar.EventCalendarData is not { Events: [.., var last] } data) yield break;
            if (data.Events.FirstOrDefault(day => day.StartTime > now) is { } next)
                yield return (NotificationType.EventCalendarDayReady, next.StartTime - now + HOUR + Reminder.SomeMinutes);
            if (calendar.IsBonusReady) yield return (NotificationType.EventCalendarBonusRewardReminder, HOUR);
            else if (last.EndTime > now && !data.BonusClaimed && data.Rewards is [var first, ..] && calendar.ClaimedDayCount >= first)
                yield return (NotificationType.EventCalendarBonusRewardReminder, last.EndTime - now + HOUR + Reminder.SomeMinutes);
        }
    }

    public override IReadOnlyList<Exhibit> Exhibits => GiftCalendarExhibits.All;
}
