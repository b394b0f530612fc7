using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>
/// A request to the store, where players pay. The store and the merchant's shop are separate parts of the server: the store knows products
/// and payments, but not the contents of packages.
/// </summary>
public abstract class StoreRequest<TAnswer> : HttpRecord where TAnswer : HttpRecord, new()
{
    /// <summary>The path below <see cref="AppStore.PATH"/>.</summary>
    public abstract string Path { get; }

    /// <summary>The token that the player has received at the log-in.</summary>
    public string Token = "";

    protected override void Fields(JsonKeys keys) => Token = keys.Text("token", Token);
}

public static class AppStore
{
    public const string PATH = "/store/";

    /// <summary>The currency code that means "no currency", since play money isn't one.</summary>
    public const string CURRENCY = "XXX";
}

public sealed class GetProducts : StoreRequest<StoreShelf>
{
    public override string Path => "products";
}

/// <summary>Everything that can be bought, and the player's play money.</summary>
public sealed class StoreShelf : HttpRecord
{
    public IReadOnlyList<StoreProduct> Products = [];
    public PlayMoney Purse = new();

    protected override void Fields(JsonKeys keys)
    {
        Products = keys.List("products", Products);
        Purse = keys.Record("purse", Purse) ?? new();
    }
}

public sealed class StoreProduct : HttpRecord
{
    public string Sku = "";
    public int Cents;

    public string PriceString = "";
    public string Currency = AppStore.CURRENCY;

    protected override void Fields(JsonKeys keys)
    {
        Sku = keys.Text("sku", Sku);
        Cents = keys.Int("cents", Cents);
        PriceString = keys.Text("priceString", PriceString);
        Currency = keys.Text("currency", Currency);
    }
}

/// <summary>The player's play money, in hundredths.</summary>
public sealed class PlayMoney : HttpRecord
{
    public int Cents;

    /// <summary>The amount that is added each day, and the highest amount that a player can have.</summary>
    public int PerDay, Most;

    protected override void Fields(JsonKeys keys)
    {
        Cents = keys.Int("cents", Cents);
        PerDay = keys.Int("perDay", PerDay);
        Most = keys.Int("most", Most);
    }
}

public sealed class BuyProduct : StoreRequest<StoreAnswer>
{
    public override string Path => "buy";

    public string Sku = "";

    /// <summary>
    /// A random text that identifies the purchase. If the client sends the request again with the same text, the player pays only once.
    /// </summary>
    public string Reference = "";

    /// <summary>Any text. The receipt contains the same text.</summary>
    public string Payload = "";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        Sku = keys.Text("sku", Sku);
        Reference = keys.Text("reference", Reference);
        Payload = keys.Text("payload", Payload);
    }
}

public sealed class StoreAnswer : HttpRecord
{
    public const string BOUGHT = "bought";
    public const string CANCELLED = "cancelled";
    public const string FAILED = "failed";
    public const string TOO_LITTLE = "too_little";

    /// <summary>The result of the payment: one of the constants above.</summary>
    public string Outcome = "";

    /// <summary>The receipt for the purchase; null if nothing was bought.</summary>
    public StoreReceipt? Receipt;
    public PlayMoney Purse = new();

    protected override void Fields(JsonKeys keys)
    {
        Outcome = keys.Text("outcome", Outcome);
        Receipt = keys.Record("receipt", Receipt);
        Purse = keys.Record("purse", Purse) ?? new();
    }
}

/// <summary>The proof of a payment. The payment stays open until the client confirms that the player has received the goods.</summary>
public sealed class StoreReceipt : HttpRecord
{
    public string Receipt = "";
    public string Sku = "";
    public string Reference = "";
    public string Payload = "";

    protected override void Fields(JsonKeys keys)
    {
        Receipt = keys.Text("receipt", Receipt);
        Sku = keys.Text("sku", Sku);
        Reference = keys.Text("reference", Reference);
        Payload = keys.Text("payload", Payload);
    }
}

/// <summary>Asks for all payments that haven't been confirmed yet.</summary>
public sealed class GetPending : StoreRequest<PendingReceipts>
{
    public override string Path => "pending";
}

public sealed class PendingReceipts : HttpRecord
{
    public IReadOnlyList<StoreReceipt> Receipts = [];

    protected override void Fields(JsonKeys keys) => Receipts = keys.List("receipts", Receipts);
}

/// <summary>Confirms that the player has received the goods. This closes the payment.</summary>
public sealed class ConfirmReceipt : StoreRequest<ReceiptConfirmed>
{
    public override string Path => "confirm";

    public string Receipt = "";

    protected override void Fields(JsonKeys keys)
    {
        base.Fields(keys);
        Receipt = keys.Text("receipt", Receipt);
    }
}

public sealed class ReceiptConfirmed : HttpRecord
{
    public bool IsDone;

    protected override void Fields(JsonKeys keys) => IsDone = keys.Bool("done", IsDone);
}
