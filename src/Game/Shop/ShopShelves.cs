using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Writes the price tags: orders the packages of each kind and compares them with the smallest.</summary>
internal static class ShopShelves
{
    /// <summary>Of more than so many packs, this one counts as the most popular; of fewer, the third last.</summary>
    private const int CHIPS_MINIMUM_PRODUCT = 6, CHIPS_MOST_POPULAR_INDEX = 4;
    private const int HMONEY_MINIMUM_PRODUCT = 5, HMONEY_MOST_POPULAR_INDEX = 3;
    private const int MINIMUM_MOST_POPULAR_POSITION = 3;

    public static IReadOnlyList<ShopProduct> Fill(IEnumerable<PackageData> packages, IReadOnlyList<StoreProduct> prices, int level) =>
    [
        .. packages.DistinctBy(static package => package.PackageId)
            .Select(package => new ShopProduct(package, prices.FirstOrDefault(price => price.Sku == package.Sku), level))
            // What it holds isn't in the catalogue: there is nothing to sell.
            .Where(static product => product.Contents.Count > 0)
            .GroupBy(static product => product.CurrencyType)
            .SelectMany(static kind => Compare([.. kind.OrderBy(static product => product.ProductAmount)])),
    ];

    /// <summary>The price ratio is cut to one digit, and what a pack has beyond it is told in steps of 5 percent.</summary>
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
