using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Coupons;

/// <summary>Exchanges a code for items.</summary>
public sealed class RedeemCoupon : HttpRequest<CouponRedeemed>
{
    public string Code = "";

    public override string Path => "coupon/redeem-coupon";

    protected override void Fields(JsonKeys keys) => Code = keys.Text("couponCode", Code);
}

public sealed class CouponRedeemed : HttpResult
{
    public bool Result;

    /// <summary>The items that the player has received.</summary>
    public IReadOnlyList<int> ItemIds = [];

    /// <summary>
    /// The key of the text that gives the reason for a refusal: "COUPON_UNKNOWN", "COUPON_USED" or "COUPON_TOO_MANY_TRIES". Clients take any
    /// other text for the first one.
    /// </summary>
    public string Message = "";

    public override string Name => "RedeemCoupon";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Bool("result", Result);
        ItemIds = keys.Ints("itemIds", ItemIds);
        Message = keys.Text("message", Message);
    }
}
