using Quillfern.Engine;
using Quillfern.GameBase.Bridges;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>
/// Carries out one payment. It is first announced to the game's server, which fixes what the player will get. Then the store takes the
/// money.
/// </summary>
internal sealed class BasePurchaseVerifier(StorePurchaseManagerBase store, IPurchaseAndVerificationManagerBridge bridge, PurchaseRequestData request)
{
    /// <summary>
    /// Seconds to wait for the server's answer. Without one the purchase continues, since the store's receipt contains all that the server
    /// needs.
    /// </summary>
    private const float SECONDS_TO_ANNOUNCE = 5;

    /// <summary>The id by which the store and the game's server know this payment.</summary>
    public string Reference { get; } = Guid.NewGuid().ToString("n");

    /// <returns>The store's answer, or null if there is none. If there is no receipt, also the reason.</returns>
    public async Task<(StoreAnswer? Answer, PurchaseFailedReason Reason)> Pay(CancellationToken ended)
    {
        APIManager.LeaveBreadcrumb($"Player pressed purchase button for {request.Package.Sku} at {request.PaymentPoint}");
        var announced = LogState(PaymentState.INITIATED, $"User initiated a payment from payment point:{request.PaymentPoint}");
        var limit = new Seconds(SECONDS_TO_ANNOUNCE);
        // After a log-out, the store must not take any money.
        if (!await Waits.WaitUntil(() => announced.IsCompleted || limit.IsOver(), ended)) return (null, PurchaseFailedReason.UserCanceled);
        if (announced is { IsCompletedSuccessfully: true, Result.Status: false }) return (null, PurchaseFailedReason.Error);

        var answer = await store.PurchaseItem(request.Package.Sku, Reference, $"{request.Package.PackageId}");
        if (answer is null) return (null, await IsUnpaid() ? PurchaseFailedReason.NoInternet : PurchaseFailedReason.ProcessingPurchases);
        if (answer is { Outcome: StoreAnswer.BOUGHT, Receipt: not null }) return (answer, default);
        _ = LogState(answer.Outcome == StoreAnswer.CANCELLED ? PaymentState.CANCELLED : PaymentState.FAILED, answer.Outcome);
        return (answer, answer.Outcome switch
        {
            StoreAnswer.CANCELLED => PurchaseFailedReason.UserCanceled,
            StoreAnswer.TOO_LITTLE => PurchaseFailedReason.TooLittleMoney,
            "" => PurchaseFailedReason.NoInternet,
            _ => PurchaseFailedReason.Error,
        });
    }

    /// <summary>
    /// Whether the store says that it has no record of this payment. This is checked if the store's answer to the payment was lost.
    /// </summary>
    private async Task<bool> IsUnpaid() => await store.GetUnconsumed() is { } open && open.All(receipt => receipt.Reference != Reference);

    private Task<PaymentLogged?> LogState(int state, string details) => bridge.LogPurchase(new LogPayment
    {
        State = state,
        PackageId = request.Package.PackageId,
        Sku = request.Package.Sku,
        Reference = Reference,
        Level = request.Level,
        Details = details,
    });
}
