using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>
/// A deal or a message that the merchant shows for some time. Data that only some kinds of promotions need is in separate records.
/// </summary>
public sealed class PromotionMessageData : HttpRecord
{
    public int MessageId;
    public PanelType PanelType;

    /// <summary>The key of the promotion's title. Panels of the type BUY_1_OR_BUY_ALL use the label of <see cref="Sign"/> instead.</summary>
    public string Title = "";

    /// <summary>When the promotion begins and ends, in server seconds.</summary>
    public long StartTime, EndTime;

    /// <summary>
    /// How many seconds a player can use the promotion after they have first seen it, and when that was, in server seconds. Cooldown is 0
    /// if they haven't seen it yet.
    /// </summary>
    public int Duration;
    public long Cooldown;

    /// <summary>Promotions with a higher priority are shown first.</summary>
    public int Priority;

    /// <summary>
    /// The moment for which the promotion waits: one of <see cref="PromotionTriggers"/>. Empty if the game shows the promotion without a
    /// special reason.
    /// </summary>
    public string Trigger = "";

    /// <summary>The packages that the promotion sells.</summary>
    public IReadOnlyList<int> Packages = [];

    /// <summary>The highest number of packages that this player can still buy.</summary>
    public int AmountLeft = int.MaxValue;

    /// <summary>Used by panels of all types but ROLLING_OFFER.</summary>
    public PromotionSign Sign = new();

    /// <summary>Set only for panels of the type ROLLING_OFFER.</summary>
    public RollingOfferData? RollingOffer;

    /// <summary>Set only for panels of the type BUY_1_OR_BUY_ALL.</summary>
    public BuyOneOrAllTheme? BuyOneOrAll;

    /// <summary>Set only for panels of the type LIMITED_AMOUNT.</summary>
    public LimitedAmountTheme? LimitedAmount;

    /// <summary>
    /// Whether each player has a time of their own, which begins when they first see the promotion. Only single packages and messages have
    /// one. All other promotions, and those that wait for a certain moment, end for all players at the same time.
    /// </summary>
    public bool HasOwnTime =>
        Duration > 0 && Trigger.Length == 0 && PanelType is PanelType.DIRECT_PURCHASE or PanelType.BOTH or PanelType.MESSAGE_PROMO;

    public int PackageId => Packages.Count > 0 ? Packages[0] : 0;

    /// <summary>When the promotion ends for this player, in server seconds.</summary>
    public long End => HasOwnTime && Cooldown > 0 ? Math.Min(EndTime, Cooldown + Duration) : EndTime;

    /// <summary>
    /// Returns how many packages the player can buy now. Client and server both use this method, so the server sells no more than the
    /// player sees.
    /// </summary>
    public int CountAt(long now, IEnumerable<LimitedTimeSchedule> schedules) =>
        schedules.FirstOrDefault(schedule => schedule.Id == LimitedAmount?.ScheduleId) is { } schedule
            ? Math.Min(AmountLeft, schedule.CountAt(StartTime, EndTime, now))
            : AmountLeft;

    /// <summary>
    /// Records that the player has bought a package. They can buy more if the promotion is a train, or sells a limited number and has some
    /// left. All other promotions can be used only once.
    /// </summary>
    public void NoteSale(long now, IEnumerable<LimitedTimeSchedule> schedules) =>
        AmountLeft = PanelType switch { PanelType.LIMITED_AMOUNT => CountAt(now, schedules) - 1, PanelType.ROLLING_OFFER => AmountLeft, _ => 0 };

    protected override void Fields(JsonKeys keys)
    {
        MessageId = keys.Int("messageId", MessageId);
        PanelType = Enum.TryParse<PanelType>(keys.Text("panelType", $"{PanelType}"), out var type) && Enum.IsDefined(type) ? type : PanelType.DIRECT_PURCHASE;
        Title = keys.Text(PanelType == PanelType.LIMITED_AMOUNT ? "label" : "title", Title);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Duration = keys.Int("duration", Duration);
        Cooldown = keys.Long("cooldown", Cooldown);
        Priority = keys.Int("priority", Priority);
        Trigger = keys.Text("trigger", Trigger);
        // The numbers of the packages are sent as texts.
        Packages = keys.List("packages", Packages, static one => int.TryParse($"{one}", out var package) ? package : 0, static package => $"{package}");
        AmountLeft = keys.Int("amountLeft", AmountLeft, unless: int.MaxValue);
        Sign = keys.Among(Sign);
        if (PanelType == PanelType.ROLLING_OFFER) RollingOffer = keys.Among(RollingOfferData.KEY, RollingOffer);
        BuyOneOrAll = keys.Record("buy1OrAll", BuyOneOrAll);
        LimitedAmount = keys.Among(LimitedAmountTheme.KEY, LimitedAmount);
    }
}

public static class PromotionTriggers
{
    /// <summary>The player comes to the merchant's cart.</summary>
    public const string CART = "CART";

    /// <summary>The player wants to spin a wheel but has no token left.</summary>
    public const string OUT_OF_SPINS = "OUT_OF_SPINS";
}
