using Quillfern.Engine.Gallery;

namespace Quillfern.Game.Shop;

public sealed class ShopFeature : Feature
{
    public override void Begin() => _ = ShopManager.Instance;

    public override IReadOnlyList<Exhibit> Exhibits => ShopExhibits.All;
}
