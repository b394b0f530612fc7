using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.GiftCalendar;

/// <summary>The lane of the gift calendar, which covers the whole window.</summary>
public sealed class EventCalendarPopup : BasePopup
{
    public override bool FullScreenPopup => true;

    protected override Node Build() => new GiftLane(Hide);

    /// <summary>Ends the show of a door that has just been opened.</summary>
    protected override void ReadOn() => Find<OpenedDoor>().FirstOrDefault()?.GoOn();
}
