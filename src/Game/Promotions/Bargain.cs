using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>A package that is sold on a painted board for a limited time.</summary>
/// <param name="Words">The sentence under the title.</param>
/// <param name="Picture">The address of the picture, as <see cref="GameBase.Net.Pictures.DownloadManager"/> knows it.</param>
/// <param name="Promotion">The promotion to which the bargain belongs; null for an offer.</param>
public sealed record Bargain(ShopProduct Product, Text Title, Text Words, string Picture, long EndsAt, PromotionMessageData? Promotion = null)
{
    /// <summary>Creates the bargain, or returns null while its package isn't sold.</summary>
    public static Bargain? Of(PromotionMessageData promotion) => ShopManager.Instance.GetProductByPackageId(promotion.PackageId) is not { } product
        ? null
        // On some servers, only the picture has a title.
        : new(product, promotion.Title.Length > 0 ? TextOf(promotion.Title) : product.Title, TextOf(promotion.Sign.Label), PictureOf(promotion),
            EndOf(promotion), promotion);

    /// <inheritdoc cref="Of(PromotionMessageData)"/>
    public static Bargain? Of(OfferData offer) => ShopManager.Instance.GetProductByPackageId(offer.PackageId) is not { } product
        ? null
        : new(product, TextOf(offer.TitleLangKey, offer.Title), TextOf(offer.SubTitleLangKey, offer.SubTitle), offer.ImageUrl, offer.EndTime);

    /// <param name="paymentPoint">The place in the game where the player has found the bargain.</param>
    /// <returns>Whether the player has got the goods.</returns>
    public Task<bool> Buy(string paymentPoint) => ShopManager.Instance.PurchaseProduct(Product, paymentPoint);

    /// <summary>
    /// Returns when the bargain ends, in server seconds. Some promotions end a set time after the player has first seen them. If the player
    /// hasn't seen this promotion yet, that time begins now.
    /// </summary>
    private static long EndOf(PromotionMessageData promotion) => promotion is { HasOwnTime: true, Cooldown: 0 }
        ? Math.Min(promotion.EndTime, TimeManager.Instance.GetLongServerTimeSeconds() + promotion.Duration)
        : promotion.End;

    /// <summary>Returns the picture in the player's language, or null.</summary>
    internal static PromoLocalized? OwnPictureOf(PromotionMessageData promotion) =>
        promotion.Sign.Pictures.FirstOrDefault(static picture =>
            picture.LanguageKey.Contains($"[{LanguageManager.Instance.CurrentLanguageCode}", StringComparison.Ordinal));

    /// <param name="otherwise">The text to use if there is no key, or none that this version of the game knows.</param>
    private static Text TextOf(string key, string otherwise = "") =>
        otherwise.Length == 0 || LanguageManager.Instance.Knows(key) ? Text.Key(key) : otherwise;

    /// <summary>
    /// Returns the picture in the player's language or, if there is none, the one for everybody. Without either, returns the picture of the
    /// limited package. Empty if there is none.
    /// </summary>
    internal static string PictureOf(PromotionMessageData promotion) =>
        (OwnPictureOf(promotion) ?? promotion.Sign.Pictures.FirstOrDefault(static picture => picture.LanguageKey == PromoLocalized.DEFAULT))?.Url
        ?? promotion.LimitedAmount?.Picture?.TextureUrl
        ?? "";
}
