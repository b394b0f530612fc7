namespace Quillfern.GameBase.Calendar;

/// <summary>The list of events that last for a limited time, such as hunts and parties. Other features show them.</summary>
public sealed class CalendarFeature : Feature
{
    public override void Begin() => _ = GameEventsManager.Instance;
}
