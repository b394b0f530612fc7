using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>A store in which players pay. There is one kind for each platform on which the game is sold.</summary>
public abstract class StorePurchaseManagerBase : IDisposable
{
    /// <summary>Where the buyer's account is at home, if the store tells.</summary>
    public virtual string StorefrontCountry => "";

    /// <summary>Opens the store: its products with their prices. Null when it can't be reached.</summary>
    public abstract Task<StoreShelf?> Init();

    /// <summary>Lets the player pay. Null when the store hasn't said how that ended.</summary>
    /// <returns>An answer without an outcome means that the store has never heard of it.</returns>
    public abstract Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload);

    /// <summary>What has been paid, now or at an earlier start, and not been consumed. Null when the store doesn't say.</summary>
    public abstract Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed();

    /// <summary>The goods have arrived: the store needn't tell of the payment again.</summary>
    public abstract Task Consume(string receipt);

    public virtual void Dispose() { }
}
