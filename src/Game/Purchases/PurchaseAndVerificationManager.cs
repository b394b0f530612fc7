using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Purchases.Outside;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>
/// Carries out purchases, one at a time. The store takes the money, the game's server hands over the goods, and only then is the payment
/// closed in the store. A purchase that is interrupted continues at the next start.
/// </summary>
public sealed class PurchaseAndVerificationManager : PlayerManager<PurchaseAndVerificationManager>
{
    /// <summary>Seconds for which the player waits for the goods. After that, the goods may still arrive.</summary>
    private const float SECONDS_TO_DELIVER = 20;

    private const float SECONDS_UNTIL_ASKED_AGAIN = 10;

    /// <summary>Platforms that use the store of the game's server. On other platforms, nothing can be bought.</summary>
    private static readonly string[] m_Platforms = ["MicrosoftStore", "GooglePlay", "Steam", "WebGL"];

    /// <summary>
    /// Ways to pay outside the game, by platform. A way that needs a program of the platform has to be added when that program is running.
    /// </summary>
    public static Dictionary<string, Func<CancellationToken, OutsidePayment>> OutsidePayments { get; } =
        new() { ["GooglePlay"] = static ended => new MobileWebStorePurchaseManager { Ended = ended } };

    private StorePurchaseManagerBase? m_Store;
    private IPurchaseAndVerificationManagerBridge? m_Bridge;
    private bool m_AlreadyTransacting;

    /// <summary>The payment that is being made, or null. Its receipt is handled by <see cref="DoPurchase"/>.</summary>
    private BasePurchaseVerifier? m_Payment;

    /// <summary>The store's products and the player's purse; null while the store isn't open.</summary>
    public StoreShelf? Shelf { get; private set; }

    /// <summary>
    /// Whether the store may have taken money although its answer was lost. What is left in the purse is then unknown until the store is
    /// asked again.
    /// </summary>
    public bool IsPurseUnknown { get; private set; }

    /// <inheritdoc cref="StorePurchaseManagerBase.IsMissing"/>
    public bool IsStoreMissing => m_Store?.IsMissing == true;

    /// <summary>The way to pay outside the game. Null if players can only pay in the store, and until the store is open.</summary>
    public OutsidePayment? Outside { get; private set; }

    /// <summary>Raised when goods arrive for which the player no longer waits.</summary>
    public event Action<PaymentLogged>? PurchaseComplete;

    /// <summary>
    /// Opens the store. The first time, it also fetches goods that were paid for earlier and never arrived. Later calls update the prices
    /// and the purse.
    /// </summary>
    /// <param name="store">The store to use instead of the platform's own.</param>
    public async Task<bool> Init(IPurchaseAndVerificationManagerBridge bridge, StorePurchaseManagerBase? store = null)
    {
        m_Bridge = bridge;
        m_Store ??= store ?? (m_Platforms.Contains(bridge.DistributionPlatform) ? new InAppStorePurchaseManager(ApplicationManager.Instance.Config) : null);
        if (m_Store is null)
        {
            Log.Error($"There is no store for {bridge.DistributionPlatform}.");
            return false;
        }
        var shelf = await m_Store.Init();
        if (IsDestroyed || shelf is null) return false;
        var isFirst = Shelf is null;
        (Shelf, IsPurseUnknown) = (shelf, false);
        if (!isFirst) return true;
        _ = ConsumeUnconsumed();
        Outside = OutsidePayments.GetValueOrDefault(bridge.DistributionPlatform)?.Invoke(DestroyToken);
        if (Outside is null) return true;
        Outside.Arrived += delivery => PurchaseComplete.Raise(delivery);
        _ = Outside.Fetch();
        return true;
    }

    public async Task<PurchaseResult> DoPurchase(PurchaseRequestData request)
    {
        if (m_AlreadyTransacting) return new(null, PurchaseFailedReason.DuplicateTransaction);
        if (m_Store is not { } store || m_Bridge is not { } bridge || Shelf is null) return new(null, PurchaseFailedReason.NoInternet);
        if (IsBlocked(store, bridge)) return new(null, PurchaseFailedReason.Blocked);
        m_AlreadyTransacting = true;
        bridge.PurchaseMode(true);
        try
        {
            m_Payment = new(store, bridge, request);
            var (answer, reason) = await m_Payment.Pay(DestroyToken);
            if (answer is { Outcome.Length: > 0 }) Shelf.Purse = answer.Purse;
            if (answer is null && reason != PurchaseFailedReason.Error) _ = AskAgain();
            IsPurseUnknown |= answer is null && reason == PurchaseFailedReason.ProcessingPurchases;
            if (answer?.Receipt is not { } receipt || IsDestroyed) return new(null, reason);
            var delivery = Deliver(receipt);
            var limit = new Seconds(SECONDS_TO_DELIVER);
            await Waits.WaitUntil(() => delivery.IsCompleted || limit.IsOver(), DestroyToken);
            if (delivery.IsCompletedSuccessfully) return new(delivery.Result, PurchaseFailedReason.ProcessingPurchases);
            _ = ReportArrival(delivery);
            return new(null, PurchaseFailedReason.ProcessingPurchases);
        }
        finally
        {
            m_AlreadyTransacting = false;
            m_Payment = null;
            bridge.PurchaseMode(false);
        }
    }

    /// <summary>
    /// Lets the player pay outside the game. Waits until the payment has ended or takes too long, or the player doesn't want to wait any
    /// more.
    /// </summary>
    public async Task<PurchaseResult> PayOutside(PackageData package, CancellationToken cancelled)
    {
        if (m_AlreadyTransacting) return new(null, PurchaseFailedReason.DuplicateTransaction);
        if (Outside is not { } outside || m_Bridge is not { } bridge || m_Store is not { } store) return new(null, PurchaseFailedReason.NoInternet);
        if (IsBlocked(store, bridge)) return new(null, PurchaseFailedReason.Blocked);
        m_AlreadyTransacting = true;
        bridge.PurchaseMode(true);
        try
        {
            var result = await outside.Pay(package, cancelled);
            if (result.Delivery is not null && !IsDestroyed && await store.Init() is { } shelf) Shelf = shelf;
            return result;
        }
        finally
        {
            m_AlreadyTransacting = false;
            bridge.PurchaseMode(false);
        }
    }

    protected override void OnDestroy() => m_Store?.Dispose();

    private static bool IsBlocked(StorePurchaseManagerBase store, IPurchaseAndVerificationManagerBridge bridge) =>
        bridge.PaymentsBlocked || !PaymentByCountryCodeChecker.IsSupportedCountry(store.StorefrontCountry);

    /// <summary>Asks for open payments a little later, since a store that hasn't answered may still have taken the money.</summary>
    private async Task AskAgain()
    {
        if (await Waits.WaitForSeconds(SECONDS_UNTIL_ASKED_AGAIN, DestroyToken)) await ConsumeUnconsumed();
    }

    private async Task ConsumeUnconsumed()
    {
        foreach (var receipt in await m_Store!.GetUnconsumed() ?? [])
        {
            if (IsDestroyed) return;
            if (receipt.Reference == m_Payment?.Reference) continue;
            await ReportArrival(Deliver(receipt));
        }
    }

    private async Task ReportArrival(Task<PaymentLogged?> delivery)
    {
        // Goods that were credited before the game was started are already part of the game data, so they aren't reported.
        if (await delivery is { Credited: true } arrived && !IsDestroyed) PurchaseComplete.Raise(arrived);
    }

    /// <summary>
    /// Asks the server to hand over the goods for a receipt, then closes the payment in the store. Returns null if the server hasn't handed
    /// them over; the payment then stays open.
    /// </summary>
    private async Task<PaymentLogged?> Deliver(StoreReceipt receipt)
    {
        _ = int.TryParse(receipt.Payload, CultureInfo.InvariantCulture, out var package);
        var delivery = await m_Bridge!.LogPurchase(new LogPayment
        {
            State = PaymentState.COMPLETED,
            PackageId = package,
            Sku = receipt.Sku,
            Reference = receipt.Reference,
            Receipt = receipt.Receipt,
        });
        if (IsDestroyed) return null;
        if (delivery is not { Status: true })
        {
            Log.Warning($"{receipt.Sku} is paid, but the goods haven't arrived.");
            return null;
        }
        _ = m_Store!.Consume(receipt.Receipt);
        // Some servers don't repeat the package's number.
        if (delivery.PackageId == 0) delivery.PackageId = package;
        return delivery;
    }
}
