using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

public static class ItemsExhibits
{
    private static readonly Reward m_Pack = new(
        new RewardType("items/pack_golden") { IsThing = true, Name = Text.Key("CARD_PACK_GOLDEN") }, default, 1);

    private static readonly (string Picture, string Type, string Name, long Amount)[] m_Things =
    [
        ("items/spin_token", ItemTypes.SPIN_TOKEN, "SPIN_TOKEN", 2),
        ("scratch/coin_diamond", ItemTypes.SCRATCH_COIN, "SCRATCH_COIN_DIAMOND", 3),
        ("items/die_jade", ItemTypes.PAID_ROLL, "DICE_JADE", 2), ("items/die_amber", ItemTypes.PAID_ROLL, "DICE_AMBER", 1),
        ("items/die_ruby", ItemTypes.PAID_ROLL, "DICE_RUBY", 1),
        ("items/pack_classic", ItemTypes.CARD_PACK, "CARD_PACK_CLASSIC", 7),
        ("items/pack_golden", ItemTypes.CARD_PACK, "CARD_PACK_GOLDEN", 1_250),
        ("items/chest_classic", ItemTypes.CHEST, "CHEST_CLASSIC", 1),
        ("items/chest_golden", ItemTypes.CHEST, "CHEST_GOLDEN", 0),
        ("items/chest_diamond", ItemTypes.CHEST, "CHEST_DIAMOND", 1),
        ("items/chest_league", ItemTypes.CHEST, "CHEST_LEAGUE", 1), ("items/chest_gift", ItemTypes.CHEST, "CHEST_GIFT", 2),
        ("items/ticket_sitngo", ItemTypes.CONSUMABLE, "TICKET_SITNGO", 4),
        ("items/vault_key", ItemTypes.CONSUMABLE, "VAULT_KEY", 1),
        ("items/booster_xp", ItemTypes.CONSUMABLE, "XP_BOOSTER", 2),
        ("items/booster_league", ItemTypes.CONSUMABLE, "LEAGUE_BOOSTER", 1),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("InventoryPopup",
            ("Full", static popups => ShowCupboard(popups, 1, 10)),
            ("Not owned", static popups => ShowCupboard(popups, 1, 9)),
            ("Not now", static popups =>
            {
                ItemAction.Uses[ItemTags.LEAGUE_BOOSTER] =
                    new(Text.Key("USE"), static _ => Task.CompletedTask) { InPlaceOfButton = static () => Text.Key("AVAILABLE_IN_CHAT") };
                ShowCupboard(popups, 1, m_Things.Length);
            }),
            ("Empty", static popups => ShowCupboard(popups, 0, -1))),
        Popup("ItemInfo", ("Chest", ShowInfo)),
        Popup(
            "AvatarSelectorPopup",
            ("Worn", static popups => ShowFaces(popups, null)),
            ("New", static popups => ShowFaces(popups, 23)),
            ("Not owned", static popups => ShowFaces(popups, 21))),
        Popup("ChestRewardPopup",
            ("Golden", static popups =>
                popups.Show(Opened("golden", new(RewardType.Chips, default, 10_000), new(RewardType.HalvestraMoney, default, 10), m_Pack))),
            ("Hunt", static popups => popups.Show(Opened("hunt", [.. Enumerable.Repeat(m_Pack, 7)]))),
            ("Unknown", static popups => popups.Show(Opened("golden")))),
    ];

    private static void ShowCupboard(PopupLayer popups, long times, int selected)
    {
        ItemData[] items = [.. m_Things.Select(static (thing, i) => new ItemData
        {
            ItemId = i + 1,
            Type = thing.Type,
            LanguageKeyName = thing.Name,
            Description = "ITEM_UNLOCK_TEXT",
            ImageUrl = "art/" + thing.Picture,
            AnimatedAssetIdentifier = thing.Picture["items/chest_".Length..],
            AlwaysInInventory = thing.Type == ItemTypes.CHEST,
            Tags = thing.Name switch { "CARD_PACK_GOLDEN" => [1, 2], "LEAGUE_BOOSTER" => [1, 3], _ => [1] },
            ChestRewards = thing.Type == ItemTypes.CHEST ? [Prize.Chips(20_000), Prize.BoardMoney(60), new(Prize.RANDOM, 0)] : [],
        })];
        TagManager.Instance.HandleTags(
        [
            new TagData { TagId = 1, Name = ItemTags.AVAILABLE_IN_INVENTORY },
            new TagData { TagId = 2, Name = ItemTags.GOLDEN_CARD_PACK },
            new TagData { TagId = 3, Name = ItemTags.LEAGUE_BOOSTER },
        ]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = items,
            Inventory =
            [
                .. items.Zip(m_Things, (item, thing) => new OwnedItem { ItemId = item.ItemId, Amount = thing.Amount * times })
                    .Where(static row => row.Amount > 0),
            ],
        });
        // Items that the previous exhibit has added may still be marked as new.
        InventoryManager.Instance.ForgetNewItems();
        popups.Show(new Belongings(items.ElementAtOrDefault(selected - 1)));
    }

    private static void ShowInfo(PopupLayer popups)
    {
        ShowCupboard(popups, 1, 10);
        popups.Find<ItemInfo>().Single().Show(ItemManager.Instance.GetItemData(10)!);
    }

    private static void ShowFaces(PopupLayer popups, int? pressed)
    {
        UserManager.Instance.Information = new UserInformation
        {
            UserID = 0,
            Name = "Thistledown",
            Chips = 1_284_350,
            Avatar = "art/avatars/avatar_12_wolf",
        };
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = [.. Stage.Current.Host.Pictures.In("avatars").Order().Select(static (picture, i) => new ItemData
            {
                ItemId = 101 + i,
                Type = ItemTypes.APPEARANCE,
                AppearanceType = AppearanceTypes.AVATAR,
                ImageUrl = "art/" + picture,
                ShopPriceValue = i is 16 or 19 or 21 ? 1 : 0,
            })],
        });
        popups.Show<AvatarSelectorPopup>();
        if (pressed is { } face) popups.Find<AvatarItem>().ElementAt(face).Press();
    }

    private static OpenedChest Opened(string look, params IReadOnlyList<Reward> rewards) =>
        new(look == "hunt"
            ? new ItemData { AnimatedAssetIdentifier = look, TitleTopGradient = "E86AA6", TagNames = [ItemTags.MANSION_HUNT_CHEST] }
            : new ItemData { AnimatedAssetIdentifier = look }, rewards);

    /// <summary>Creates an exhibit of popups. Each of its states opens one popup as soon as the node runs.</summary>
    private static Exhibit Popup(string name, params (string Name, Action<PopupLayer> Show)[] states) => new(
        name,
        static () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
        [.. states.Select(static state =>
            new ExhibitState(state.Name, node => node.AddComponent(new RunOnStart(() => state.Show((PopupLayer)node.Children[1])))))]);
}
