using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

public sealed class GetCurrentPromotions : HttpRequest<CurrentPromotions>
{
    /// <summary>
    /// Empty to get the promotions that appear by themselves. With any other text, the answer contains all promotions that wait for a
    /// certain moment.
    /// </summary>
    public string Trigger = "";

    /// <summary>
    /// Whether the game is still loading, which must not wait for this answer. Not sent. Later requests keep their turn, so that no older
    /// answer brings back what the player has bought or claimed in the meantime.
    /// </summary>
    public bool IsAtStart;

    public override string Path => "PromotionMessage/get-current-promotions";
    public override Delivery Delivery => Delivery.Aside with { Overtakes = IsAtStart, TellsStanding = !IsAtStart };

    protected override void Fields(JsonKeys keys) => Trigger = keys.Text("trigger", Trigger, unless: "");
}

public sealed class CurrentPromotions : HttpResult
{
    public override string Name => "GetCurrentPromotions";

    public IReadOnlyList<PromotionMessageData> Promotions = [];
    public IReadOnlyList<LimitedTimeSchedule> LimitedTimeSchedules = [];

    protected override void Fields(JsonKeys keys)
    {
        Promotions = keys.List("promotions", Promotions);
        LimitedTimeSchedules = keys.List("limitedTimeSchedules", LimitedTimeSchedules);
    }
}

/// <summary>
/// Stores that the player has seen a promotion for the first time. The time in which they can use the promotion begins now.
/// </summary>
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

/// <summary>
/// Records that the player has bought something from a promotion. The payment itself, and not this request, brings the goods.
/// </summary>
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
