using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Makes products from packages: sorts each kind by amount and compares its packages with the smallest one.</summary>
internal static class ShopShelves
{
    /// <summary>
    /// If there are more packs of chips than <see cref="CHIPS_MINIMUM_PRODUCT"/>, the pack with the index
    /// <see cref="CHIPS_MOST_POPULAR_INDEX"/> is called the most popular. Otherwise, the third last pack is.
    /// </summary>
    private const int CHIPS_MINIMUM_PRODUCT = 6, CHIPS_MOST_POPULAR_INDEX = 4;
    private const int HMONEY_MINIMUM_PRODUCT = 5, HMONEY_MOST_POPULAR_INDEX = 3;
    private const int MINIMUM_MOST_POPULAR_POSITION = 3;

    /// <param name="isOffer">Whether the package with an id is offered to the player.</param>
    public static IReadOnlyList<ShopProduct> Fill(
        IEnumerable<PackageData> packages, IReadOnlyList<StoreProduct> prices, int level, Func<int, bool> isOffer) =>
    [
        .. packages.DistinctBy(static package => package.PackageId)
            .Select(package => new ShopProduct(package, prices.FirstOrDefault(price => price.Sku == package.Sku), level, isOffer(package.PackageId)))
            // Leave out packages with items that aren't in the catalogue, since players couldn't see everything that they get.
            .Where(static product => product.Contents.Count > 0 && product.Contents.Count >= product.Package.Items.Count)
            .GroupBy(static product => product.CurrencyType)
            .SelectMany(static kind => Compare([.. kind.OrderBy(static product => product.ProductAmount)])),
    ];

    /// <summary>
    /// Returns by how many percent a pack contains more than the smallest pack would for its price, in steps of 5. The ratio of the prices
    /// is cut to one decimal.
    /// </summary>
    internal static int GetPercentageFree(float basePrice, long baseAmount, float price, long amount)
    {
        if (basePrice <= 0) return 0;
        var expected = (long)(MathF.Floor(price / basePrice * 10) / 10 * baseAmount);
        if (expected <= 0) return 0;
        var extra = Math.Max(0, amount - expected);
        return 5 * (int)MathF.Round(extra * 100f / expected / 5);
    }

    private static IEnumerable<ShopProduct> Compare(ShopProduct[] products)
    {
        int? popular = products[0].CurrencyType switch
        {
            ShopProductCurrencyType.Chips => MostPopularOf(products.Length, CHIPS_MINIMUM_PRODUCT, CHIPS_MOST_POPULAR_INDEX),
            ShopProductCurrencyType.HalvestraMoney => MostPopularOf(products.Length, HMONEY_MINIMUM_PRODUCT, HMONEY_MOST_POPULAR_INDEX),
            _ => null,
        };
        return products.Select((product, i) => product.With(
            i, i == popular, popular is null
                ? 0 : GetPercentageFree(products[0].Cents / 100f, products[0].ProductAmount, product.Cents / 100f, product.ProductAmount)));
    }

    private static int MostPopularOf(int count, int minimum, int index) => count > minimum ? index : count - MINIMUM_MOST_POPULAR_POSITION;
}
