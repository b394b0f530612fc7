using Quillfern.Engine;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <param name="Tab">The tab to open: chips or board money. Null for the tab that was open last.</param>
public sealed record ShopVisit(ShopProductCurrencyType? Tab = null) : IPopupArguments<ShopPopup>;

/// <summary>The shop, drawn as the merchant's cart. A press on one of the counters above it opens the tab with that currency.</summary>
public sealed class ShopPopup : BasePopup<ShopVisit>
{
    private MerchantCart? m_Cart;

    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => true;

    protected override Node Build() =>
        new Stand(1780) { Content = { (m_Cart = new MerchantCart(Arguments.Tab ?? m_Cart?.Tab ?? ShopProductCurrencyType.Chips, Hide)) } };

    protected override void OnShown()
    {
        Hear(HUDEvents.OnChipsHUDButtonClicked, TurnToChips);
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, TurnToMoney);
        Hear(PopupEvents.OnPopupOpened, MakeWay);
        Hear(PopupEvents.OnCurrentOpenPopupUpdated, MakeWay);
        Hear(ShopEvents.OnShopInitializeFailed, GiveUp);
        // The purse may have grown over midnight.
        _ = ShopManager.Instance.Refresh();
    }

    private void TurnToChips() => m_Cart?.Open(ShopProductCurrencyType.Chips);
    private void TurnToMoney() => m_Cart?.Open(ShopProductCurrencyType.HalvestraMoney);

    /// <summary>Hides the merchant at the cart while a popup over it shows him, too.</summary>
    private void MakeWay(BasePopup? top) =>
        m_Cart?.IsMerchantAway = top is not null && top != this && top.Find<Mascot>().Any(static host => host.Name == "merchant");

    private void GiveUp()
    {
        if (ShopManager.Instance.IsShopReady) return;
        Hide();
        PurchaseFailures.TellClosed();
    }
}
