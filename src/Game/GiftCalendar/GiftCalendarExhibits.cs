using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftCalendar;

public static class GiftCalendarExhibits
{
    private const int DAY = TimeManager.TIME_ONE_DAY_IN_SECONDS;

    private static readonly (string Title, int Target)[] m_Tasks =
    [
        ("CALENDAR_PLAY_HANDS", 20),
        ("CALENDAR_WIN_HANDS", 5),
        ("CALENDAR_WIN_CHIPS", 20_000),
        ("CALENDAR_SEE_FLOPS", 10),
        ("CALENDAR_PLAY_BLACKJACK", 10),
        ("CALENDAR_WIN_TWO_PAIRS", 1),
        ("CALENDAR_PLAY_TABLES", 3),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("EventCalendarPopup", static () => Lane(14, 8, 20),
            new ExhibitState("Today", static node => Replace(node, Lane(14, 8, 12))),
            new ExhibitState("Missed, no key", static node =>
            {
                ShopExhibits.FillShelves();
                var lane = Lane(14, 8, 12);
                InventoryManager.Instance.Apply(new ItemsResult { Inventory = [] });
                lane.Choose(3);
                Replace(node, lane);
            }),
            new ExhibitState("Five days", static node => Replace(node, Lane(5, 2, 0))),
            new ExhibitState("Four weeks", static node => Replace(node, Lane(28, 17, 0))),
            new ExhibitState("Over", static node => Replace(node, Lane(14, 15, 0))),
            new ExhibitState("Over, doors missing", static node => Replace(node, Lane(5, 6, 0))),
            new ExhibitState("Winter", static node => Replace(node, Lane(14, 8, 20, "LightBlue"))),
            new ExhibitState("Harvest, golden doors", static node =>
            {
                var lane = Lane(14, 15, 0, "Orange");
                lane.Choose(-1);
                Replace(node, lane);
            }),
            new ExhibitState("Opened", static node => node.Add(new OpenedDoor(7, new(), [Reward.Preview(Prize.Chips(4_000))], static () => { })))),
        new("EventCalendarHUDButton", static () =>
        {
            SetUp(14, 8, 20);
            return LobbyExhibits.With([new EventCalendarHUDButton(0.56f) { Place = HudPlace.Door }]);
        }),
    ];

    private static GiftLane Lane(int days, int today, int progress, string colour = "")
    {
        Destinations.Add(MissionGroupType.CashGame.Destination, static () => { });
        SetUp(days, today, progress, colour);
        return new GiftLane(static () => { });
    }

    private static void Replace(Engine.Node node, Engine.Node by)
    {
        node.Clear();
        node.Add(by);
    }

    private static void SetUp(int days, int today, int progress, string colour = "")
    {
        var isWinter = colour == "LightBlue";
        var midnight = TimeManager.Instance.GetLongServerTimeSeconds() - DAY / 2;
        InventoryManager.Instance.Apply(new ItemsResult { Inventory = [new() { ItemId = ItemIds.HOUSE_KEY, Amount = 1 }] });
        EventCalendarManager.Instance.Apply(new()
        {
            GiftCalendarId = 1,
            PackageId = ShopExhibits.HOUSE_KEY,
            ItemId = ItemIds.HOUSE_KEY,
            Rewards = [5, 9, 13],
            Colour = colour,
            LeftPicture = isWinter ? "art/calendar/wreath" : "",
            RightPicture = isWinter ? "art/calendar/wreath" : "",
            BonusText = isWinter ? "GOLDEN_DOORS_WINTER" : colour.Length > 0 ? "GOLDEN_DOORS_HARVEST" : "",
            Events = [.. Enumerable.Range(1, days).Select(day => new EventCalendarEvent
            {
                GiftCalendarEventId = day,
                Title = m_Tasks[(day - 1) % m_Tasks.Length].Title,
                Way = MissionGroupType.CashGame.Destination,
                Target = m_Tasks[(day - 1) % m_Tasks.Length].Target,
                Progress = day == today ? progress : 0,
                IsClaimed = day < today && day != 4,
                StartTime = midnight + (long)(day - today) * DAY,
                EndTime = midnight + (day - today + 1L) * DAY,
                IsSpecialEvent = day % 7 == 0,
                GiftPicture = isWinter && day % 7 > 0 ? "art/calendar/gift_winter" : "",
                OpenGiftPicture = isWinter && day % 7 > 0 ? "art/calendar/gift_winter_open" : "",
            })],
        });
    }
}
