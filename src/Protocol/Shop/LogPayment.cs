using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>How far a purchase has come.</summary>
public static class PaymentState
{
    /// <summary>The purchase is about to go to the store. What it brings is fixed from now on.</summary>
    public const int INITIATED = 1;

    /// <summary>The store has been paid: the goods are handed over.</summary>
    public const int COMPLETED = 2;

    public const int CANCELLED = 5;
    public const int FAILED = 10;
}

/// <summary>Tells the server of a purchase. Only what the store's own book confirms is paid out.</summary>
public sealed class LogPayment : HttpRequest<PaymentLogged>
{
    public override string Path => "PaymentLog/log-payment";
    public override Delivery Delivery { get; } = new() { IsReport = true };

    /// <summary>One of <see cref="PaymentState"/>.</summary>
    public int State;
    public int PackageId;
    public string Sku = "";

    /// <summary>The purchase's own name, given to it by the client.</summary>
    public string Reference = "";

    /// <summary>The player's level when he saw the price tag.</summary>
    public int Level;

    /// <summary>What the store has given for the payment.</summary>
    public string Receipt = "";
    public string Details = "";
    public string Platform = "";

    protected override void Fields(JsonKeys keys)
    {
        State = keys.Int("state", State);
        PackageId = keys.Int("package_id", PackageId);
        Sku = keys.Text("sku", Sku);
        Reference = keys.Text("reference", Reference);
        Level = keys.Int("level", Level);
        Receipt = keys.Text("receipt_data", Receipt);
        Details = keys.Text("details", Details);
        Platform = keys.Text("platform", Platform);
    }
}

public sealed class PaymentLogged : HttpResult
{
    public override string Name => "LogPayment";

    /// <summary>False: the package isn't sold, or there is no such payment. Nothing was given.</summary>
    public bool Status;

    /// <summary>This very call has paid the goods out.</summary>
    public bool Credited;

    public int PackageId;
    public PaidGoods Goods = new();

    protected override void Fields(JsonKeys keys)
    {
        Status = keys.Bool("status", Status);
        Credited = keys.Bool("credited", Credited, unless: false);
        PackageId = keys.Int("packageId", PackageId);
        Goods = keys.Among(Goods);
    }
}
