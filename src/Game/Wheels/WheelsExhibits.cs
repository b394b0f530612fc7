using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

public static class WheelsExhibits
{
    private static readonly (string WinType, int Chance, Prize Prize)[] m_Prizes =
    [
        (SpinningWheelSliceData.ULTRA, 1, Prize.Chips(500_000)), (SpinningWheelSliceData.NONE, 17, Prize.Chips(5_000)),
            (SpinningWheelSliceData.NONE, 13, Prize.BoardMoney(5)),
        (SpinningWheelSliceData.NONE, 16, Prize.Chips(10_000)), (SpinningWheelSliceData.BIG, 5, Prize.Chips(50_000)),
            (SpinningWheelSliceData.NONE, 8, Prize.BoardMoney(10)),
        (SpinningWheelSliceData.NONE, 14, Prize.Chips(15_000)), (SpinningWheelSliceData.MEGA, 2, Prize.Chips(125_000)),
            (SpinningWheelSliceData.NONE, 8, Prize.Chips(2_500)),
        (SpinningWheelSliceData.NONE, 16, Prize.Chips(20_000)),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("SpinningWheelPopup", static () => Show(10, 0),
            new ExhibitState("Seven slices", static node => Replace(node, Show(7, 0))),
            new ExhibitState("Later", static node => Replace(node, Show(10, 71_532))),
            new ExhibitState("Token", static node => Replace(node, Show(10, 0, token: 3301))),
            new ExhibitState("Golden", static node =>
            {
                Replace(node, Show(10, 0));
                RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
                ItemManager.Instance.Apply(new ItemsResult
                { ItemList = [new() { ItemId = ItemIds.XP_BOOSTER, LanguageKeyName = "XP_BOOSTER", ImageUrl = "art/items/booster_xp" }], Inventory = [] });
                var wheel = SetUp(10, 0);
                wheel.XpDoublerItemId = ItemIds.XP_BOOSTER;
                var golden = new SpinningWheelStage(new SpinningWheelItem(wheel, 3302, 2110) { IsFivefold = true }, static () => { }, static () => true);
                node.Add(golden);
                golden.AddComponent(new RunOnStart(() => golden.TurnGolden(
                [
                    .. SetUp(10, 0).Slices.Select(static slice =>
                        new SpinningWheelSliceData { Reward = Prize.Chips(Reward.Preview(slice.Reward).Amount / 5) }),
                ], under: 1)));
            }),
            new ExhibitState("Weekend", static node => Replace(node, Show(10, 0, token: 3301, Theme("#FFD6F4", "#E0709C", "#FFE3F0")))),
            new ExhibitState("Harvest", static node =>
                Replace(node, Show(10, 0, token: 3301, Theme("#FFDDB0", "#8C6A3C", "#FFEFCF", "art/vault/harvest_corner", "art/wheel/ring_harvest")))),
            new ExhibitState("Winter", static node =>
            {
                var theme = Theme("", "#9FB4CC", "#F1F6FC", "art/vault/winter_corner", "art/wheel/ring_winter");
                theme.BestSliceColour = "#D8434E";
                theme.Background = new() { TextureUrl = "art/scenes/fair_winter" };
                theme.Flipper = new() { TextureUrl = "art/wheel/flipper_winter" };
                theme.Button = new() { TextureUrl = "art/ui/btn_round_blue" };
                Replace(node, Show(10, 0, token: 3301, theme));
            }),
            new ExhibitState("Turning", static node => node.Find<SpinningWheelView>().Single().Spin(4))),
        ShopExhibits.Popup("SpinningWheelShopPopup", ("Three", static popups =>
        {
            var packs = ShopManager.Instance.GetProductList(ShopProductCurrencyType.SpinToken).Select(static pack => pack.PackageId);
            PromotionMessageManager.Instance.Apply([], [new() { EndTime = long.MaxValue, Trigger = PromotionTriggers.OUT_OF_SPINS, Packages = [.. packs] }]);
            popups.Show(new SpinPackOffer());
        })),
        new("WinBanner", static () => new Node
        {
            Stretch = 0,
            Content = { new Backdrop(), new WinBanner(Reward.Preview(Prize.Chips(50_000)) with { Title = Text.Key("WHEEL_BIG_WIN") }) },
        }),
        new("DailySpinningWheelHUDButton", static () =>
        {
            SetUp(10, 0);
            var button = new DailySpinningWheelHUDButton { Place = HudPlace.Wheel };
            // The gallery has no server that releases the wheel, so the button is shown by hand.
            button.Show();
            return LobbyExhibits.With([button]);
        }),
    ];

    private static SpinningWheelThemeData Theme(string tint, string first, string second, string corner = "", string rim = "") => new()
    {
        BackgroundColour = tint,
        FirstSliceColour = first,
        SecondSliceColour = second,
        Rim = new() { TextureUrl = rim },
        Left = new() { TextureUrl = corner },
        Right = new() { TextureUrl = corner },
    };

    private static Node Show(int slices, int wait, int token = 0, SpinningWheelThemeData? theme = null) => new()
    {
        Stretch = 0,
        Content =
        {
            LobbyExhibits.With([]),
            new Blocker(SpinningWheelPopup.SHADE),
            new SpinningWheelStage(new SpinningWheelItem(SetUp(slices, wait), token) { Theme = theme }, static () => { }, static () => true),
        },
    };

    private static void Replace(Node node, Node by)
    {
        node.Clear();
        node.Add(by);
    }

    private static SpinningWheelConfigData SetUp(int slices, int wait)
    {
        var wheel = new SpinningWheelConfigData
        {
            Id = 11,
            Slices = [.. m_Prizes.Take(slices).Select(static (slice, i) =>
                new SpinningWheelSliceData { Index = i, WinType = slice.WinType, Chance = slice.Chance, Reward = slice.Prize })],
        };
        SpinningWheelManager.Instance.Apply(new BonusSpinInfo
        {
            LastSpinAt = wait == 0 ? 0 : 1,
            NextDailySpinStart = TimeManager.Instance.GetLongServerTimeSeconds() + wait,
            SpinningWheel = new() { Type = SpinningWheelData.DAILY, Config = wheel },
        });
        return wheel;
    }
}
