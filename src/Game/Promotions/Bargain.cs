using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Shop;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>One package on a painted board, for a while.</summary>
/// <param name="Words">A sentence under its title.</param>
/// <param name="Picture">An address that <c>DownloadManager</c> knows.</param>
/// <param name="Promotion">Null for an offer.</param>
public sealed record Bargain(ShopProduct Product, Text Title, Text Words, string Picture, long EndsAt, PromotionMessageData? Promotion = null)
{
    /// <summary>Null while nobody sells the package.</summary>
    public static Bargain? Of(PromotionMessageData promotion) => ShopManager.Instance.GetProductByPackageId(promotion.PackageId) is not { } product
        ? null
        : new(product, TextOf(promotion.Title), TextOf(promotion.Sign.Label), PictureOf(promotion), EndOf(promotion), promotion);

    /// <inheritdoc cref="Of(PromotionMessageData)"/>
    public static Bargain? Of(OfferData offer) => ShopManager.Instance.GetProductByPackageId(offer.PackageId) is not { } product
        ? null
        : new(product, TextOf(offer.TitleLangKey), TextOf(offer.SubTitleLangKey), offer.ImageUrl, offer.EndTime);

    /// <param name="paymentPoint">Where the player has found it.</param>
    /// <returns>Whether he has got it.</returns>
    public Task<bool> Buy(string paymentPoint) => ShopManager.Instance.PurchaseProduct(Product, paymentPoint);

    /// <summary>Who sees the bargain for the first time has his whole time before him.</summary>
    private static long EndOf(PromotionMessageData promotion) => promotion is { HasOwnTime: true, Cooldown: 0 }
        ? Math.Min(promotion.EndTime, TimeManager.Instance.GetLongServerTimeSeconds() + promotion.Duration)
        : promotion.End;

    /// <summary>The picture in the player's language, if there is one.</summary>
    internal static PromoLocalized? OwnPictureOf(PromotionMessageData promotion) =>
        promotion.Sign.Pictures.FirstOrDefault(static picture =>
            picture.LanguageKey.Contains($"[{LanguageManager.Instance.CurrentLanguageCode}", StringComparison.Ordinal));

    private static Text TextOf(string key) => key.Length > 0 ? Text.Key(key) : default;

    /// <summary>The picture in the player's language, else the one for everybody.</summary>
    private static string PictureOf(PromotionMessageData promotion) =>
        (OwnPictureOf(promotion) ?? promotion.Sign.Pictures.FirstOrDefault(static picture => picture.LanguageKey == PromoLocalized.DEFAULT))?.Url
        ?? promotion.LimitedAmount?.Picture?.TextureUrl
        ?? "";
}
