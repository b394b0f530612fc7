using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>What somebody wants to buy, as he saw it.</summary>
/// <param name="Level">The player's, on which the contents of some packages depend.</param>
/// <param name="PaymentPoint">Where in the game he found it.</param>
public sealed record PurchaseRequestData(PackageData Package, int Level, string PaymentPoint);

/// <summary>Why a purchase has brought nothing, so far.</summary>
public enum PurchaseFailedReason
{
    UserCanceled,

    /// <summary>The store was never reached: nothing is paid.</summary>
    NoInternet,
    Error,
    DuplicateTransaction,

    /// <summary>The goods may be paid, and nobody knows yet. Then they come by themselves.</summary>
    ProcessingPurchases,
    TooLittleMoney,
    Blocked,
}

/// <param name="Delivery">What the server has handed over; null when it hasn't.</param>
public sealed record PurchaseResult(PaymentLogged? Delivery, PurchaseFailedReason Reason = default);
