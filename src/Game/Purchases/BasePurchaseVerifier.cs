using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>One payment: the game's server hears of it first and fixes what it will bring, then the store takes the money.</summary>
internal sealed class BasePurchaseVerifier(StorePurchaseManagerBase store, IPurchaseAndVerificationManagerBridge bridge, PurchaseRequestData request)
{
    /// <summary>Without an answer the purchase goes on: the store keeps what the server needs to know.</summary>
    private const float SECONDS_TO_ANNOUNCE = 5;

    /// <summary>The payment's own name, in the books of the store and of the game's server.</summary>
    public string Reference { get; } = Guid.NewGuid().ToString("n");

    /// <returns>What the store says, and why there is no receipt when there is none.</returns>
    public async Task<(StoreAnswer? Answer, PurchaseFailedReason Reason)> Pay(CancellationToken ended)
    {
        var announced = LogState(PaymentState.INITIATED, $"User initiated a payment from payment point:{request.PaymentPoint}");
        var limit = new Seconds(SECONDS_TO_ANNOUNCE);
        await Waits.WaitUntil(() => announced.IsCompleted || limit.IsOver(), ended);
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

    /// <summary>The store hasn't said how it ended, but its books don't know of it.</summary>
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
