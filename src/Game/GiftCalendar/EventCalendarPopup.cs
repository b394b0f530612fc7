using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The lane of the gift calendar, which covers the whole window.</summary>
public sealed class EventCalendarPopup : BasePopup
{
    public override bool FullScreenPopup => true;

    protected override Node Build() => new GiftLane(Hide);
}
