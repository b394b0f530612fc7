using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;

namespace Quillfern.Game.Shop;

/// <summary>A pack on the shelf, with its price.</summary>
internal sealed class ShopItem : ShelfItem
{
    private const float TAG = -56;

    /// <summary>
    /// If an item's place on the shelf is narrower than this, its sticker is smaller. Otherwise the sticker would cover the neighbour's
    /// ribbon.
    /// </summary>
    private const float TIGHT = 250;

    private static readonly Colour m_Best = "#F2C264", m_Popular = "#E3B6FF";

    private readonly ShopProduct m_Product;
    private readonly PriceTag m_Tag;

    private readonly bool m_IsOffer, m_IsMoney;

    /// <param name="tab">The shop's tab in which the item is: chips or board money.</param>
    /// <param name="room">The width of the item's place on the shelf.</param>
    public ShopItem(ShopProduct product, ShopProductCurrencyType tab, float room, Action press)
    {
        (m_Product, m_IsOffer) = (product, ShopManager.Instance.Offers.ContainsKey(product.PackageId));
        var isMoney = m_IsMoney = tab == ShopProductCurrencyType.HalvestraMoney;
        var ribbon = product.BestValue ? Text.Key("BEST_VALUE") : product.MostPopular ? Text.Key("MOST_POPULAR") : default;
        Add(new Image("fx/glow", 330) { Y = 74, Light = true, Tint = "#FFB84A", Alpha = ribbon.IsEmpty ? 0.18f : 0.5f });
        Add(new Image(product.Picture, isMoney ? 224 : 206) { Pivot = Anchors.Bottom, Y = -14 });
        var sum = ShopLooks.Sum(product, 38, 250);
        sum.Y = -39;
        Add(sum);
        var isTight = room < TIGHT;
        var sticker = ShopLooks.Sticker(product, isTight ? 80 : 92);
        sticker.Position = new Vector2(isTight ? 84 : 98, 118);
        Add(sticker);
        // The ribbon is beside this item's sticker, and must not reach the neighbour's.
        var width = Math.Min(204, room - 70);
        if (m_IsOffer || !ribbon.IsEmpty)
            Add(new Frame("shop/ribbon")
            {
                Size = new Vector2(width, 48),
                Position = new Vector2(56 - width / 2, 140),
                Tint = m_IsOffer ? ShopLooks.Hurried : product.BestValue ? m_Best : m_Popular,
                Content =
                {
                    m_IsOffer
                        ? new OfferClock(product, TextLook.DarkBold, width / 8)
                        : ShopLooks.Words(ribbon, TextLook.DarkBold, width / 9.6f, width - 30, 46),
                },
            });
        // The whole item can be pressed, not only the tag. On the lower shelf, this place ends below the tags of the upper one.
        var place = Math.Min(250, room);
        Add(m_Tag = new PriceTag(product.PriceString, press, new Box(-place / 2, TAG, place, 240))
        { Name = $"Buy{product.PackageId}", Pivot = Anchors.Top, Y = TAG });
        Show(ShopManager.Instance.Purse?.Cents ?? 0);
    }

    protected override Node Tag => m_Tag;

    private bool IsNext => m_IsOffer || m_Product.MostPopular && ShopManager.Instance.Offers.Count == 0;

    /// <summary>
    /// Makes the price pale if the player can't afford it. Otherwise, the price is highlighted for an offer or, while there are no offers,
    /// for the most popular pack. No price is highlighted while a free gift is ready.
    /// </summary>
    public void Show(int purse)
    {
        var isAffordable = m_Tag.IsAffordable = m_Product.Cents <= purse;
        var gift = m_IsMoney ? FreeBonusChannel.HalvestraMoney : FreeBonusChannel.Chips;
        m_Tag.Paint(isAffordable && IsNext && !FreeBonusManager.Instance.CanClaimFreeBonus(gift) ? "shop/price_orange" : "shop/price_naked");
    }
}
