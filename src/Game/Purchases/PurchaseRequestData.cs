using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>What the player wants to buy.</summary>
/// <param name="Level">The player's level when they saw the package. The contents of some packages depend on it.</param>
/// <param name="PaymentPoint">The place in the game where the player found the package.</param>
public sealed record PurchaseRequestData(PackageData Package, int Level, string PaymentPoint);

/// <summary>Why a purchase has brought no goods, or none yet.</summary>
public enum PurchaseFailedReason
{
    UserCanceled,

    /// <summary>The store couldn't be reached, has refused the request or has no record of it. Nothing has been paid.</summary>
    NoInternet,
    Error,
    DuplicateTransaction,

    /// <summary>It isn't known yet whether the payment has succeeded. If it has, the goods arrive later.</summary>
    ProcessingPurchases,
    TooLittleMoney,
    Blocked,
}

/// <param name="Delivery">The goods that the server has handed over, or null.</param>
public sealed record PurchaseResult(PaymentLogged? Delivery, PurchaseFailedReason Reason = default);
