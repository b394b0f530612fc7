using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <param name="Token">Names the payment to the platform, and proves it to the game's server.</param>
public sealed record TolvaPurchase(string Sku, string Token);

/// <summary>The program of the platform TOLVA beside the game.</summary>
public interface ITolva
{
    /// <summary>Null when the player didn't pay.</summary>
    Task<TolvaPurchase?> Pay(string sku, string reference);
    Task<IReadOnlyList<TolvaPurchase>> GetPurchases();
    Task Consume(string token);
}

/// <summary>
/// The platform TOLVA. It names its prices in its own window only, and lists what a player has paid for until that is consumed.
/// </summary>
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

    /// <param name="reference">The platform doesn't keep it: of an earlier start only the payment's own number is left.</param>
    private static StoreReceipt Prove(TolvaPurchase purchase, string reference) =>
        new() { Receipt = purchase.Token, Sku = purchase.Sku, Reference = reference };
}
