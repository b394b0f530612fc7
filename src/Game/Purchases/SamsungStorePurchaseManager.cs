using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <param name="ErrorCode">0 for success.</param>
public sealed record SamsungAnswer<T>(int ErrorCode, string ErrorString, T Result);

public sealed record SamsungProduct(string ItemId, string ItemPriceString);
public sealed record SamsungPurchase(string ItemId, string PurchaseId);

/// <summary>The Galaxy store's program, which runs beside the game.</summary>
public interface ISamsungIap
{
    Task<SamsungAnswer<IReadOnlyList<SamsungProduct>>> GetProductsDetails();

    /// <param name="passThrough">A text that must be different for each payment. The store never returns it.</param>
    Task<SamsungAnswer<SamsungPurchase?>> StartPayment(string itemId, string passThrough);
    Task<SamsungAnswer<IReadOnlyList<SamsungPurchase>>> GetOwnedList();

    /// <param name="purchaseIds">The ids, separated by commas.</param>
    Task<SamsungAnswer<bool>> ConsumePurchasedItems(string purchaseIds);
}

/// <summary>Payments in the Galaxy store, which lists purchases until they are consumed.</summary>
public sealed class SamsungStorePurchaseManager(ISamsungIap samsung) : StorePurchaseManagerBase
{
    public override async Task<StoreShelf?> Init()
    {
        var details = await samsung.GetProductsDetails();
        return IsFine(details, "get product details")
            ? new StoreShelf
            {
                Products = [.. details.Result.Select(static product =>
                new StoreProduct { Sku = product.ItemId, PriceString = product.ItemPriceString })]
            } : null;
    }

    public override async Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload)
    {
        var paid = await samsung.StartPayment(sku, reference);
        return IsFine(paid, "start a payment") && paid.Result is { } purchase
            ? new StoreAnswer { Outcome = StoreAnswer.BOUGHT, Receipt = Prove(purchase, reference) } : new StoreAnswer { Outcome = StoreAnswer.FAILED };
    }

    public override async Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed()
    {
        var owned = await samsung.GetOwnedList();
        return IsFine(owned, "get owned products") ? [.. owned.Result.Select(static purchase => Prove(purchase, purchase.PurchaseId))] : null;
    }

    public override async Task Consume(string receipt) => IsFine(await samsung.ConsumePurchasedItems(receipt), "consume a purchase");

    /// <param name="reference">
    /// The reference of the payment. The store doesn't keep references, so payments from before the game was started have the purchase's id
    /// instead.
    /// </param>
    private static StoreReceipt Prove(SamsungPurchase purchase, string reference) =>
        new() { Receipt = purchase.PurchaseId, Sku = purchase.ItemId, Reference = reference };

    private static bool IsFine<T>(SamsungAnswer<T> answer, string doing)
    {
        if (answer.ErrorCode != 0) Log.Error($"The Galaxy store couldn't {doing}: {answer.ErrorCode} {answer.ErrorString}");
        return answer.ErrorCode == 0;
    }
}
