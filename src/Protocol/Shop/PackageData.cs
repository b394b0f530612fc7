using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>A package of items that the merchant sells.</summary>
public sealed class PackageData : HttpRecord
{
    public int PackageId;

    /// <summary>The key of the package's name; empty if the client names the package after its contents.</summary>
    public string Name = "";

    /// <summary>The package's name in the store. The words in this name say what kind of package it is.</summary>
    public string Sku = "";

    public IReadOnlyList<ItemWithAmount> Items = [];

    /// <summary>The price with a decimal point, such as 4.99.</summary>
    public string DollarPrice = "";

    /// <summary>How much more the package cost before, in percent of its present price.</summary>
    public int DiscountPercentage;

    /// <summary>The address of the package's picture; empty if the picture depends only on the package's place on the shelf.</summary>
    public string ImageUrl = "";

    /// <summary>
    /// The price in the currency of the player's country, with the code of that currency. Shown if the store names no price. Empty and 0 if
    /// there is none.
    /// </summary>
    public string Currency = "";
    public double CurrencyPrice;

    /// <summary>Whether the package is for tests, and shown only to developers.</summary>
    public bool IsTest => Sku.Contains("test", StringComparison.Ordinal);

    /// <summary>The price in hundredths; 0 if it can't be read.</summary>
    public int PriceInCents =>
        decimal.TryParse(DollarPrice, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var price) ? (int)(price * 100) : 0;

    /// <summary>
    /// Returns exactly what the buyer gets, apart from the extra chips for paying in the browser. Client and server both use this method,
    /// so players get what they have seen.
    /// </summary>
    /// <param name="find">Finds an item in the catalogue by its number. Null if there is no such item.</param>
    public IReadOnlyList<Prize> Contents(Func<long, ItemData?> find, int level) =>
    [
        .. from part in Items
           let item = find(part.ItemId)
           where item is not null
           select item.PrizeFor(level, part.Amount),
    ];

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Int("packageId", PackageId);
        Name = keys.Text("name", Name);
        Sku = keys.Text("sku", Sku);
        // An offer may list its items only by their numbers.
        var items = keys.Ints("itemList", [.. Items.SelectMany(static part => Enumerable.Repeat(part.ItemId, part.Amount))]);
        Items = keys.List("itemListWithAmounts", Items);
        if (Items.Count == 0) Items = [.. items.Select(static item => new ItemWithAmount { ItemId = item })];
        DollarPrice = keys.Text("dollarPrice", DollarPrice);
        // Some clients work out by this price how much a pack brings for the money.
        keys.Text("currencyPrice", DollarPrice);
        DiscountPercentage = keys.Int("discountPercentage", DiscountPercentage);
        ImageUrl = keys.Text("imageUrl", ImageUrl, unless: "");
        Currency = keys.Text("currency", Currency, unless: "");
        CurrencyPrice = keys.Double("currencyPriceFloat", CurrencyPrice, unless: 0);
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
