using Quillfern.Engine.Ui;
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
    /// <summary>Null while nobody sells it.</summary>
    public static Bargain? Of(PromotionMessageData promotion) => ShopManager.Instance.GetProductByPackageId(promotion.PackageId) is not { } product
        ? null
        : new(product, TextOf(promotion.Title), TextOf(promotion.Label), PictureOf(promotion), promotion.End, promotion);

    /// <inheritdoc cref="Of(PromotionMessageData)"/>
    public static Bargain? Of(OfferData offer) => ShopManager.Instance.GetProductByPackageId(offer.PackageId) is not { } product
        ? null
        : new(product, TextOf(offer.TitleLangKey), TextOf(offer.SubTitleLangKey), offer.ImageUrl, offer.EndTime);

    private static Text TextOf(string key) => key.Length > 0 ? Text.Key(key) : default;

    /// <summary>In the player's language, else in the first that everybody has.</summary>
    private static string PictureOf(PromotionMessageData promotion) =>
        (promotion.Pictures.FirstOrDefault(static picture => picture.LanguageKey.Contains($"[{LanguageManager.Instance.CurrentLanguageCode}", StringComparison.Ordinal))
        ?? promotion.Pictures.FirstOrDefault(static picture => picture.LanguageKey == PromoLocalized.DEFAULT))?.Url
        ?? promotion.LimitedAmount?.Picture?.TextureUrl ?? "";
}
