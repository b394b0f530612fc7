using Quillfern.Game.News;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Game.Vault;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

public sealed class PromotionsFeature : Feature
{
    public override void Begin()
    {
        PromotionMessageManager.Instance.Actions["OPEN_SHOP"] = static () => PopupManager.Instance.Show(new ShopVisit());
        PromotionMessageManager.Instance.Actions["OPEN_VAULT_POPUP"] = PopupManager.Instance.Show<VaultPopup>;
        DealManager.Instance.Kinds[PanelType.MESSAGE_PROMO] = PromoMessage.Make;
        Ways.Add("show_deals", static () => DealManager.Instance.ShowDeals());
    }
}
