using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>A tab under the counter of the chips, as long as there is an offer of them. When some wait for nothing, theirs hangs there.</summary>
public sealed class CurrencyOfferLabel : BaseHUDButton
{
    private readonly Node m_Time = new();

    public CurrencyOfferLabel()
    {
        (Name, Size) = ("OfferLabel", new Vector2(170, 50));
        Face.Add(new Frame("ui/tag") { Size = Size, Tint = ShopLooks.Hurried });
        Face.Add(m_Time);
        // Also while it is hidden.
        ShopEvents.OnOffersChanged += Refresh;
        FreeBonusEvents.OnStatusUpdated += Refresh;
        DestroyToken.Register(() =>
        {
            ShopEvents.OnOffersChanged -= Refresh;
            FreeBonusEvents.OnStatusUpdated -= Refresh;
        });
        Refresh();
    }

    protected override void OnClick() => PopupManager.Instance.Show(new ShopVisit());

    private void Refresh()
    {
        var offer = ShopManager.Instance.OffersOf(ShopProductCurrencyType.Chips).MinBy(static offer => ShopManager.Instance.Offers[offer.PackageId]);
        m_Time.Clear();
        if (offer is not null) m_Time.Add(new OfferClock(offer, TextLook.DarkBold, 23));
        if (offer is null || FreeBonusManager.Instance.CanClaimFreeBonus(FreeBonusChannel.Chips)) Hide();
        else Show();
    }
}
