using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Purchases;
using Quillfern.Game.Shop.Outside;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Where the merchant is paid: from the bill, by whichever way the player pays, to the thanks for it.</summary>
internal sealed class Checkout(ShopManager shop)
{
    private readonly Busy m_Purchase = new();

    /// <summary>From the bill until it is paid or put away.</summary>
    public bool IsBusy => m_Purchase.IsOn;

    /// <inheritdoc cref="ShopManager.PurchaseProduct"/>
    public async Task<bool> Sell(ShopProduct product, string paymentPoint, bool isUsedAtOnce)
    {
        if (IsBusy) return false;
        if (shop.PaymentBlocked || !await shop.OpenStore(product.Cents) || shop.IsDestroyed)
        {
            if (!shop.IsDestroyed) PurchaseFailures.Show(shop.PaymentBlocked ? PurchaseFailedReason.Blocked : PurchaseFailedReason.NoInternet);
            return false;
        }
        return !IsBusy && await m_Purchase.During(async () => await AskHowToPay(product) switch
        {
            PaymentMethod.Store => await PayHere(new(product, paymentPoint, isUsedAtOnce)),
            PaymentMethod.Browser => await PayOutside(new(product, paymentPoint, isUsedAtOnce)),
            _ => false,
        });
    }

    /// <summary>Pays a bill. Whatever comes of it is told to the player by then, save that he has changed his mind.</summary>
    /// <param name="putAway">Takes the bill off the screen before anything else comes.</param>
    public async Task Pay(Bill bill, Action putAway)
    {
        var result = await PurchaseAndVerificationManager.Instance.DoPurchase(new(bill.Product.Package, bill.Product.Level, bill.PaymentPoint));
        bill.End(result.Delivery is not null);
        putAway();
        if (!shop.IsDestroyed) Report(bill, result);
    }

    /// <summary>The store took its price without saying so.</summary>
    public void HandOverLate(PaymentLogged delivery)
    {
        PopupManager.Instance.Hide<StillCountingPopup>();
        HandOver(delivery);
        _ = shop.Refresh();
    }

    /// <summary>Most platforms know one way only.</summary>
    private static async Task<PaymentMethod> AskHowToPay(ShopProduct product)
    {
        if (PurchaseAndVerificationManager.Instance.Outside is not { } outside) return PaymentMethod.Store;
        if (!outside.IsChoice) return PaymentMethod.Browser;
        if (!CorvellaPaymentConfig.Current.IsFor(product)) return PaymentMethod.Store;
        var choice = new PaymentChoice(CorvellaPaymentConfig.BonusFor(product));
        PopupManager.Instance.Show(choice);
        return await choice.Chosen;
    }

    private static async Task<bool> PayHere(Bill bill)
    {
        PopupManager.Instance.Show(bill);
        return await bill.Ended;
    }

    private async Task<bool> PayOutside(Bill bill)
    {
        using var waiting = CancellationTokenSource.CreateLinkedTokenSource(shop.DestroyToken);
        PopupManager.Instance.Show(new PaymentInfo(waiting.Cancel));
        var result = await PurchaseAndVerificationManager.Instance.PayOutside(bill.Product.Package, waiting.Token);
        PopupManager.Instance.Hide<PaymentInfoPopup>();
        if (shop.IsDestroyed) return false;
        Report(bill, result);
        return result.Delivery is not null;
    }

    private void Report(Bill bill, PurchaseResult result)
    {
        ShopEvents.OnPurseChanged.Raise();
        // Nothing more is sold until the store has said what is left.
        if (PurchaseAndVerificationManager.Instance.IsPurseUnknown) _ = shop.Refresh();
        if (result.Delivery is not { } delivery) PurchaseFailures.Show(result.Reason, () => _ = Sell(bill.Product, bill.PaymentPoint, isUsedAtOnce: false));
        else if (bill.IsUsedAtOnce) ShopEvents.OnTransactionCompleted.Raise(delivery);
        else HandOver(delivery);
    }

    /// <summary>Shows what the server has given already.</summary>
    private void HandOver(PaymentLogged delivery)
    {
        ShopEvents.OnTransactionCompleted.Raise(delivery);
        if (delivery.Goods.Rewards is { Count: > 0 } rewards) Thank(new PurchaseThanks(rewards, shop.GetProductByPackageId(delivery.PackageId)?.Picture));
    }

    /// <summary>When nothing is in the way of being seen.</summary>
    private async void Thank(PurchaseThanks thanks)
    {
        if (!SceneLoadManager.Instance.IsLoadingScene
            || await Waits.WaitUntil(static () => !SceneLoadManager.Instance.IsLoadingScene, shop.DestroyToken))
            PopupManager.Instance.Show(thanks);
        else thanks.Release();
    }
}
