using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

public static class ShopEvents
{
    /// <summary>The shelves are filled, for the first time or anew.</summary>
    public static Action? OnAllDataHandledPackagesLoaded;

    /// <summary>An offer has come or gone.</summary>
    public static Action? OnOffersChanged;

    /// <summary>The store hasn't opened, so nothing can be bought.</summary>
    public static Action? OnShopInitializeFailed;

    /// <summary>The player has more play money than before, or less.</summary>
    public static Action? OnPurseChanged;

    /// <summary>Goods have been handed over, also such as were paid earlier.</summary>
    public static Action<PaymentLogged>? OnTransactionCompleted;
}
