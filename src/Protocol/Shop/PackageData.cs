using System.Globalization;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>Something that the merchant sells, for one price.</summary>
public sealed class PackageData : HttpRecord
{
    public int PackageId;

    /// <summary>A text key, or empty for what is called by its contents.</summary>
    public string Name = "";

    /// <summary>By which the store knows it. Its words tell what kind of thing it is.</summary>
    public string Sku = "";

    public IReadOnlyList<ItemWithAmount> Items = [];

    /// <summary>With a point, such as 4.99.</summary>
    public string DollarPrice = "";

    /// <summary>By how much the package was dearer before, in percent of the price.</summary>
    public int DiscountPercentage;

    /// <summary>The picture, as <c>DownloadManager</c> knows it. Empty for that of its place on the shelf.</summary>
    public string ImageUrl = "";

    /// <summary>In hundredths; 0 when there is none that can be read.</summary>
    public int PriceInCents =>
        decimal.TryParse(DollarPrice, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var price) ? (int)(price * 100) : 0;

    /// <summary>Exactly what the package's buyer gets. Both sides work it out here: what is shown is what is paid.</summary>
    /// <param name="find">Knows the catalogue of things.</param>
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

/// <summary>So many of one thing.</summary>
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
