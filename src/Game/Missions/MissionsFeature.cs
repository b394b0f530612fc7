namespace Quillfern.Game.Missions;

public sealed class MissionsFeature : Feature
{
    public override void Begin() => _ = MissionCollectionManager.Instance;
}
