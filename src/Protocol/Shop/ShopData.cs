using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>The part of the game data about the merchant's shop.</summary>
public sealed class ShopData : HttpRecord
{
    public IReadOnlyList<PackageData> Packages = [];

    /// <inheritdoc cref="PaidGoods.ComfortPrice"/>
    public string ComfortPrice = "", HighestPricePoint = "";

    protected override void Fields(JsonKeys keys)
    {
        // The game doesn't need this list, since each package contains its name in the store.
        keys.Texts("skuList", [.. Packages.Select(static package => package.Sku)]);
        Packages = keys.List("packageList", Packages);
        ComfortPrice = keys.Text("comfortPrice", ComfortPrice);
        HighestPricePoint = keys.Text("highestPricePoint", HighestPricePoint);
    }
}
