using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>The kinds of goods that are sold for play money. Despite the name, only chips and board money are currencies.</summary>
public enum ShopProductCurrencyType
{
    None,
    Chips,
    HalvestraMoney,
    Offer,
    Vault,
    Deal,
    Calendar,
    ScratchCoin,
    PaidRoll,
    SpinToken,
}

/// <summary>
/// A package with its price. It never changes: when the player reaches a new level, new products replace all old ones. A purchase that has
/// already begun delivers what the old product says.
/// </summary>
public sealed record ShopProduct
{
    /// <summary>Shown in place of a price that neither the store nor the server has sent.</summary>
    public const string NO_PRICE = "---";

    /// <summary>The kinds of packages, by words in their SKU. The first word that a SKU contains decides.</summary>
    private static readonly (string Word, ShopProductCurrencyType Type)[] m_SkuIdentifiers =
    [
        ("chips", ShopProductCurrencyType.Chips), ("halvestramoney", ShopProductCurrencyType.HalvestraMoney), ("offer", ShopProductCurrencyType.Offer),
        ("vault", ShopProductCurrencyType.Vault), ("deal", ShopProductCurrencyType.Deal), ("calendar", ShopProductCurrencyType.Calendar),
        ("test", ShopProductCurrencyType.Chips), ("scratchcoin", ShopProductCurrencyType.ScratchCoin), ("paidroll", ShopProductCurrencyType.PaidRoll),
        ("wheel", ShopProductCurrencyType.SpinToken),
    ];

    /// <param name="isOffer">Whether the package is offered to the player now. This counts more than its SKU.</param>
    public ShopProduct(PackageData package, StoreProduct? price, int level, bool isOffer = false)
    {
        (Package, Level, IsOffer) = (package, level, isOffer);
        (Cents, PriceString, CurrencyCode) = price is { Cents: > 0, PriceString.Length: > 0, Currency.Length: > 0 }
            ? (price.Cents, price.PriceString, price.Currency)
            : package is { Currency.Length: > 0, CurrencyPrice: > 0 }
            ? ((int)Math.Round(100 * package.CurrencyPrice), Prices.Write(package.CurrencyPrice, package.Currency), package.Currency)
            : (package.PriceInCents, package.DollarPrice.Length > 0 ? package.DollarPrice : NO_PRICE, "USD");
        CurrencyType = isOffer ? ShopProductCurrencyType.Offer : Array.Find(m_SkuIdentifiers, known => package.Sku.Contains(known.Word, StringComparison.Ordinal)).Type;
        // On other servers, the level decides only about the packs that the merchant always sells. Everything else has the amount for all levels.
        var isRaised = UserManager.Instance.Server.ReportsPurse || CurrencyType is ShopProductCurrencyType.Chips or ShopProductCurrencyType.HalvestraMoney;
        Contents = package.Contents(ItemManager.Instance.GetItemData, isRaised ? level : int.MaxValue);
        ProductAmount = Contents.FirstOrDefault() is { } first ? first.Type == Prize.ITEM ? first.Amount : first.Value : 0;
        BestValue = package.Items.Any(static part => ItemManager.Instance.GetItemData(part.ItemId) is { BestValue: true });
    }

    public PackageData Package { get; }
    public int PackageId => Package.PackageId;

    /// <summary>The player's level when this product was created.</summary>
    public int Level { get; }
    public ShopProductCurrencyType CurrencyType { get; }
    public bool IsOffer { get; }

    /// <summary>The price in hundredths. <see cref="PriceString"/> is the price as it is shown.</summary>
    public int Cents { get; }
    public string PriceString { get; }

    /// <summary>The code of the price's currency, such as "USD".</summary>
    public string CurrencyCode { get; }

    /// <summary>Exactly what the buyer gets.</summary>
    public IReadOnlyList<Prize> Contents { get; }

    /// <summary>The amount of the first item in the package.</summary>
    public long ProductAmount { get; }

    /// <summary>Returns how much of a currency is in the package.</summary>
    public long AmountOf(ShopProductCurrencyType type) => Contents
        .Where(prize => prize.Type == (type == ShopProductCurrencyType.HalvestraMoney ? Prize.BOARD_MONEY : Prize.CHIPS))
        .Sum(static prize => prize.Value);

    public bool BestValue { get; }
    public bool MostPopular { get; private init; }

    /// <summary>
    /// How much more the player gets for the money than in the smallest pack of this kind, in percent and steps of 5. 0 for anything but
    /// chips and board money.
    /// </summary>
    public int PercentageFree { get; private init; }

    /// <summary>The position among the packages of this kind, from 0 for the smallest.</summary>
    public int Place { get; private init; }

    /// <summary>The name on the bill.</summary>
    public Text Title => Package.Name.Length > 0 ? Text.Key(Package.Name) : Contents.Count > 0 ? Reward.Preview(Contents[0]).Type.Name : default;

    /// <summary>The name of the picture on the shelf.</summary>
    public string Picture => DownloadManager.DrawingOf(
        Package.ImageUrl,
        Contents.Count > 0 && Reward.Preview(Contents[0]).Type is { IsThing: true } thing ? thing.Picture
        : CurrencyType == ShopProductCurrencyType.HalvestraMoney ? $"shop/money_{Math.Min(Place + 1, 5)}" : $"shop/chips_{Math.Min(Place + 1, 7)}");

    internal ShopProduct With(int place, bool mostPopular, int percentageFree) =>
        this with { Place = place, MostPopular = mostPopular, PercentageFree = percentageFree };
}
