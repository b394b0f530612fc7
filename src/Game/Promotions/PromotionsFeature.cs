using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.Game.Vault;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>The merchant's special offers for a limited time, which stand on his cart. The shop has what he always sells.</summary>
public sealed class PromotionsFeature : Feature
{
    public override void Begin()
    {
        PromotionMessageManager.Instance.Actions["OPEN_SHOP"] = static () => PopupManager.Instance.Show(new ShopVisit());
        PromotionMessageManager.Instance.Actions[PromotionSign.OPEN_VAULT] = PopupManager.Instance.Show<VaultPopup>;
        DealManager.Instance.Kinds[PanelType.MESSAGE_PROMO] = PromoMessage.Make;
        DealManager.Instance.Kinds[PanelType.LIMITED_AMOUNT] = LimitedOffer.Make;
        DealManager.Instance.Kinds[PanelType.BUY_1_OR_BUY_ALL] = OneOrAll.Make;
        _ = OfferManager.Instance;
        Destinations.Add(
            "show_deals", static () => DealManager.Instance.ShowDeals(DealPass.Article), static () => DealManager.Instance.HasDeals(DealPass.Article));
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
    [
        new DealButton { Place = HudPlace.Cart, Greeting = Text.Key("NEW_CART") },
        new CurrencyOfferLabel(ShopProductCurrencyType.Chips) { Place = HudPlace.FreeChips },
        new CurrencyOfferLabel(ShopProductCurrencyType.HalvestraMoney) { Place = HudPlace.FreeBoardMoney },
    ];

    public override IEnumerable<BaseHUDButton> AtTables => [new DealButton(isAtTable: true) { Place = HudPlace.Cart }];

    public override IReadOnlyList<Exhibit> Exhibits => PromotionsExhibits.All;
}
