using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>What purchases need of the game around them.</summary>
public interface IPurchaseAndVerificationManagerBridge
{
    /// <summary>Decides which store is asked.</summary>
    string DistributionPlatform { get; }

    /// <summary>The server sells nothing to this player.</summary>
    bool PaymentsBlocked { get; }

    /// <summary>Tells the game's server how far a purchase has come. Null when it doesn't answer, or refuses to.</summary>
    Task<PaymentLogged?> LogPurchase(LogPayment payment);

    /// <summary>While somebody pays the game keeps still.</summary>
    void PurchaseMode(bool isPaying);
}
