using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>A store in which players pay. Each subclass connects the game to one store.</summary>
public abstract class StorePurchaseManagerBase : IDisposable
{
    /// <summary>The country of the buyer's account, or empty if the store doesn't name it.</summary>
    public virtual string StorefrontCountry => "";

    /// <summary>Whether the last answer said that there is no such store.</summary>
    public virtual bool IsMissing => false;

    /// <summary>Opens the store and returns its products with their prices, or null if it can't be reached.</summary>
    public abstract Task<StoreShelf?> Init();

    /// <summary>Lets the player pay. Returns null if the store hasn't said how the payment ended.</summary>
    /// <returns>The store's answer. If it has no outcome, the store has refused the request, and nothing has been paid.</returns>
    public abstract Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload);

    /// <summary>Returns the payments, even from earlier starts, that haven't been consumed. Null if the store doesn't answer.</summary>
    public abstract Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed();

    /// <summary>Closes a payment whose goods have arrived, so that the store doesn't list it again.</summary>
    public abstract Task Consume(string receipt);

    public virtual void Dispose() { }
}
