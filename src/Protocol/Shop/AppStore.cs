using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>What the store is asked. It is no part of the game's server: it knows products and payments, and nothing of what is in a package.</summary>
public abstract class StoreRequest<TAnswer> : HttpRecord where TAnswer : HttpRecord, new()
{
    /// <summary>Below <see cref="AppStore.PATH"/>.</summary>
    public abstract string Path { get; }

    /// <summary>Who asks, by his log-in.</summary>
    public string Token = "";

    protected override void Fields(JsonKeys keys) => Token = keys.Text("token", Token);
}

public static class AppStore
{
    public const string PATH = "/store/";

    /// <summary>Play money is no currency.</summary>
    public const string CURRENCY = "XXX";
}

public sealed class GetProducts : StoreRequest<StoreShelf>
{
    public override string Path => "products";
}

/// <summary>All that can be bought, and what the player may spend.</summary>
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

/// <summary>All in hundredths.</summary>
public sealed class PlayMoney : HttpRecord
{
    public int Cents;

    /// <summary>What comes with each day, and how much is kept at most.</summary>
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

    /// <summary>The purchase's own name. Asked for twice it is paid once.</summary>
    public string Reference = "";

    /// <summary>Comes back with the receipt.</summary>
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

    /// <summary>How the payment has ended: one of the words above.</summary>
    public string Outcome = "";

    /// <summary>For what was bought.</summary>
    public StoreReceipt? Receipt;
    public PlayMoney Purse = new();

    protected override void Fields(JsonKeys keys)
    {
        Outcome = keys.Text("outcome", Outcome);
        Receipt = keys.Record("receipt", Receipt);
        Purse = keys.Record("purse", Purse) ?? new();
    }
}

/// <summary>Proves a payment. It stays open until its buyer says that he has got the goods.</summary>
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

/// <summary>Asks for all that has been paid and isn't closed yet.</summary>
public sealed class GetPending : StoreRequest<PendingReceipts>
{
    public override string Path => "pending";
}

public sealed class PendingReceipts : HttpRecord
{
    public IReadOnlyList<StoreReceipt> Receipts = [];

    protected override void Fields(JsonKeys keys) => Receipts = keys.List("receipts", Receipts);
}

/// <summary>The goods have arrived: the store forgets the payment.</summary>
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
