using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions;

public static class PromotionsExhibits
{
    private const int HOUR = 60 * 60;

    private static readonly ItemData[] m_Items =
    [
        Pack(1, Prize.CHIPS, 975_000), Pack(2, Prize.CHIPS, 600_000), Pack(3, Prize.CHIPS, 250_000), Pack(4, Prize.CHIPS, 400_000),
            Pack(5, Prize.BOARD_MONEY, 500),
        Thing(ItemIds.JADE_DICE, "DICE_JADE", "die_jade"), Thing(ItemIds.RUBY_DICE, "DICE_RUBY", "die_ruby"),
        Thing(ItemIds.DIAMOND_CHEST, "CHEST_DIAMOND", "chest_diamond"),
        Thing(ItemIds.GOLDEN_CARD_PACK, "CARD_PACK_GOLDEN", "pack_golden"), Thing(ItemIds.DIAMOND_CARD_PACK, "CARD_PACK_DIAMOND", "pack_diamond"),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("DealPopup",
            ("One", static popups => popups.Show(new DealVisit([Double()]))),
            ("Offer", static popups => popups.Show(new DealVisit([Evening()]))),
            ("One of several things", static popups => popups.Show(new DealVisit([Board()]))),
            ("Many things", static popups => popups.Show(new DealVisit([Everything()]))),
            ("Many things on three boards", static popups => popups.Show(new DealVisit([Everything(), Double(), Everything()]))),
            ("What is in it", static popups =>
            {
                popups.Show(new DealVisit([Board()]));
                popups.Run(Explain(popups));
            }),
            ("Three", static popups => popups.Show(new DealVisit([Evening(), Double(), Board()]))),
            ("Four", static popups => popups.Show(new DealVisit([Evening(), Double(), Board(), Double()]))),
            ("Five", static popups => popups.Show(new DealVisit([Evening(), Double(), Board(), Double(), Board()])))),
        Popup("PromoPopup", ("Twice the chips", static popups => popups.Show(new PromoVisit(Double())))),
        Popup("LimitedOffersPopup", ("Many things", static popups =>
        {
            PromotionMessageManager.Instance.Apply([new PromotionMessageData { MessageId = 1, EndTime = long.MaxValue, AmountLeft = 12 }], []);
            popups.Show(new LimitedOffer(Everything(), 1));
        }), ("149 left", static popups =>
        {
            PromotionMessageManager.Instance.Apply([new PromotionMessageData { MessageId = 1, EndTime = long.MaxValue, AmountLeft = 149 }], []);
            var package = Product("DEAL_WEEKEND", 999, 0, (ItemIds.DIAMOND_CHEST, 1), (ItemIds.RUBY_DICE, 2), (3, 1));
            popups.Show(new LimitedOffer(Hang(package, "DEAL_WEEKEND_TEXT", "weekend", 30), 1));
        })),
        Popup("BuyOneOrAllPopup", ("Three parcels", static popups =>
        {
            (ShopProduct, string)[] parcels =
            [
                (Product("DEAL_TABLE", 499, 0, (4, 1)), "art/deals/evening"),
                (Product("DEAL_BOARD", 499, 0, (ItemIds.JADE_DICE, 3), (5, 1)), "art/deals/board"),
                (Product("DEAL_ALBUM", 499, 0, (ItemIds.DIAMOND_CARD_PACK, 2), (ItemIds.GOLDEN_CARD_PACK, 3)), "art/deals/album"),
            ];
            popups.Show(new OneOrAll(Text.Key("DEAL_ONE_OR_ALL"), EndIn(5.2), parcels, Product("DEAL_ONE_OR_ALL", 999, 0)));
        })),
        new("DealsAtTable", static () => AtTable(1), List("Two", 2), List("Four", 4)),
    ];

    /// <summary>Makes a table with the merchant's cart beside it.</summary>
    private static Node AtTable(int deals)
    {
        (string Name, string Picture)[] all =
            [("TODAYS_DEALS", "deals/evening"), ("GIFT_TRAIN", "chain/engine"), ("DEAL_ONE_OR_ALL", "deals/album"), ("DEAL_WEEKEND", "deals/weekend")];
        DealManager.Instance.Kinds[PanelType.LIMITED_AMOUNT] = promotion =>
            new(Text.Key(all[promotion.MessageId].Name), "art/" + all[promotion.MessageId].Picture, promotion.EndTime, static () => { });
        PromotionMessageManager.Instance.Apply([.. Enumerable.Range(0, deals).Select(static i =>
            new PromotionMessageData { MessageId = i, PanelType = PanelType.LIMITED_AMOUNT, EndTime = EndIn(1.7 + 9 * i) })], []);
        return TableHudExhibits.WithPlaces(isUsersTurn: false, new DealButton(isAtTable: true) { Place = HudPlace.Cart });
    }

    private static ExhibitState List(string name, int deals) => new(name, node =>
    {
        var table = AtTable(deals);
        node.Clear();
        node.Add(table);
        table.AddComponent(new RunOnStart(table.Find<DealButton>().Single().Press));
    });

    /// <summary>Opens the list of contents when the board hangs still.</summary>
    private static IEnumerator Explain(PopupLayer popups)
    {
        yield return new Seconds(1);
        foreach (var info in popups.Find<RoundButton>().Where(static button => button.Name == "DealInfo").ToArray()) info.Press();
    }

    private static Exhibit Popup(string name, params (string Name, Action<PopupLayer> Show)[] states) =>
        ShopExhibits.Popup(name, [.. states.Select(static state => (state.Name, (Action<PopupLayer>)(popups =>
    {
        RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
        ItemManager.Instance.Apply(new ItemsResult { ItemList = m_Items, Inventory = [] });
        state.Show(popups);
    })))]);

    private static Bargain Evening() => Hang(Product("OFFER_EVENING", 999, 50, (1, 1)), "OFFER_EVENING_TEXT", "evening", 1.7);
    private static Bargain Double() => Hang(Product("DEAL_DOUBLE", 499, 100, (2, 1)), "DEAL_DOUBLE_TEXT", "double", 30);
    private static Bargain Board() =>
        Hang(
            Product("DEAL_BOARD", 499, 50, (ItemIds.JADE_DICE, 5), (ItemIds.GOLDEN_CARD_PACK, 2), (ItemIds.DIAMOND_CARD_PACK, 1)),
            "DEAL_DOUBLE_TEXT",
            "board",
            5.2);

    private static Bargain Everything() => Hang(
        Product("DEAL_BOARD", 999, 50, [.. m_Items.Select(static item => (item.ItemId, 1)).Take(7)]), "DEAL_DOUBLE_TEXT", "board", 5.2);

    private static Bargain Hang(ShopProduct product, string words, string picture, double hours) =>
        new(product, product.Title, Text.Key(words), "art/deals/" + picture, EndIn(hours),
            product.CurrencyType == ShopProductCurrencyType.Offer ? null : new PromotionMessageData { Sign = new() { Description = words } });

    private static long EndIn(double hours) => TimeManager.Instance.GetLongServerTimeSeconds() + (long)(hours * HOUR);

    private static ShopProduct Product(string name, int cents, int discount, params (int Item, int Amount)[] contents) => new(new PackageData
    {
        Name = name,
        Sku = name.StartsWith("OFFER", StringComparison.Ordinal) ? "offer" : "deal",
        DollarPrice = PlayPurse.Write(cents),
        DiscountPercentage = discount,
        Items = [.. contents.Select(static part => new ItemWithAmount { ItemId = part.Item, Amount = part.Amount })],
    }, null, 27);

    private static ItemData Pack(int id, string currency, long amount) =>
        new() { ItemId = id, Type = ItemTypes.CURRENCY_PACK, CurrencyType = currency, Amount = amount };
    private static ItemData Thing(int id, string name, string picture) =>
        new() { ItemId = id, Type = ItemTypes.CHEST, LanguageKeyName = name, ImageUrl = "art/items/" + picture };
}
