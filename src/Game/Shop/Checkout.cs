using Quillfern.Engine;
using Quillfern.Game.Purchases;
using Quillfern.Game.Shop.Outside;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

/// <summary>Handles purchases from the bill to the merchant's thanks, whichever way the player pays.</summary>
internal sealed class Checkout(ShopManager shop)
{
    private readonly Busy m_Purchase = new();

    /// <summary>Whether a purchase is under way, from the question how to pay until the bill is paid or put away.</summary>
    public bool IsBusy => m_Purchase.IsOn;

    /// <inheritdoc cref="ShopManager.PurchaseProduct"/>
    /// <param name="isUsedAtOnce">See <see cref="Bill"/>.</param>
    public async Task<bool> Sell(ShopProduct product, string paymentPoint, bool isUsedAtOnce)
    {
        if (IsBusy) return false;
        if (shop.PaymentBlocked || !await shop.OpenStore(product.Cents) || shop.IsDestroyed)
        {
            if (shop.IsDestroyed) return false;
            if (shop.PaymentBlocked) PurchaseFailures.Show(PurchaseFailedReason.Blocked);
            // The message about a failed purchase shows what is in the purse, which may not be known now.
            else if (shop.Purse is null || PurchaseAndVerificationManager.Instance.IsPurseUnknown) PurchaseFailures.TellClosed();
            else PurchaseFailures.Show(PurchaseFailedReason.NoInternet);
            return false;
        }
        return !IsBusy && await m_Purchase.During(async () => await AskHowToPay(product) switch
        {
            PaymentMethod.Store => await PayHere(new(product, paymentPoint, isUsedAtOnce)),
            PaymentMethod.Browser => await PayOutside(new(product, paymentPoint, isUsedAtOnce)),
            _ => false,
        });
    }

    /// <summary>Pays a bill and shows the player the result. Nothing is shown if they have cancelled the payment themselves.</summary>
    /// <param name="putAway">Closes the bill. Called before the result is shown.</param>
    public async Task Pay(Bill bill, Action putAway)
    {
        var result = await PurchaseAndVerificationManager.Instance.DoPurchase(new(bill.Product.Package, bill.Product.Level, bill.PaymentPoint));
        bill.End(result.Delivery is not null);
        putAway();
        if (!shop.IsDestroyed) Report(bill, result);
    }

    /// <summary>
    /// Hands over goods that arrive when the player no longer waits for them, for example because the store's or the server's answer was
    /// late or lost.
    /// </summary>
    public void HandOverLate(PaymentLogged delivery)
    {
        PopupManager.Instance.Hide<StillCountingPopup>();
        HandOver(delivery);
        _ = shop.Refresh();
    }

    /// <summary>Returns how the player wants to pay. Asks them only if there are several ways; most platforms have one.</summary>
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
        // If it isn't known what is left in the purse, nothing can be bought until the store has answered.
        if (PurchaseAndVerificationManager.Instance.IsPurseUnknown) _ = shop.Refresh();
        if (result.Delivery is not { } delivery) PurchaseFailures.Show(result.Reason, () => _ = Sell(bill.Product, bill.PaymentPoint, isUsedAtOnce: false));
        else if (bill.IsUsedAtOnce) ShopEvents.OnTransactionCompleted.Raise(delivery);
        else HandOver(delivery);
    }

    /// <summary>Shows the goods, which the server has already given to the player.</summary>
    private void HandOver(PaymentLogged delivery)
    {
        var product = shop.GetProductByPackageId(delivery.PackageId);
        ShopEvents.OnTransactionCompleted.Raise(delivery);
        // A server may name only the package.
        var goods = delivery is { Credited: true, Goods.Rewards.Count: 0 } ? product?.Contents ?? [] : delivery.Goods.Rewards;
        if (goods.Count > 0) Thank(new PurchaseThanks(goods, product?.Picture));
    }

    /// <summary>Shows the merchant's thanks. If a scene is being loaded, they appear after that.</summary>
    private async void Thank(PurchaseThanks thanks)
    {
        if (!SceneLoadManager.Instance.IsLoadingScene
            || await Waits.WaitUntil(static () => !SceneLoadManager.Instance.IsLoadingScene, shop.DestroyToken))
            PopupManager.Instance.Show(thanks);
        else thanks.Release();
    }
}
