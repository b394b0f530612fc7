namespace Quillfern.Game.Standing;

public sealed class StandingFeature : Feature
{
    public override void Begin()
    {
        _ = StandingManager.Instance;
        _ = NewDay.Instance;
    }
}
