using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The merchant's shop, where players buy chips and more with play money, and his card with a stamp for each purchase.</summary>
public sealed class ShopFeature : Feature
{
    public override void Begin()
    {
        _ = ShopManager.Instance;
        _ = StampCardManager.Instance;
        OrderLetters.AddTo(ServerNotices.Instance);
        Destinations.Add("show_shop", static () => PopupManager.Instance.Show(new ShopVisit()));
    }

    /// <summary>Leads to the shop from tables where the counters that usually do so are hidden.</summary>
    public override IEnumerable<HamburgerEntry> InMenu =>
    [
        new("village/cart", Text.Key("MERCHANTS_CART"), static () => PopupManager.Instance.Show(new ShopVisit()))
        { IsThere = static () => TableTools.LacksShop && GamesController.Instance.Active is { Tournament.IsTutorial: false } },
    ];

    public override IReadOnlyList<Exhibit> Exhibits => ShopExhibits.All;
}
