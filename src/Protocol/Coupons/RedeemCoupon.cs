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
    /// The reason for a refusal: one of <see cref="CouponRefusals"/>, or the key of another text. Clients take a text that they don't have for
    /// the first one.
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

/// <summary>Reasons why the server doesn't take a code. They are also the keys of texts for the player.</summary>
public static class CouponRefusals
{
    public const string UNKNOWN = "COUPON_UNKNOWN";
    public const string USED = "COUPON_USED";
    public const string TOO_MANY_TRIES = "COUPON_TOO_MANY_TRIES";
}
