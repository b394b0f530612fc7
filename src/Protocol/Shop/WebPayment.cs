using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>Begins a payment on a page in the browser.</summary>
public sealed class InitMobileWebPayment : HttpRequest<MobileWebPaymentResponse>
{
    public override string Path => "payment/init-mobile-adyen-payment";

    public string PackageId = "";

    /// <summary>A token from platforms that allow their players to pay elsewhere; empty if the platform needs none.</summary>
    public string ExternalTransactionToken = "";

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Text("packageId", PackageId);
        ExternalTransactionToken = keys.Text("externalTransactionToken", ExternalTransactionToken, unless: "");
    }
}

public sealed class MobileWebPaymentResponse : HttpResult
{
    public override string Name => "InitMobileAdyenPayment";

    /// <summary>The address of the page; empty if the package isn't sold to the player.</summary>
    public string Url = "";

    protected override void Fields(JsonKeys keys) => Url = keys.Text("url", Url);
}

/// <summary>Asks for payments that were made outside the game. The answer contains the goods. Each payment is reported only once.</summary>
public sealed class CheckPaymentQueue : HttpRequest<PaymentQueue>
{
    public override string Path => "payment/check-payment-queue";

    protected override void Fields(JsonKeys keys) { }
}

public sealed class PaymentQueue : HttpResult
{
    public override string Name => "CheckPaymentQueue";

    public IReadOnlyList<QueuedPayment> Results = [];

    protected override void Fields(JsonKeys keys) => Results = keys.List("results", Results);
}

public sealed class QueuedPayment : HttpRecord
{
    public string PackageId = "";

    /// <summary>False if the player has cancelled the payment on the page.</summary>
    public bool Success;
    public PaidGoods Goods = new();

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Text("packageId", PackageId);
        Success = keys.Bool("success", Success);
        Goods = keys.Among(Goods);
    }
}
