using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <param name="ErrorCode">0 when all is well.</param>
public sealed record SamsungAnswer<T>(int ErrorCode, string ErrorString, T Result);

public sealed record SamsungProduct(string ItemId, string ItemPriceString);
public sealed record SamsungPurchase(string ItemId, string PurchaseId);

/// <summary>The program of the Galaxy store beside the game.</summary>
public interface ISamsungIap
{
    Task<SamsungAnswer<IReadOnlyList<SamsungProduct>>> GetProductsDetails();

    /// <param name="passThrough">Comes back to nobody; each payment has another one.</param>
    Task<SamsungAnswer<SamsungPurchase?>> StartPayment(string itemId, string passThrough);
    Task<SamsungAnswer<IReadOnlyList<SamsungPurchase>>> GetOwnedList();

    /// <param name="purchaseIds">With commas between them.</param>
    Task<SamsungAnswer<bool>> ConsumePurchasedItems(string purchaseIds);
}

/// <summary>The Galaxy store. It lists what a player has paid for until that is consumed.</summary>
public sealed class SamsungStorePurchaseManager(ISamsungIap samsung) : StorePurchaseManagerBase
{
    public override async Task<StoreShelf?> Init()
    {
        var told = await samsung.GetProductsDetails();
        return IsFine(told, "get product details")
            ? new StoreShelf
            {
                Products = [.. told.Result.Select(static product =>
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
        return IsFine(owned, "get owned products") ? [.. owned.Result.Select(static purchase => Prove(purchase, purchase.PurchaseId))] : [];
    }

    public override async Task Consume(string receipt) => IsFine(await samsung.ConsumePurchasedItems(receipt), "consume a purchase");

    /// <param name="reference">The store doesn't keep it: of an earlier start only the payment's own number is left.</param>
    private static StoreReceipt Prove(SamsungPurchase purchase, string reference) =>
        new() { Receipt = purchase.PurchaseId, Sku = purchase.ItemId, Reference = reference };

    private static bool IsFine<T>(SamsungAnswer<T> answer, string doing)
    {
        if (answer.ErrorCode != 0) Log.Error($"The Galaxy store couldn't {doing}: {answer.ErrorCode} {answer.ErrorString}");
        return answer.ErrorCode == 0;
    }
}
