using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Shop;

namespace Quillfern.Server.Boardwalk;

/// <summary>A sale on certain days, when ten ruby dice cost half as much.</summary>
internal static class DiceSale
{
    /// <summary>The package at the reduced price. Players can buy it only during the sale.</summary>
    public static PackageData Package { get; } = new()
    {
        PackageId = 2241,
        Sku = "com.orvanesoft.quillfern.deal2241",
        DollarPrice = "6.49",
        DiscountPercentage = 100,
        Items = [new() { ItemId = ItemIds.RUBY_DICE, Amount = 10 }],
    };

    public static GameEventData Describe() => new() { Original = DicePacks.TEN_RUBY_DICE, Replacement = Package.PackageId };
}
