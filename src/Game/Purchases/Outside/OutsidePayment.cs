using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>
/// A way to pay outside the game. The game's server takes the money there and hands over the goods by itself, so that no receipt is needed.
/// </summary>
public abstract class OutsidePayment
{
    /// <summary>The player is asked whether he wants to pay there, or in the store.</summary>
    public virtual bool IsChoice => false;

    /// <summary>Goods have come for which nobody waits any more.</summary>
    public event Action<PaymentLogged>? Arrived;

    /// <summary>The player for whom it works has gone.</summary>
    public CancellationToken Ended { protected get; init; }

    /// <summary>Leads the player outside, and waits until he has paid or doesn't want to.</summary>
    /// <param name="cancelled">He doesn't want to wait. What he pays comes nevertheless.</param>
    public async Task<PurchaseResult> Pay(PackageData package, CancellationToken cancelled)
    {
        var payment = Pay(package);
        if (await Waits.WaitForTask(payment, cancelled)) return await payment;
        _ = ReportLater(payment);
        return new(null, PurchaseFailedReason.UserCanceled);
    }

    /// <summary>Fetches what was paid after the game had stopped waiting for it.</summary>
    public virtual Task Fetch() => Task.CompletedTask;

    protected abstract Task<PurchaseResult> Pay(PackageData package);

    private async Task ReportLater(Task<PurchaseResult> payment)
    {
        if ((await payment).Delivery is { } delivery) ReportArrival(delivery);
    }

    protected void ReportArrival(PaymentLogged delivery)
    {
        if (!Ended.IsCancellationRequested) Arrived?.Invoke(delivery);
    }
}
