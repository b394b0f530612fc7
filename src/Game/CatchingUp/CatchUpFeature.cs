namespace Quillfern.Game.CatchingUp;

public sealed class CatchUpFeature : Feature
{
    public override void Begin()
    {
        _ = CatchUpManager.Instance;
        _ = NewDay.Instance;
        _ = WelcomeBack.Instance;
    }
}
