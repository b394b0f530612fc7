using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.GiftCalendar;

public sealed class GiftCalendarFeature : Feature
{
    public override void Begin() => _ = EventCalendarManager.Instance;

    public override IEnumerable<BaseHUDButton> InLobby => [new EventCalendarHUDButton(0.56f) { Place = HudPlace.Door }];
    public override IEnumerable<BaseHUDButton> AtTables => [new EventCalendarHUDButton(0.42f) { Place = HudPlace.Door }];

    public override IReadOnlyList<Exhibit> Exhibits => GiftCalendarExhibits.All;
}
