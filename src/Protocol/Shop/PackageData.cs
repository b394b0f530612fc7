using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>Something that the merchant sells, for one price.</summary>
public sealed class PackageData : HttpRecord
{
    public int PackageId;

    /// <summary>The key of the package's name; empty if the package is named by its contents.</summary>
    public string Name = "";

    /// <summary>The name of the package in the store. The words in it say what kind of package it is.</summary>
    public string Sku = "";

    public IReadOnlyList<ItemWithAmount> Items = [];

    /// <summary>The price with a decimal point, such as 4.99.</summary>
    public string DollarPrice = "";

    /// <summary>By how much the package was more expensive before, in percent of the price.</summary>
    public int DiscountPercentage;

    /// <summary>The address of the package's picture; empty for the picture of its place on the shelf.</summary>
    public string ImageUrl = "";

    /// <summary>The price in hundredths; 0 if it can't be read.</summary>
    public int PriceInCents =>
        decimal.TryParse(DollarPrice, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var price) ? (int)(price * 100) : 0;

    /// <summary>
    /// Returns exactly what the buyer gets. Client and server both use this method, so the goods that are shown are those that are paid
    /// out.
    /// </summary>
    /// <param name="find">Finds an item in the catalogue.</param>
    public IReadOnlyList<Prize> Contents(Func<long, ItemData?> find, int level) =>
    [
        .. from part in Items
           let item = find(part.ItemId)
           where item is not null
           select item.Type == ItemTypes.CURRENCY_PACK ? new Prize(item.CurrencyType, item.PayoutAt(level), part.Amount) : Prize.Item(item.ItemId, part.Amount),
    ];

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Int("packageId", PackageId);
        Name = keys.Text("name", Name);
        Sku = keys.Text("sku", Sku);
        Items = keys.List("itemListWithAmounts", Items);
        DollarPrice = keys.Text("dollarPrice", DollarPrice);
        DiscountPercentage = keys.Int("discountPercentage", DiscountPercentage);
        ImageUrl = keys.Text("imageUrl", ImageUrl, unless: "");
    }
}

/// <summary>A number of items of the same kind.</summary>
public sealed class ItemWithAmount : HttpRecord
{
    public int ItemId;
    public int Amount = 1;

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("id", ItemId);
        Amount = keys.Int("amount", Amount);
    }
}
