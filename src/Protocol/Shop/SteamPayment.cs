using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Shop;

/// <summary>Opens an order. The platform then asks the player to approve it.</summary>
public sealed class InitSteamPayment : HttpRequest<SteamPaymentBegun>
{
    public override string Path => "payment/init-steam-payment";

    public string PackageId = "";

    /// <summary>The player's number at the platform.</summary>
    public string SteamId = "";

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Text("package_id", PackageId);
        SteamId = keys.Text("steamId", SteamId);
    }
}

public sealed class SteamPaymentBegun : HttpResult
{
    public override string Name => "InitSteamPayment";

    /// <summary>The number of the order; empty if the package isn't sold to the player.</summary>
    public string OrderId = "";

    protected override void Fields(JsonKeys keys) => OrderId = keys.Text("orderId", OrderId);
}

/// <summary>Completes an order that the player has approved. The answer contains the goods.</summary>
public sealed class FinalizeSteamPayment : HttpRequest<SteamPaymentFinalized>
{
    public override string Path => "payment/finalize-steam-payment";

    public string OrderId = "";

    protected override void Fields(JsonKeys keys) => OrderId = keys.Text("orderId", OrderId);
}

public sealed class SteamPaymentFinalized : HttpResult
{
    public const string SUCCESS = "success";

    public override string Name => "FinalizeSteamPayment";

    public int PackageId;

    /// <summary><see cref="SUCCESS"/>, or the reason for a refusal.</summary>
    public string Status = "";
    public PaidGoods Goods = new();

    protected override void Fields(JsonKeys keys)
    {
        PackageId = keys.Int("packageId", PackageId);
        Status = keys.Text("status", Status);
        Goods = keys.Among(Goods);
    }
}
