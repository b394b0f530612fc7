using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Items;
using Quillfern.Game.Purchases;
using Quillfern.Game.Shop.Outside;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop;

public static class ShopExhibits
{
    private const int OFFER_CHIPS = ItemIds.DEAL_PACKS;

    private static readonly (int Cents, long Amount)[] m_Chips =
    [
        (99, 50_000),
        (199, 110_000),
        (499, 300_000),
        (999, 650_000),
        (1999, 1_500_000),
        (4999, 4_000_000),
        (9999, 10_000_000),
    ];
    private static readonly (int Cents, long Amount)[] m_Money = [(99, 100), (199, 220), (499, 600), (999, 1_300), (1999, 3_000)];

    private static readonly (int Cents, int Amount)[] m_Turns = [(99, 10), (249, 28), (399, 50)], m_Dice = [(199, 3), (499, 10), (999, 25)];
    private static readonly (int Item, string Look)[] m_DiceKinds =
        [(ItemIds.JADE_DICE, "jade"), (ItemIds.AMBER_DICE, "amber"), (ItemIds.RUBY_DICE, "ruby"), (ItemIds.MOONSTONE_DICE, "moonstone")];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("ShopPopup",
            ("Chips", static popups => popups.Show(new ShopVisit())),
            ("Gift ready", static popups =>
            {
                FreeBonusExhibits.SetUp(0, 0);
                popups.Show(new ShopVisit());
            }),
            ("Offer", static popups =>
            {
                Offer();
                popups.Show(new ShopVisit());
            }),
            ("Full purse", static popups =>
            {
                ShopManager.Instance.Purse!.Cents = ShopManager.Instance.Purse.Most;
                popups.Show(new ShopVisit());
            }),
            ("Other goods", static popups =>
            {
                ShopManager.Instance.SideDoors.Add(
                    new("ScratchCardsButton", "scratch/coin_classic", Text.Key("SCRATCH_CARDS"), static () => true, static () => { })
                { Limited = static () => ("scratch/coin_moon", TimeManager.Instance.GetLongServerTimeSeconds() + 121_000) });
                ShopManager.Instance.SideDoors.Add(new("WheelTurnsButton", "items/spin_token", Text.Key("WHEEL_TURNS"), static () => true, static () => { }));
                popups.Show(new ShopVisit());
            }),
            ("Board money", static popups => popups.Show(new ShopVisit(ShopProductCurrencyType.HalvestraMoney)))),
        Popup("BillPopup",
            ("Asking", static popups => popups.Show(new Bill(Pack(2), ""))),
            ("Too dear", static popups => popups.Show(new Bill(Pack(6), ""))),
            ("Five things", static popups =>
            {
                RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
                int[] things = [ItemIds.CHIP_PACKS + 2, ItemIds.MONEY_PACKS + 2, ItemIds.JADE_DICE, ItemIds.SPIN_TOKEN, OFFER_CHIPS];
                var package = new PackageData
                {
                    Name = "DEAL_ONE_OR_ALL",
                    DollarPrice = "9.99",
                    Items = [.. things.Select(static thing => new ItemWithAmount { ItemId = thing })],
                };
                popups.Show(new Bill(new ShopProduct(package, null, 1), ""));
            }),
            ("Paying", static popups =>
            {
                popups.Show(new Bill(Pack(2), ""));
                popups.AddComponent(new RunOnStart(() => popups.Find<Button>().Single(static button => button.Name == "PayButton").Press()));
            })),
        Popup("OutOfCurrencyPopup",
            ("Chips", static popups => popups.Show(new OutOfCurrency(ShopProductCurrencyType.Chips, 1_384_350)
            {
                IsBuyIn = true,
                Instead = (Text.Key("TAKE_X", ("AMOUNT", "1,000,000")), static () => { }),
            })),
            ("Offer", static popups =>
            {
                Offer();
                popups.Show(new OutOfCurrency(ShopProductCurrencyType.Chips, 1_384_350));
            }),
            ("Too dear", static popups => popups.Show(new OutOfCurrency(ShopProductCurrencyType.Chips, 9_000_000))),
            ("Free chips", static popups =>
            {
                FreeBonusExhibits.SetUp(0, 0);
                popups.Show(new OutOfCurrency(ShopProductCurrencyType.Chips, 1_384_350) { IsBuyIn = true });
            }),
            ("Board money", static popups => popups.Show(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, 5_000))),
            ("Free board money", static popups =>
            {
                FreeBonusExhibits.SetUp(0, 0);
                popups.Show(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, 5_000));
            })),
        Popup("StampCardPopup",
            ("Begun", static popups => popups.Show<StampCardPopup>()),
            ("Full", static popups =>
            {
                StampCardManager.Instance.Apply(new StampCardData { StampCount = 5, StampsEarned = 5, Reward = Prize.Chips(10_000) });
                popups.Show<StampCardPopup>();
            }),
            ("Ten stamps", static popups =>
            {
                StampCardManager.Instance.Apply(new StampCardData { StampCount = 10, StampsEarned = 7, Reward = Prize.Chips(10_000) });
                popups.Show(new ShopVisit());
                popups.Show<StampCardPopup>();
            })),
        Popup("PurchaseThanksPopup", ("Chips", static popups => popups.Show(new PurchaseThanks([Prize.Chips(300_000)], "shop/chips_3")))),
        Popup("ChoosePaymentMethodPopupV3", ("Choosing", static popups => popups.Show(new PaymentChoice(5_000)))),
        Popup("ChoosePaymentMethodPopup", ("Choosing", static popups => popups.Show(new PlainPaymentChoice(5_000)))),
        Popup("NewChoosePaymentMethodPopup", ("Choosing", static popups => popups.Show(new PricedPaymentChoice(25_000, "4.99")))),
        Popup("PaymentInfoPopup", ("Waiting", static popups => popups.Show(new PaymentInfo(static () => { })))),
        Popup("PurchaseFailedPopup", ("Line", static popups => popups.Show(new FailedPurchase(Text.Key("PURCHASE_FAILED_NO_INTERNET"), static () => { })))),
    ];

    private static void Offer() => ShopManager.Instance.Offers[3201] = new()
    {
        Package = new() { PackageId = 3201 },
        ShopTab = [OfferData.CHIPS_TAB],
        DurationStartTime = TimeManager.Instance.GetLongServerTimeSeconds(),
        Duration = 6_130,
    };

    private static ShopProduct Pack(int place) => ShopManager.Instance.GetProductList(ShopProductCurrencyType.Chips)[place];

    internal static Exhibit Popup(string name, params (string Name, Action<PopupLayer> Show)[] states) => new(name, static () => LobbyExhibits.With([]),
        [.. states.Select(static state => new ExhibitState(state.Name, node => node.AddComponent(new RunOnStart(() =>
        {
            FillShelves();
            state.Show((PopupLayer)node.Children[1]);
        }))))]);

    /// <summary>The id of the package that contains a key to the gift calendar.</summary>
    internal const int HOUSE_KEY = 2401;

    /// <summary>Fills the shop with sample products, and with a store that needs no server.</summary>
    internal static void FillShelves()
    {
        var items = m_Chips.Select(static (pack, i) => Item(ItemIds.CHIP_PACKS + i, Prize.CHIPS, pack.Amount, i == 6))
            .Concat(m_Money.Select(static (pack, i) => Item(ItemIds.MONEY_PACKS + i, Prize.BOARD_MONEY, pack.Amount, i == 4)))
            .Append(Item(OFFER_CHIPS, Prize.CHIPS, 975_000, false))
            .Concat(m_DiceKinds.Select(static (kind, i) => new ItemData
            {
                ItemId = kind.Item,
                PaidRollConfigId = i + 1,
                Type = ItemTypes.PAID_ROLL,
                LanguageKeyName = "DICE_" + kind.Look.ToUpperInvariant(),
                ImageUrl = "art/items/die_" + kind.Look,
            }))
            .Append(new ItemData
            {
                ItemId = ItemIds.SPIN_TOKEN,
                Type = ItemTypes.SPIN_TOKEN,
                LanguageKeyName = "SPIN_TOKEN",
                ImageUrl = "art/items/spin_token"
            })
            .Concat(Enumerable.Range(ItemIds.CLASSIC_SCRATCH_COIN, 5).Append(ItemIds.HOUSE_KEY).Select(static id => new ItemData { ItemId = id })).ToArray();
        // Replace the managers, so that a purchase begun by the last exhibit doesn't continue in this one.
        PurchaseAndVerificationManager.Instance.Node.DestroyNow();
        ShopManager.Instance.Node.DestroyNow();
        ItemManager.Instance.Apply(new ItemsResult { ItemList = items, Inventory = [] });
        PackageData[] packages =
        [
            .. m_Chips.Select(static (pack, i) => Package(1001 + i, "chips", pack.Cents, $"SHOP_CHIPS_{i + 1}", ItemIds.CHIP_PACKS + i)),
            new PackageData
            {
                PackageId = 3201,
                Sku = "offer3201",
                Name = "OFFER_EVENING",
                DollarPrice = "9.99",
                DiscountPercentage = 50,
                ImageUrl = "art/shop/chips_4",
                Items = [new() { ItemId = OFFER_CHIPS }],
            },
            .. m_DiceKinds.SelectMany(static (kind, row) => m_Dice.Select((pack, i) =>
                Package(2201 + 10 * row + i, "paidroll", pack.Cents, "", kind.Item, pack.Amount))),
            new PackageData
            {
                PackageId = 2241,
                Sku = "deal2241",
                DollarPrice = "2.49",
                DiscountPercentage = 100,
                Items = [new() { ItemId = ItemIds.JADE_DICE, Amount = 10 }],
            },
            .. m_Turns.Select(static (pack, i) => Package(2101 + i, "wheel", pack.Cents, "", ItemIds.SPIN_TOKEN, pack.Amount)),
            .. Enumerable.Range(0, 5).Select(static i => Package(2301 + i, "scratchcoin", 99 + 100 * i, "", ItemIds.CLASSIC_SCRATCH_COIN + i, amount: 6 - i)),
            Package(HOUSE_KEY, "calendar", 199, "", ItemIds.HOUSE_KEY),
            .. m_Money.Select(static (pack, i) => Package(1051 + i, "halvestramoney", pack.Cents, $"SHOP_MONEY_{i + 1}", ItemIds.MONEY_PACKS + i)),
        ];
        var shelf = new StoreShelf
        {
            Products = [.. packages.Select(static package =>
                new StoreProduct { Sku = package.Sku, Cents = package.PriceInCents, PriceString = package.DollarPrice })],
            Purse = new PlayMoney { Cents = 6450, PerDay = 1000, Most = 10000 },
        };
        ShopManager.Instance.Offer(packages, new EditorStorePurchaseManager(shelf));
        Wallet.Instance.Reset();
        FreeBonusExhibits.SetUp(14_300, 22_365);
        StampCardManager.Instance.Apply(new StampCardData { StampCount = 5, StampsEarned = 3, Reward = Prize.Chips(10_000) });
    }

    private static ItemData Item(int id, string currency, long amount, bool isBest) =>
        new() { ItemId = id, Type = ItemTypes.CURRENCY_PACK, CurrencyType = currency, Amount = amount, BestValue = isBest };

    private static PackageData Package(int id, string kind, int cents, string name, int item, int amount = 1) =>
        new() { PackageId = id, Sku = kind + id, Name = name, DollarPrice = PlayPurse.Write(cents), Items = [new() { ItemId = item, Amount = amount }] };
}
