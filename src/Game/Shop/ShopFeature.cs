using Quillfern.Engine.Gallery;
using Quillfern.Game.Notices;
using Quillfern.Game.Shop.Stamps;

namespace Quillfern.Game.Shop;

public sealed class ShopFeature : Feature
{
    public override void Begin()
    {
        _ = ShopManager.Instance;
        _ = StampCardManager.Instance;
        OrderLetters.AddTo(ServerNotices.Instance);
    }

    public override IReadOnlyList<Exhibit> Exhibits => ShopExhibits.All;
}
