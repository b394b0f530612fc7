namespace Quillfern.Game.Calendar;

public sealed class CalendarFeature : Feature
{
    public override void Begin() => _ = GameEventsManager.Instance;
}
