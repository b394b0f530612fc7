using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Notices;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop;

public sealed class ShopFeature : Feature
{
    public override void Begin()
    {
        _ = ShopManager.Instance;
        _ = StampCardManager.Instance;
        OrderLetters.AddTo(ServerNotices.Instance);
        Destinations.Add("show_shop", static () => PopupManager.Instance.Show(new ShopVisit()));
    }

    public override IReadOnlyList<Exhibit> Exhibits => ShopExhibits.All;
}
