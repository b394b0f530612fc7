using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <param name="Token">Identifies the payment to the platform, and proves it to the game's server.</param>
public sealed record TolvaPurchase(string Sku, string Token);

/// <summary>The program of the platform TOLVA, which runs beside the game.</summary>
public interface ITolva
{
    /// <summary>Returns null if the player didn't pay.</summary>
    Task<TolvaPurchase?> Pay(string sku, string reference);
    Task<IReadOnlyList<TolvaPurchase>> GetPurchases();
    Task Consume(string token);
}

/// <summary>Payments on the platform TOLVA. It shows prices only in its own window, and lists purchases until they are consumed.</summary>
public sealed class TolvaStorePurchaseManager(ITolva tolva, IReadOnlyList<string> skus) : StorePurchaseManagerBase
{
    public override Task<StoreShelf?> Init() =>
        Task.FromResult<StoreShelf?>(new() { Products = [.. skus.Select(static sku => new StoreProduct { Sku = sku })] });

    public override async Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload) => await tolva.Pay(sku, reference) is { } paid
        ? new StoreAnswer { Outcome = StoreAnswer.BOUGHT, Receipt = Prove(paid, reference) }
        : new StoreAnswer { Outcome = StoreAnswer.CANCELLED };

    public override async Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed() =>
        [.. (await tolva.GetPurchases()).Select(static purchase => Prove(purchase, purchase.Token))];

    public override Task Consume(string receipt) => tolva.Consume(receipt);

    /// <param name="reference">
    /// The reference of the payment. The platform doesn't keep references, so payments from before the game was started have the purchase's
    /// token instead.
    /// </param>
    private static StoreReceipt Prove(TolvaPurchase purchase, string reference) =>
        new() { Receipt = purchase.Token, Sku = purchase.Sku, Reference = reference };
}
