using Quillfern.Engine;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The lane of the gift calendar, which covers the whole window.</summary>
public sealed class EventCalendarPopup : BasePopup, IInsidePlace
{
    public override PopupKind Kind => PopupKind.Screen;
    public override bool AnimateMenu => true;
    public HudPlace Inside => HudPlace.Door;

    protected override Node Build() => new GiftLane(Hide);
}
