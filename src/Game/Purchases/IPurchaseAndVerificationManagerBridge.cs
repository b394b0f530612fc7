using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>What purchases need from the rest of the game.</summary>
public interface IPurchaseAndVerificationManagerBridge
{
    /// <summary>The platform on which this game was sold, which decides on the store.</summary>
    string DistributionPlatform { get; }

    /// <summary>Whether the server sells nothing to this player.</summary>
    bool PaymentsBlocked { get; }

    /// <summary>Reports to the game's server how far a purchase has come. Returns null if the server doesn't answer or refuses.</summary>
    Task<PaymentLogged?> LogPurchase(LogPayment payment);

    /// <summary>Called when a payment begins and when it ends. During a payment, the game doesn't restart by itself.</summary>
    void PurchaseMode(bool isPaying);
}
