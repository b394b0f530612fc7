using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>
/// A way to pay outside the game. The game's server takes the money and hands over the goods itself, so no receipt is needed.
/// </summary>
public abstract class OutsidePayment
{
    /// <summary>Whether the player can choose between this way and the store.</summary>
    public virtual bool IsChoice => false;

    /// <summary>Raised when goods arrive for which the player no longer waits.</summary>
    public event Action<PaymentLogged>? Arrived;

    /// <summary>Cancelled when the player has logged out or the game restarts.</summary>
    public CancellationToken Ended { protected get; init; }

    /// <summary>Opens the payment outside the game, and waits for its result.</summary>
    /// <param name="cancelled">
    /// Cancelled when the player doesn't want to wait any longer. If they still pay, the goods arrive later.
    /// </param>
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
        if (!Ended.IsCancellationRequested) Arrived.Raise(delivery);
    }
}
