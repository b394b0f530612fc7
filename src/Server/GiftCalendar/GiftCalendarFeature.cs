using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Accounts;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Notices;
using Quillfern.Server.Shop;
using Quillfern.Server.Tables;

namespace Quillfern.Server.GiftCalendar;

/// <summary>
/// A calendar with a house for each day. Players open the door of a house by doing the day's task at the tables, or with a key if they have
/// missed the day. Days follow the player's time zone.
/// </summary>
public sealed class GiftCalendarFeature(Services services) : Feature
{
    /// <summary>How many houses a new calendar has.</summary>
    internal const int DAYS = 14;

    private const int LEVEL = 2;
    private const int WEEK = 7, KEY_PACKAGE = 1401;

    /// <summary>How many days after the last house players can still collect the bonus, before a new calendar begins.</summary>
    private const int DAYS_FOR_BONUS = 3;

    private static readonly int[] m_Steps = [5, 9, 13];

    private static readonly PublicHoliday[] m_Holidays =
    [
        new() { Day = 1, Month = 1, Holiday = "HOLIDAY_NEW_YEAR" },
        new() { Day = 14, Month = 2, Holiday = "HOLIDAY_VALENTINE" },
        new() { Day = 31, Month = 10, Holiday = "HOLIDAY_HALLOWEEN" },
        new() { Day = 24, Month = 12, Holiday = "HOLIDAY_CHRISTMAS_EVE" },
        new() { Day = 25, Month = 12, Holiday = "HOLIDAY_CHRISTMAS" },
        new() { Day = 31, Month = 12, Holiday = "HOLIDAY_NEW_YEARS_EVE" },
    ];

    private readonly DoorStore m_Store = new(services.Database);

    public override string Name => "giftCalendar";

    public override IReadOnlyList<string> Storage => DoorStore.Storage;

    public override void Begin() => services.Get<ShopFeature>()?.Sell(new(new PackageData
    {
        PackageId = KEY_PACKAGE,
        Name = "HOUSE_KEY",
        Sku = "com.orvanesoft.quillfern.calendar01",
        DollarPrice = "0.99",
        Items = [new() { ItemId = ItemIds.HOUSE_KEY }],
    }));

    public override void AddTo(Commands commands)
    {
        commands.On<GetGiftCalendar, GiftCalendarInfo>((call, _) => new() { Calendar = Describe(call.Player) });
        commands.On<ClaimGiftCalendarDay, GiftCalendarClaimed>((call, request) => Claim(call.Player, request.GiftCalendarEventId));
        commands.On<ClaimGiftCalendarBonus, GiftCalendarBonusClaimed>((call, _) => ClaimBonus(call.Player));
    }

    public override void CatchUp(CommandCall call) =>
        call.Others.Add(Result.Of(new GiftCalendarInfo { Calendar = Describe(call.PlayerId, m_Store.Lane(call.PlayerId)) }));

    public override void Count(PlayedHand hand)
    {
        foreach (var player in hand.Players)
        {
            var today = (int)services.Days.Today(player.Player);
            if (m_Store.Lane(player.Player) is not { } lane || today >= lane.AfterLast
                || m_Store.Doors(player.Player).FirstOrDefault(door => door.Day == today) is not { } door)
                continue;
            var task = TaskOf(lane, door);
            var gain = task.Count(hand, player);
            var table = $" {hand.Template} ";
            if (gain == 0 || door.Progress >= door.Target || task.IsOncePerTable && door.Tables.Contains(table, StringComparison.Ordinal)) continue;
            var further = door with { Progress = Math.Min(door.Target, door.Progress + gain), Tables = task.IsOncePerTable ? door.Tables + table : "" };
            m_Store.Save(player.Player, further);
            hand.Add(player.Player, GiftCalendarProgress.COMMAND, new GiftCalendarProgress
            {
                missionId = door.Day,
                value = further.Progress,
                countedTemplateIds = [.. further.Counted],
            });
        }
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) =>
        dataPairs[PublicHoliday.KEY] = new JsonArray([.. m_Holidays.Select(static holiday => holiday.ToJson())]).ToJsonString();

    public override void Audit(int player, JsonObject ledger) => ledger["calendar"] = new JsonObject(m_Store.Doors(player)
        .Where(static door => door.Progress > 0).Select(static door => KeyValuePair.Create($"{door.Day}", (JsonNode?)door.Progress)));

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "calendar") return null;
        var player = order.Int("userId");
        if (order.Has("days")) Build(player, (int)services.Days.Today(player) - order.Int("startedDaysAgo"), Math.Clamp(order.Int("days"), 1, 4 * WEEK));
        var lane = m_Store.Lane(player) ?? throw new FormatException("The player has no calendar.");
        foreach (var (day, value) in order.Member("progress").Flatten())
        {
            var door = m_Store.Doors(player)[int.Parse(day, System.Globalization.CultureInfo.InvariantCulture) - 1];
            m_Store.Save(player, door with { Progress = long.Parse(value, System.Globalization.CultureInfo.InvariantCulture) });
        }
        return new() { ["calendarId"] = lane.FirstDay };
    }

    private static DoorTask TaskOf(Lane lane, Door door) => DoorTask.All[(door.Day - lane.FirstDay) % DoorTask.All.Count];

    private static bool IsSpecial(Lane lane, int day) => (day - lane.FirstDay + 1) % WEEK == 0;

    /// <summary>Describes the player's calendar. If a new calendar is due, it begins now.</summary>
    private EventCalendarData? Describe(Account player)
    {
        var today = (int)services.Days.Today(player.Id);
        var lane = m_Store.Lane(player.Id);
        if (lane is null ? player.Level >= LEVEL : lane.IsBonusClaimed || today >= lane.AfterLast + DAYS_FOR_BONUS)
        {
            if (lane is not null) SendGifts(player.Id, lane);
            lane = Build(player.Id, today, DAYS);
        }
        return Describe(player.Id, lane);
    }

    private EventCalendarData? Describe(int player, Lane? lane) => lane is null ? null : LookOf(player, lane).AddTo(new()
    {
        GiftCalendarId = lane.FirstDay,
        BonusClaimed = lane.IsBonusClaimed,
        ItemId = ItemIds.HOUSE_KEY,
        PackageId = KEY_PACKAGE,
        Rewards = m_Steps,
        Events = [.. m_Store.Doors(player).Select(door => new EventCalendarEvent
        {
            GiftCalendarEventId = door.Day,
            Title = TaskOf(lane, door).Title,
            Way = TaskOf(lane, door).Game.Destination,
            Progress = door.Progress,
            Target = door.Target,
            IsClaimed = door.IsClaimed,
            StartTime = services.Days.StartOf(player, door.Day),
            EndTime = services.Days.StartOf(player, door.Day + 1),
            IsSpecialEvent = IsSpecial(lane, door.Day),
            CountedTemplateIds = [.. door.Counted],
        })],
    });

    /// <summary>Returns the calendar's look, which follows from its first day and so stays the same to the end.</summary>
    private LaneLook LookOf(int player, Lane lane) =>
        LaneLook.Of(services.Get<CalendarFeature>()?.SeasonAt(services.Days.MiddayOf(player, lane.FirstDay)) ?? "", lane.FirstDay);

    /// <summary>
    /// Sends the gifts that the player has earned but not collected. There is one letter for each kind of gift, not for each door, since each
    /// letter appears on the screen at the log-in.
    /// </summary>
    private void SendGifts(int player, Lane lane)
    {
        var done = m_Store.Doors(player).Where(static door => door.IsClaimed || door.Progress >= door.Target).ToArray();
        IEnumerable<Prize> gifts = done.Where(static door => !door.IsClaimed).SelectMany(door => GiftsOf(player, lane, door.Day));
        if (!lane.IsBonusClaimed) gifts = gifts.Concat(BonusFor(player, done.Length));
        foreach (var same in gifts.GroupBy(static gift => (gift.Type, Item: gift.Type == Prize.ITEM ? (int)gift.Value : 0)))
            services.Get<NoticesFeature>()?.Send(player, new Notice
            {
                Type = Notice.CUSTOM_GIFT,
                User = new() { Title = "GIFT_CALENDAR" },
                Request = new(same.Key.Type == Prize.ITEM
                    ? Prize.Item(same.Key.Item, same.Sum(static gift => gift.Amount))
                    : new Prize(same.Key.Type, same.Sum(static gift => gift.Value))),
            });
    }

    /// <summary>Begins a new calendar, and gives the player a key, with which they can open the door of a day that they miss.</summary>
    private Lane Build(int player, int firstDay, int days)
    {
        var lane = new Lane(firstDay, days, false);
        m_Store.Clear(player);
        m_Store.Save(player, lane);
        for (var day = firstDay; day < lane.AfterLast; day++)
        {
            var task = DoorTask.All[(day - firstDay) % DoorTask.All.Count];
            m_Store.Save(player, new Door(day, 0, task.IsInUnits ? task.Target * UnitOf(player) : task.Target, false, ""));
        }
        services.Purse.Give(player, Prize.Item(ItemIds.HOUSE_KEY));
        return lane;
    }

    private long UnitOf(int player) => PrizeUnit.For(services.Accounts.Get(player));

    private GiftCalendarClaimed Claim(Account player, int day)
    {
        if (m_Store.Lane(player.Id) is not { } lane || m_Store.Doors(player.Id).FirstOrDefault(door => door.Day == day) is not { } door)
            return new() { GiftCalendarEventId = day, Message = "no such day" };
        if (door.IsClaimed) return new() { GiftCalendarEventId = day, Message = "mission_already_claimed" };
        var isMissed = day < services.Days.Today(player.Id);
        if (door.Progress < door.Target && !(isMissed && services.Purse.TryTake(player.Id, Prize.Item(ItemIds.HOUSE_KEY))))
            return new() { GiftCalendarEventId = day, Message = isMissed ? "no key" : "not done yet" };
        m_Store.Save(player.Id, door with { IsClaimed = true });
        return new() { GiftCalendarEventId = day, Success = true, Rewards = Give(player.Id, GiftsOf(player.Id, lane, day)) };
    }

    private IReadOnlyList<Prize> GiftsOf(int player, Lane lane, int day) =>
        IsSpecial(lane, day) ? [Prize.Chips(10 * UnitOf(player)), Prize.Item(ItemIds.SPIN_TOKEN)]
        : (day - lane.FirstDay) % 2 == 0 ? [Prize.Chips(3 * UnitOf(player))]
        : [Prize.BoardMoney(10)];

    private GiftCalendarBonusClaimed ClaimBonus(Account player)
    {
        if (m_Store.Lane(player.Id) is not { } lane) return new() { Message = "cannot claim bonus reward yet" };
        if (lane.IsBonusClaimed) return new() { GiftCalendarId = lane.FirstDay, Message = "bonus already claimed" };
        var bonus = BonusFor(player.Id, m_Store.Doors(player.Id).Count(static door => door.IsClaimed));
        if (services.Days.Today(player.Id) < lane.AfterLast || bonus.Count == 0)
            return new() { GiftCalendarId = lane.FirstDay, Message = "cannot claim bonus reward yet" };
        m_Store.Save(player.Id, lane with { IsBonusClaimed = true });
        return new() { GiftCalendarId = lane.FirstDay, Success = true, Rewards = Give(player.Id, bonus) };
    }

    /// <summary>Returns the bonus for the given number of open doors; empty if there are too few.</summary>
    private IReadOnlyList<Prize> BonusFor(int player, int opened)
    {
        var step = m_Steps.Count(needed => opened >= needed);
        var chips = Prize.Chips((10 << step) * UnitOf(player));
        return step switch
        {
            0 => [],
            1 => [chips],
            _ => [chips, Prize.Item(ItemIds.SPIN_TOKEN)],
        };
    }

    private IReadOnlyList<Prize> Give(int player, IReadOnlyList<Prize> rewards)
    {
        services.Purse.Give(player, rewards);
        return rewards;
    }
}
