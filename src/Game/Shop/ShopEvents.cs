using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

public static class ShopEvents
{
    /// <summary>The shelves are filled, for the first time or anew.</summary>
    public static readonly Event OnAllDataHandledPackagesLoaded = new();

    /// <summary>An offer has come or gone.</summary>
    public static readonly Event OnOffersChanged = new();

    /// <summary>The store hasn't opened, so nothing can be bought.</summary>
    public static readonly Event OnShopInitializeFailed = new();

    /// <summary>The player has more play money than before, or less.</summary>
    public static readonly Event OnPurseChanged = new();

    /// <summary>Goods have been handed over, also such as were paid earlier.</summary>
    public static readonly Event<PaymentLogged> OnTransactionCompleted = new();
}
