using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>Asks for the current promotions.</summary>
public sealed class GetCurrentPromotions : HttpRequest<CurrentPromotions>
{
    /// <summary>Empty for promotions that appear by themselves. Any other text asks for all that wait for some moment.</summary>
    public string Trigger = "";

    public override string Path => "PromotionMessage/get-current-promotions";
    public override Delivery Delivery => Delivery.Aside;

    protected override void Fields(JsonKeys keys) => Trigger = keys.Text("trigger", Trigger);
}

public sealed class CurrentPromotions : HttpResult
{
    public override string Name => "GetCurrentPromotions";

    public IReadOnlyList<PromotionMessageData> Promotions = [];
    public IReadOnlyList<LimitedTimeSchedule> LimitedTimeSchedules = [];

    /// <summary>How many popups of deals may open by themselves today. All other deals are found at the cart.</summary>
    public int MostByThemselves = int.MaxValue;

    protected override void Fields(JsonKeys keys)
    {
        Promotions = keys.List("promotions", Promotions);
        LimitedTimeSchedules = keys.List("limitedTimeSchedules", LimitedTimeSchedules);
        MostByThemselves = keys.Int("mostByThemselves", MostByThemselves, unless: int.MaxValue);
    }
}

/// <summary>Stores that the player sees a promotion for the first time. This begins the time for which they have it.</summary>
public sealed class MarkSeen : HttpRequest<SeenMarked>
{
    public int PromoId;

    public override string Path => "PromotionMessage/mark-seen";
    public override Delivery Delivery => Delivery.Aside;

    protected override void Fields(JsonKeys keys) => PromoId = keys.Int("promoId", PromoId);
}

public sealed class SeenMarked : HttpResult
{
    public override string Name => "MarkSeen";

    protected override void Fields(JsonKeys keys) { }
}

/// <summary>Records that a promotion has led to a purchase. The goods come with the payment.</summary>
public sealed class RegisterPurchase : HttpRequest<PurchaseRegistered>
{
    public int PromoId;

    public override string Path => "PromotionMessage/register-purchase";
    public override Delivery Delivery => Delivery.Aside;

    protected override void Fields(JsonKeys keys) => PromoId = keys.Int("promoId", PromoId);
}

public sealed class PurchaseRegistered : HttpResult
{
    public override string Name => "RegisterPurchase";

    protected override void Fields(JsonKeys keys) { }
}
