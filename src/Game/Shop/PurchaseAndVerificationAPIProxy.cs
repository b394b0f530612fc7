using Quillfern.Game.Purchases;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Connects purchases to the rest of the game.</summary>
internal sealed class PurchaseAndVerificationAPIProxy : IPurchaseAndVerificationManagerBridge
{
    public string DistributionPlatform => $"{ApplicationManager.Instance.Config.BuildPlatform}";
    public bool PaymentsBlocked => ShopManager.Instance.PaymentBlocked;

    public async Task<PaymentLogged?> LogPurchase(LogPayment payment)
    {
        payment.Platform = DistributionPlatform;
        return (await ExternalCommunicationManager.Instance.Ask(payment)).Value;
    }

    public void PurchaseMode(bool isPaying) => ApplicationManager.Instance.PurchaseMode = isPaying;
}
