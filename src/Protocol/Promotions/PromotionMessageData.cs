using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Promotions;

/// <summary>
/// Something that the merchant cries out, for a while. Here stands what all have in common; what belongs to some of the kinds only has a
/// record of its own.
/// </summary>
public sealed class PromotionMessageData : HttpRecord
{
    public int MessageId;
    public PanelType PanelType;

    /// <summary>The key of what it is called.</summary>
    public string Title = "";

    /// <summary>In which the promotion is cried out at all; server seconds.</summary>
    public long StartTime, EndTime;

    /// <summary>How long a player has the promotion from when he first saw it, in seconds, and when that was. 0 for who hasn't.</summary>
    public int Duration;
    public long Cooldown;

    /// <summary>Of several the highest comes first.</summary>
    public int Priority;

    /// <summary>The moment that it waits for, one of <see cref="PromotionTriggers"/>. Empty for what comes by itself.</summary>
    public string Trigger = "";

    /// <summary>The packages that the promotion sells.</summary>
    public IReadOnlyList<int> Packages = [];

    /// <summary>How many of the goods this player can have at most, after what he has bought.</summary>
    public int AmountLeft = int.MaxValue;

    /// <summary>Of DIRECT_PURCHASE, BOTH, LIMITED_AMOUNT and MESSAGE_PROMO.</summary>
    public PromotionSign Sign = new();

    /// <summary>Of ROLLING_OFFER.</summary>
    public RollingOfferData? RollingOffer;

    /// <summary>Of BUY_1_OR_BUY_ALL.</summary>
    public BuyOneOrAllTheme? BuyOneOrAll;

    /// <summary>Of LIMITED_AMOUNT.</summary>
    public LimitedAmountTheme? LimitedAmount;

    /// <summary>Trains, and what waits for a moment, are there for everybody until the same second.</summary>
    public bool HasOwnTime => Duration > 0 && RollingOffer is null && Trigger.Length == 0;

    public int PackageId => Packages.Count > 0 ? Packages[0] : 0;

    /// <summary>When the promotion ends for this player, in server seconds.</summary>
    public long End => HasOwnTime && Cooldown > 0 ? Math.Min(EndTime, Cooldown + Duration) : EndTime;

    /// <summary>How many of the goods the player can have now. Both sides count here: the server sells no more than the player sees.</summary>
    public int CountAt(long now, IEnumerable<LimitedTimeSchedule> schedules) =>
        schedules.FirstOrDefault(schedule => schedule.Id == LimitedAmount?.ScheduleId) is { } schedule
            ? Math.Min(AmountLeft, schedule.CountAt(StartTime, EndTime, now))
            : AmountLeft;

    /// <summary>The player has bought one of its packages: of what is limited there is one fewer, and everything else he can have once.</summary>
    public void NoteSale(long now, IEnumerable<LimitedTimeSchedule> schedules) =>
        AmountLeft = PanelType switch { PanelType.LIMITED_AMOUNT => CountAt(now, schedules) - 1, PanelType.ROLLING_OFFER => AmountLeft, _ => 0 };

    protected override void Fields(JsonKeys keys)
    {
        MessageId = keys.Int("messageId", MessageId);
        PanelType = Enum.TryParse<PanelType>(keys.Text("panelType", $"{PanelType}"), out var type) && Enum.IsDefined(type) ? type : PanelType.DIRECT_PURCHASE;
        Title = keys.Text("title", Title);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
        Duration = keys.Int("duration", Duration);
        Cooldown = keys.Long("cooldown", Cooldown);
        Priority = keys.Int("priority", Priority);
        Trigger = keys.Text("trigger", Trigger);
        // Written as texts.
        Packages = keys.List("packages", Packages, static one => int.TryParse($"{one}", out var package) ? package : 0, static package => $"{package}");
        AmountLeft = keys.Int("amountLeft", AmountLeft, unless: int.MaxValue);
        Sign = keys.Among(Sign);
        RollingOffer = keys.Among(RollingOfferData.KEY, RollingOffer);
        BuyOneOrAll = keys.Record("buy1OrAll", BuyOneOrAll);
        LimitedAmount = keys.Among(LimitedAmountTheme.KEY, LimitedAmount);
    }
}

public static class PromotionTriggers
{
    /// <summary>The player has no token left for the wheel.</summary>
    public const string OUT_OF_SPINS = "OUT_OF_SPINS";
}
