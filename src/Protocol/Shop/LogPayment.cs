using System.Globalization;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>The states of a purchase.</summary>
public static class PaymentState
{
    /// <summary>The player is about to pay in the store. The price and the goods can't change any more.</summary>
    public const int INITIATED = 1;

    /// <summary>The player has paid, so the server hands over the goods.</summary>
    public const int COMPLETED = 2;

    public const int CANCELLED = 5;
    public const int FAILED = 10;
}

/// <summary>
/// Reports the state of a purchase to the server. The server hands over the goods only if the store confirms the payment.
/// </summary>
public sealed class LogPayment : HttpRequest<PaymentLogged>
{
    public override string Path => "PaymentLog/log-payment";

    /// <summary>
    /// If this fails after the player has paid, they are informed. In all other states, the purchase continues even without an answer.
    /// </summary>
    public override Delivery Delivery => new() { IsAwaited = State == PaymentState.COMPLETED, IsReport = true };

    /// <summary>The state of the purchase: one of <see cref="PaymentState"/>.</summary>
    public int State;
    public int PackageId;
    public string Sku = "";

    /// <summary>The random text by which the client identifies the purchase. Empty from clients that send none.</summary>
    public string Reference = "";

    /// <summary>The player's level when they saw the price.</summary>
    public int Level;

    /// <summary>The store's receipt for the payment.</summary>
    public string Receipt = "";
    public string Details = "";
    public string Platform = "";

    protected override void Fields(JsonKeys keys)
    {
        State = keys.Int("state", State);
        // The package's number is sent as a text.
        PackageId = int.TryParse(keys.Text("package_id", $"{PackageId}"), CultureInfo.InvariantCulture, out var package) ? package : 0;
        Sku = keys.Text("sku", Sku);
        Reference = keys.Text("reference", Reference);
        Level = keys.Int("level", Level);
        Receipt = keys.Text("receipt_data", Receipt);
        Details = keys.Text("details", Details);
        Platform = keys.Text("platform", Platform);
        // Other servers expect this number with each payment.
        keys.Int("source", 2);
    }
}

public sealed class PaymentLogged : HttpResult
{
    public override string Name => "LogPayment";

    /// <summary>False if the package isn't sold, or if there is no such payment. The player has then received nothing.</summary>
    public bool Status;

    /// <summary>Whether the player has received the goods because of this request. False if an earlier request has brought them.</summary>
    public bool Credited;

    public int PackageId;
    public PaidGoods Goods = new();

    protected override void Fields(JsonKeys keys)
    {
        Status = keys.Bool("status", Status);
        // Some servers only answer that the payment counts.
        Credited = keys.Bool("credited", Credited || keys.All.Bool("status"));
        PackageId = keys.Int("packageId", PackageId);
        Goods = keys.Among(Goods);
    }
}
