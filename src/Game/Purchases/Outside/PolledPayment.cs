using System.Globalization;
using Quillfern.Engine;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases.Outside;

/// <summary>A payment whose result the game only learns by asking the server every few seconds.</summary>
public abstract class PolledPayment : OutsidePayment
{
    private const float PAUSE = 10;
    private const float LONGEST = 180;

    /// <summary>How many pages have been opened for each package. Only the latest page's payment is waited for.</summary>
    private readonly Dictionary<int, int> m_Pages = [];

    protected override async Task<PurchaseResult> Pay(PackageData package)
    {
        if (!await Begin(package)) return new(null, PurchaseFailedReason.Error);
        var page = m_Pages[package.PackageId] = m_Pages.GetValueOrDefault(package.PackageId) + 1;
        var latest = Stage.Current.Time.Real + LONGEST;
        do
        {
            if (await CallPaymentPoll(package.PackageId) is { } result) return result;
            if (Stage.Current.Time.Real >= latest) return new(null, PurchaseFailedReason.ProcessingPurchases);
        } while (await Waits.WaitForSeconds(PAUSE, Ended) && page == m_Pages[package.PackageId]);
        return new(null, PurchaseFailedReason.UserCanceled);
    }

    public override async Task Fetch() => await CallPaymentPoll(waitsFor: 0);

    /// <summary>Opens the page where the player pays. Returns false if that fails.</summary>
    protected abstract Task<bool> Begin(PackageData package);

    /// <summary>
    /// Asks the server for finished payments. Returns the result for one package, or null if there is none yet. Goods of other packages are
    /// reported by <see cref="OutsidePayment.Arrived"/>.
    /// </summary>
    private async Task<PurchaseResult?> CallPaymentPoll(int waitsFor)
    {
        PurchaseResult? result = null;
        foreach (var payment in (await ExternalCommunicationManager.Instance.Ask(new CheckPaymentQueue())).Value?.Results ?? [])
        {
            _ = int.TryParse(payment.PackageId, NumberStyles.None, CultureInfo.InvariantCulture, out var package);
            var delivery = payment.Success ? new PaymentLogged { Status = true, Credited = true, PackageId = package, Goods = payment.Goods } : null;
            if (package == waitsFor && result is not { Delivery: not null }) result = new(delivery, PurchaseFailedReason.UserCanceled);
            else if (delivery is not null) ReportArrival(delivery);
        }
        return result;
    }
}
