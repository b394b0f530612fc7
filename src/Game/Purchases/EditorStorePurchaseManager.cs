using Quillfern.Engine;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <summary>How <see cref="EditorStorePurchaseManager"/> treats purchases.</summary>
public enum DefaultStateOfPurchase
{
    AutoCompleteSuccess,
    AutoCompleteFail,

    /// <summary>Each purchase waits for a call of <see cref="EditorStorePurchaseManager.Complete"/>.</summary>
    ManualComplete,
}

/// <summary>A store for exhibits, which needs no server: it accepts or refuses purchases by itself.</summary>
public sealed class EditorStorePurchaseManager(StoreShelf shelf, DefaultStateOfPurchase state = DefaultStateOfPurchase.AutoCompleteSuccess)
    : StorePurchaseManagerBase
{
    private const float SECONDS = 3;

    private readonly List<StoreReceipt> m_Open = [];
    private TaskCompletionSource<bool>? m_Waiting;

    public override Task<StoreShelf?> Init() => Task.FromResult<StoreShelf?>(shelf);

    public override async Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload)
    {
        m_Waiting = new TaskCompletionSource<bool>();
        if (state != DefaultStateOfPurchase.ManualComplete)
        {
            await Waits.WaitForSeconds(SECONDS);
            Complete(state == DefaultStateOfPurchase.AutoCompleteSuccess);
        }
        if (!await m_Waiting.Task) return new StoreAnswer { Outcome = StoreAnswer.FAILED, Purse = shelf.Purse };
        var receipt = new StoreReceipt { Receipt = reference, Sku = sku, Reference = reference, Payload = payload };
        m_Open.Add(receipt);
        return new StoreAnswer { Outcome = StoreAnswer.BOUGHT, Receipt = receipt, Purse = shelf.Purse };
    }

    public void Complete(bool isPaid) => m_Waiting?.TrySetResult(isPaid);

    public override Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed() => Task.FromResult<IReadOnlyList<StoreReceipt>?>([.. m_Open]);

    public override Task Consume(string receipt)
    {
        m_Open.RemoveAll(open => open.Receipt == receipt);
        return Task.CompletedTask;
    }
}
