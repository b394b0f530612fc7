using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.GiftCalendar;

public sealed class GiftCalendarFeature : Feature
{
    public override void Begin()
    {
        _ = EventCalendarManager.Instance;
        ItemAction.Uses[ItemTags.HOUSE_KEY] = new(Text.Key("USE"), static _ =>
        {
            if (EventCalendarManager.Instance.EventCalendarData is not null) PopupManager.Instance.Show<EventCalendarPopup>();
            else PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("CALENDAR_FAILED_TITLE"), Message = Text.Key("CALENDAR_FAILED_MESSAGE") });
            return Task.CompletedTask;
        });
        Ways.Add(
            "show_event_calendar",
            static () => PopupManager.Instance.Show<EventCalendarPopup>(),
            static () => EventCalendarManager.Instance.EventCalendarData is not null);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new EventCalendarHUDButton(0.56f) { Place = HudPlace.Door }];
    public override IEnumerable<BaseHUDButton> AtTables => [new EventCalendarHUDButton(0.34f) { Place = HudPlace.Door }];

    public override IReadOnlyList<Exhibit> Exhibits => GiftCalendarExhibits.All;
}
