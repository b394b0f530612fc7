using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>One of the packs on the merchant's tray. The node's origin is on the cloth of the tray.</summary>
internal sealed class OutOfCurrencyItem : Node
{
    /// <param name="missing">How much the player lacks. This may be more than any pack contains.</param>
    /// <param name="isFirst">Whether this is the first pack: the smallest that is enough or, if none is, the largest.</param>
    /// <param name="isNext">Whether the price tag is highlighted, as the pack that the player should buy.</param>
    public OutOfCurrencyItem(ShopProduct product, long missing, bool isFirst, bool isNext, Action buy)
    {
        var isOffer = ShopManager.Instance.Offers.ContainsKey(product.PackageId);
        Add(new Image("fx/rays", 560) { Y = 130, Light = true, Tint = "#FFD27A", Alpha = isFirst || isOffer ? 0.6f : 0.25f });
        Add(new Image(product.Picture) { Size = new Vector2(380, 320), Pivot = Anchors.Bottom, Y = -26 });
        Add(new Frame("shop/ribbon")
        {
            Size = new Vector2(270, 60),
            Y = 330,
            Tint = isOffer ? ShopLooks.Hurried : isFirst ? "#F2C264" : "#E3B6FF",
            Content =
            {
                ShopLooks.Words(Text.Key(isOffer ? "LIMITED_TIME_DEAL"
                    : product.ProductAmount < missing ? "BEST_VALUE" : isFirst ? "JUST_ENOUGH" : "SOME_TO_SPARE"), TextLook.DarkBold, 28, 222, 52),
            },
        });
        var sum = ShopLooks.Sum(product, 50, 340);
        (sum.Name, sum.Y) = ("PackAmount", -76);
        Add(sum);
        var sticker = ShopLooks.Sticker(product, 118);
        sticker.Position = new Vector2(138, 204);
        Add(sticker);
        var tag = new PriceTag(product.PriceString, buy, new Box(-150, -60, 300, 340))
        { Name = $"Buy{product.PackageId}", Pivot = Anchors.Top, Y = -117, Scale = new Vector2(1.3f) };
        tag.IsAffordable = ShopManager.Instance.CanPay(product);
        if (isNext) tag.Paint("shop/price_orange");
        if (isOffer) Add(new OfferClock(product, TextLook.Light, 30) { Y = 282 });
        Add(tag);
    }

    /// <summary>
    /// Returns the one or two packs that are offered to a player who lacks an amount. The first is the smallest pack that is enough or, if
    /// none is, the largest. The second is an offer that contains at least as much as the first pack. Without such an offer, it is the pack
    /// at the price that the player usually pays, if that is higher, or else the next larger pack.
    /// </summary>
    public static IReadOnlyList<ShopProduct> PacksFor(ShopProductCurrencyType type, long missing)
    {
        var shop = ShopManager.Instance;
        if ((shop.GetProductByMinimumRequired(type, missing) ?? shop.GetProductList(type).LastOrDefault()) is not { } first) return [];
        if (shop.ShopProductList.FirstOrDefault(pack => shop.Offers.ContainsKey(pack.PackageId) && pack.AmountOf(type) >= first.ProductAmount)
            is { } offer) return [first, offer];
        var usual = shop.GetProductList(type).FirstOrDefault(product => product.Cents >= shop.ComfortPrice);
        var second = usual is not null && usual.Cents > first.Cents ? usual : shop.GetProductByMinimumRequired(type, missing, indexOffset: 1);
        return second is null ? [first] : [first, second];
    }
}
