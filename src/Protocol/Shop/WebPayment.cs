using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>Begins a payment on a page in the browser.</summary>
public sealed class InitMobileWebPayment : HttpRequest<MobileWebPaymentResponse>
{
    public override string Path => "payment/init-mobile-adyen-payment";

    public string PackageId = "";

    /// <summary>By which a platform allows that its player is led outside; empty where it doesn't ask.</summary>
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

    /// <summary>The page; empty when nothing is sold.</summary>
    public string Url = "";

    protected override void Fields(JsonKeys keys) => Url = keys.Text("url", Url);
}

/// <summary>Asks what has been paid outside the game. The goods come with the answer, and each payment is named once.</summary>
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

    /// <summary>False: the player has thought better of it.</summary>
    public bool Success;
    public PaidGoods Goods = new();

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Text("packageId", PackageId);
        Success = keys.Bool("success", Success);
        Goods = keys.Among(Goods);
    }
}
