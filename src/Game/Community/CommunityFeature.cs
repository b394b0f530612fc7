namespace Quillfern.Game.Community;

public sealed class CommunityFeature : Feature
{
    public override void Begin() => _ = CommunityManager.Instance;
}
