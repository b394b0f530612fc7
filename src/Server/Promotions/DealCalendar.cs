using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Core;

namespace Quillfern.Server.Promotions;

/// <summary>
/// The merchant's regular deals, and a message about the vault. They appear for all players at the same time, by UTC. Some of them end
/// earlier for players who have seen them: see <see cref="PromotionMessageData.HasOwnTime"/>. Two kinds of deals that open by
/// themselves would do so one after the other, so the kinds take turns: one at the beginning of the week, one at its end, and in some weeks
/// another one between them.
/// </summary>
internal sealed class DealCalendar(Schedule schedule)
{
    private const string OF_WEEK = "dealOfWeek", OF_WEEKEND = "dealOfWeekend", OF_MONTH = "dealOfMonth";

    /// <summary>The deal of a month comes every this many weeks.</summary>
    private const int WEEKS = 4;

    /// <summary>
    /// Seconds for which the message about the vault is sent after it was first sent to a player, since the game may ask more than once before it
    /// shows the message.
    /// </summary>
    private const int MESSAGE_SECONDS = 2 * 60;

    private const int WEEKLY = 1_000_000, WEEKENDS = 2_000_000, MONTHLY = 3_000_000, VAULT = 4_000_000, BESIDE = 6_000_000;

    /// <summary>How fast the packages of a weekend deal sell out: slowly at night, and fast in the evening.</summary>
    public static LimitedTimeSchedule Weekends { get; } = new()
    {
        Id = 1,
        StartingCount = 200,
        MinimalCount = 5,
        SlowPeriodFrom = 22 * SecondsIn.HOUR,
        SlowPeriodTo = 6 * SecondsIn.HOUR,
        SlowPeriodMultiplier = 0.5,
        FastPeriodFrom = 17 * SecondsIn.HOUR,
        FastPeriodTo = 21 * SecondsIn.HOUR,
        FastPeriodMultiplier = 2,
    };

    public void Begin()
    {
        schedule.Plan(OF_WEEK, Rhythms.Weekly(DayOfWeek.Monday, DayOfWeek.Wednesday));
        schedule.Plan(OF_WEEKEND, Rhythms.Weekly(DayOfWeek.Saturday, DayOfWeek.Sunday));
        var weekly = Rhythms.Weekly(DayOfWeek.Thursday, DayOfWeek.Friday);
        schedule.Plan(OF_MONTH, second => weekly(second).Where(static week => week.Number % WEEKS == 0));
    }

    /// <summary>Returns the current deals and those that begin soon.</summary>
    /// <param name="lenience">Seconds after its end in which a deal is still returned, for players who are about to pay.</param>
    public IEnumerable<PromotionMessageData> Of(long lenience) =>
    [
        .. schedule.Of(OF_WEEK, lenience).Select(OfWeek),
        .. schedule.Of(OF_WEEK, lenience).Select(BesideOfWeek),
        .. schedule.Of(OF_WEEKEND, lenience).Select(OfWeekend),
        .. schedule.Of(OF_MONTH, lenience).Select(OfMonth),
        .. schedule.Of(GameEventKinds.VAULT_MULTIPLIER).Select(OfVault),
    ];

    /// <summary>Creates the message that the vault collects more chips now.</summary>
    private static PromotionMessageData OfVault(Occasion weekend) => new()
    {
        MessageId = VAULT + (int)weekend.Number,
        PanelType = PanelType.MESSAGE_PROMO,
        Title = "NEWS_VAULT_TITLE",
        Sign = new() { Label = "NEWS_VAULT_BODY", ButtonText = "NEWS_VAULT_ACTION", Action = PromotionSign.OPEN_VAULT },
        StartTime = weekend.Start,
        EndTime = weekend.End,
        Duration = MESSAGE_SECONDS,
    };

    private static PromotionMessageData OfWeek(Occasion week) => Double(week, WEEKLY, "DEAL_DOUBLE", "double", DealPackages.DOUBLE);

    /// <summary>Creates the second deal of a week: board money and dice take turns.</summary>
    private static PromotionMessageData BesideOfWeek(Occasion week) => week.Number % 2 == 0
        ? Double(week, BESIDE, "DEAL_MONEY", "money", DealPackages.DOUBLE_MONEY)
        : Double(week, BESIDE, "DEAL_DICE", "board", DealPackages.DOUBLE_DICE);

    private static PromotionMessageData Double(Occasion week, int first, string title, string picture, int package) => new()
    {
        MessageId = first + (int)week.Number,
        Title = title,
        Sign = new() { Label = "DEAL_DOUBLE_TEXT", Pictures = [new() { Url = $"art/deals/{picture}" }] },
        StartTime = week.Start,
        EndTime = week.End,
        Duration = (int)(2 * SecondsIn.DAY),
        Packages = [package],
    };

    private static PromotionMessageData OfWeekend(Occasion weekend) => new()
    {
        MessageId = WEEKENDS + (int)weekend.Number,
        PanelType = PanelType.LIMITED_AMOUNT,
        Title = "DEAL_WEEKEND",
        Sign = new() { Label = "DEAL_WEEKEND_TEXT" },
        StartTime = weekend.Start,
        EndTime = weekend.End,
        Packages = [DealPackages.WEEKEND],
        LimitedAmount = new() { ScheduleId = Weekends.Id, Picture = new() { TextureUrl = "art/deals/weekend" } },
    };

    private static PromotionMessageData OfMonth(Occasion month) => new()
    {
        MessageId = MONTHLY + (int)month.Number,
        PanelType = PanelType.BUY_1_OR_BUY_ALL,
        Sign = new() { Label = "DEAL_ONE_OR_ALL" },
        StartTime = month.Start,
        EndTime = month.End,
        Packages = [DealPackages.TABLE, DealPackages.BOARD, DealPackages.ALBUM, DealPackages.ALL_THREE],
        BuyOneOrAll = new()
        {
            FirstPackage = DealPackages.TABLE,
            SecondPackage = DealPackages.BOARD,
            ThirdPackage = DealPackages.ALBUM,
            AllPackage = DealPackages.ALL_THREE,
            FirstPicture = new() { TextureUrl = "art/deals/evening" },
            SecondPicture = new() { TextureUrl = "art/deals/board" },
            ThirdPicture = new() { TextureUrl = "art/deals/album" },
        },
    };
}
