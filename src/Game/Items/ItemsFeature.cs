namespace Quillfern.Game.Items;

public sealed class ItemsFeature : Feature
{
    public override void Begin()
    {
        _ = ItemManager.Instance;
        _ = AvatarManager.Instance;
    }
}
