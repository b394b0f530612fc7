using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Core;

namespace Quillfern.Server.Promotions;

/// <summary>When the merchant has which deals. All players have the same, by UTC.</summary>
internal static class DealCalendar
{
    private const long HOUR = 60 * 60, DAY = 24 * HOUR;

    private const int WEEKLY = 1_000_000, WEEKENDS = 2_000_000, MONTHLY = 3_000_000, BANK = 4_000_000;

    /// <summary>They go slowly at night and fast in the evening.</summary>
    public static LimitedTimeSchedule Weekends { get; } = new()
    {
        Id = 1,
        StartingCount = 200,
        MinimalCount = 5,
        SlowPeriodFrom = 22 * HOUR,
        SlowPeriodTo = 6 * HOUR,
        SlowPeriodMultiplier = 0.5,
        FastPeriodFrom = 17 * HOUR,
        FastPeriodTo = 21 * HOUR,
        FastPeriodMultiplier = 2,
    };

    /// <summary>What there is on the day of this second, whose time may not have come yet or be over.</summary>
    public static IEnumerable<PromotionMessageData> At(long second)
    {
        var week = UtcWeek.Of(second);
        return [OfWeek(week), OfWeekend(week), OfMonth(DateTimeOffset.FromUnixTimeSeconds(second))];
    }

    /// <summary>Tells each player once that everything counts more in his vault. The merchant's deals can wait: they are at his cart all the time.</summary>
    public static PromotionMessageData OfBank(GameEventData generous) => new()
    {
        MessageId = BANK + generous.GameEventID,
        PanelType = PanelType.MESSAGE_PROMO,
        Title = "NEWS_VAULT_TITLE",
        Label = "NEWS_VAULT_BODY",
        ButtonText = "NEWS_VAULT_ACTION",
        Action = "OPEN_VAULT_POPUP",
        StartTime = generous.StartDate,
        EndTime = generous.EndDate,
        Duration = (int)HOUR,
        Priority = 1,
    };

    private static PromotionMessageData OfWeek(UtcWeek week) => new()
    {
        MessageId = WEEKLY + (int)week.Number,
        Title = "DEAL_DOUBLE",
        Label = "DEAL_DOUBLE_TEXT",
        StartTime = week.Start,
        EndTime = week.End,
        Duration = (int)(2 * DAY),
        Packages = [DealPackages.DOUBLE],
        Pictures = [new() { Url = "art/deals/double" }],
    };

    private static PromotionMessageData OfWeekend(UtcWeek week) => new()
    {
        MessageId = WEEKENDS + (int)week.Number,
        PanelType = PanelType.LIMITED_AMOUNT,
        Title = "DEAL_WEEKEND",
        Label = "DEAL_WEEKEND_TEXT",
        StartTime = week.At(DayOfWeek.Saturday),
        EndTime = week.End,
        Packages = [DealPackages.WEEKEND],
        LimitedTimeScheduleId = Weekends.Id,
        LimitedAmount = new() { Picture = new() { TextureUrl = "art/deals/weekend" } },
    };

    /// <summary>In the first week of each.</summary>
    private static PromotionMessageData OfMonth(DateTimeOffset day)
    {
        var first = new DateTimeOffset(day.Year, day.Month, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();
        return new()
        {
            MessageId = MONTHLY + 12 * day.Year + day.Month,
            PanelType = PanelType.BUY_1_OR_BUY_ALL,
            Title = "DEAL_ONE_OR_ALL",
            StartTime = first,
            EndTime = first + 7 * DAY,
            Packages = [DealPackages.TABLE, DealPackages.BOARD, DealPackages.ALBUM, DealPackages.ALL_THREE],
            BuyOneOrAll = new()
            {
                FirstPackage = DealPackages.TABLE,
                SecondPackage = DealPackages.BOARD,
                ThirdPackage = DealPackages.ALBUM,
                AllPackage = DealPackages.ALL_THREE,
                FirstPicture = new() { TextureUrl = "art/deals/evening" },
                SecondPicture = new() { TextureUrl = "art/deals/board" },
                ThirdPicture = new() { TextureUrl = "art/deals/weekend" },
            },
        };
    }
}
