using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

public static class ShopEvents
{
    /// <summary>Raised when the products are ready, for the first time or with new contents.</summary>
    public static readonly Event OnAllDataHandledPackagesLoaded = new();

    /// <summary>Raised when an offer has begun or ended.</summary>
    public static readonly Event OnOffersChanged = new();

    /// <summary>Raised when the store hasn't answered. If it wasn't open before, nothing can be bought.</summary>
    public static readonly Event OnShopInitializeFailed = new();

    /// <summary>Raised when the amount of play money may have changed.</summary>
    public static readonly Event OnPurseChanged = new();

    /// <summary>Raised when goods have been handed over, even if they were paid for earlier.</summary>
    public static readonly Event<PaymentLogged> OnTransactionCompleted = new();

    /// <summary>Raised when the player goes from the stamp card to the shop.</summary>
    public static readonly Event OnLedToShop = new();
}
