using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk;

/// <summary>A board with some houses, for the gallery.</summary>
internal static class BoardwalkSamples
{
    /// <summary>The tiles with type, colour, text key, chips paid at the first level, and level.</summary>
    public static readonly (string Type, string Color, string Key, long Pays, int Level)[] Tiles =
    [
        ("go", "", "BW_GO", 3_750, 0),
        ("street", "brown", "BW_BROWN_1", 750, 4),
        ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0),
        ("street", "brown", "BW_BROWN_2", 750, 5),
        ("train_station", "", "BW_STATION_1", 4_500, 0),
        ("street", "light_blue", "BW_LIGHT_BLUE_1", 1_125, 2),
        ("chance", "", "BW_CHANCE", 0, 0),
        ("street", "light_blue", "BW_LIGHT_BLUE_2", 1_125, 1),
        ("power_plant", "", "BW_POWER_PLANT", 450, 0),
        ("roll_again", "", "BW_ROLL_AGAIN", 0, 0),
        ("street", "pink", "BW_PINK_1", 1_500, 3),
        ("street", "pink", "BW_PINK_2", 1_500, 1),
        ("street", "pink", "BW_PINK_3", 1_500, 2),
        ("train_station", "", "BW_STATION_2", 4_500, 0),
        ("street", "orange", "BW_ORANGE_1", 1_875, 4),
        ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0),
        ("street", "orange", "BW_ORANGE_2", 1_875, 1),
        ("street", "orange", "BW_ORANGE_3", 1_875, 0),
        ("roll_again", "", "BW_ROLL_AGAIN", 0, 0),
        ("street", "red", "BW_RED_1", 2_250, 5),
        ("chance", "", "BW_CHANCE", 0, 0),
        ("street", "red", "BW_RED_2", 2_250, 2),
        ("street", "red", "BW_RED_3", 2_250, 1),
        ("train_station", "", "BW_STATION_3", 4_500, 0),
        ("street", "yellow", "BW_YELLOW_1", 3_000, 3),
        ("street", "yellow", "BW_YELLOW_2", 3_000, 1),
        ("street", "yellow", "BW_YELLOW_3", 3_000, 0),
        ("pump_house", "", "BW_PUMP_HOUSE", 450, 0),
        ("street", "green", "BW_GREEN_1", 3_750, 2),
        ("treasure_chest", "", "BW_TREASURE_CHEST", 0, 0),
        ("street", "green", "BW_GREEN_2", 3_750, 0),
        ("train_station", "", "BW_STATION_4", 4_500, 0),
        ("chance", "", "BW_CHANCE", 0, 0),
        ("street", "dark_blue", "BW_DARK_BLUE_1", 5_250, 3),
        ("roll_again", "", "BW_ROLL_AGAIN", 0, 0),
        ("street", "dark_blue", "BW_DARK_BLUE_2", 5_250, 4),
    ];

    private static readonly BoardMark[] m_Marks =
    [
        new(5, Prize.Item(ItemIds.GOLDEN_CARD_PACK)), new(15, Prize.Item(ItemIds.JADE_DICE, 2)), new(30, Prize.Item(ItemIds.DIAMOND_CARD_PACK)),
        new(50, Prize.Item(ItemIds.AMBER_DICE, 2)), new(75, Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2)), new(100, Prize.Item(ItemIds.BOARD_CHESTS)),
    ];

    /// <summary>The index of a sticker that the player lacks, and that is offered only for a while.</summary>
    private const int LIMITED_STICKER = 7;

    private static readonly ItemData[] m_Things =
    [
        .. Stage.Current.Host.Pictures.In("tokens").Order()
            .Select(static (picture, i) => Thing(ItemIds.TOKENS + i, ItemTypes.APPEARANCE, picture, AppearanceTypes.TOKEN)),
        .. Stage.Current.Host.Pictures.In("emoticons").Order()
            .Select(static (picture, i) => Thing(ItemIds.EMOTICONS + i, ItemTypes.APPEARANCE, picture, AppearanceTypes.EMOTICON)),
        .. Stage.Current.Host.Pictures.In("stickers").Order().Select(static (picture, i) => new ItemData
        {
            ItemId = ItemIds.STICKERS + i,
            Type = ItemTypes.CONSUMABLE,
            LanguageKeyName = "STICKER_" + picture["stickers/sticker_00_".Length..].ToUpperInvariant(),
            ImageUrl = "art/" + picture,
            ShopPriceValue = 8,
            ShopPriceType = 1,
            ShopActive = true,
            VisibleStartTime = i == LIMITED_STICKER ? -1 : 0,
            VisibleEndTime = i == LIMITED_STICKER ? TimeManager.Instance.GetLongServerTimeSeconds() + 250_000 : 0,
            Tags = [1],
        }),
        .. Enumerable.Range(0, 36).Select(static tile => Thing(ItemIds.CARDS + tile, ItemTypes.CARD, "board/street_red")),
        Thing(ItemIds.BOARD_CHESTS, ItemTypes.CHEST, "items/chest_diamond"),
        Thing(ItemIds.CLASSIC_CARD_PACK, ItemTypes.CARD_PACK, "items/pack_classic"),
        Thing(ItemIds.GOLDEN_CARD_PACK, ItemTypes.CARD_PACK, "items/pack_golden", tags: 2),
        Thing(ItemIds.DIAMOND_CARD_PACK, ItemTypes.CARD_PACK, "items/pack_diamond", tags: 3),
        .. new[] { "jade", "amber", "ruby", "moonstone" }.Select(static (look, i) => new ItemData
        {
            ItemId = ItemIds.JADE_DICE + i,
            Type = ItemTypes.PAID_ROLL,
            PaidRollConfigId = i + 1,
            LanguageKeyName = "DICE_" + look.ToUpperInvariant(),
            ImageUrl = $"art/items/die_{look}",
        }),
    ];

    public static void Lay(int board, int position, bool isReady)
    {
        LevelManager.Instance.ProcessLevelData([new LevelData(27, 5_000, []), new LevelData(28, 6_000, [])]);
        UserManager.Instance.Information = new UserInformation { UserID = 0, Name = "Thistledown", Level = 27, Chips = 1_284_350, HalvestraMoney = 462 };
        UserManager.Instance.Information.SetExperience(3_400);
        RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
        TagManager.Instance.HandleTags(
        [
            new TagData { TagId = 1, Name = ItemTags.CHAT_STICKER },
            new TagData { TagId = 2, Name = ItemTags.GOLDEN_CARD_PACK },
            new TagData { TagId = 3, Name = ItemTags.DIAMOND_CARD_PACK },
        ]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = m_Things,
            Inventory = [.. m_Things.Where(static thing => thing.ItemId % 3 > 0).Select(static thing => new OwnedItem
            {
                ItemId = thing.ItemId,
                Amount = 1 + thing.ItemId % 5,
            })],
        });
        var isFinished = board == 10;
        DataPairManager.Instance.Init([new(BoardwalkSettings.HAS_DELUXE_DICE, "true")]);
        BoardwalkManager.Instance.Apply(BoardwalkData.In(new()
        {
            Own = new()
            {
                BoardwalkLevel = board,
                PositionIndex = position,
                NumRolls = 3,
                NextDiceRoll = isReady ? 0 : TimeManager.Instance.GetLongServerTimeSeconds() + 761,
                Tiles = [.. Tiles.Select((tile, i) => new BuiltTile { TileId = i + 1, Level = tile.Type != "street" ? 0 : isFinished ? 5 : tile.Level })],
            },
            Piece = ItemIds.TOKENS + 8,
            PaidRollPieces = [.. Enumerable.Range(1, 4).Select(static kind => new BoardwalkPaidRollBoardInfoData { ConfigId = kind })],
            PaidRollShop = [.. Enumerable.Range(0, 12).Select(static pack => new BoardwalkPaidRollShopItemData
            {
                PackageId = 2201 + 10 * (pack / 3) + pack % 3,
                WinUpToAmount = new[] { 3, 10, 25 }[pack % 3] * 756_000,
            })],
            Marks = [.. Enumerable.Range(1, 10).Select(static board => new BoardMarks(board, m_Marks))],
            Tiles = [.. Tiles.Select(static (tile, i) => new BoardwalkTileData
            {
                Index = i,
                ID = i + 1,
                ItemID = 1001 + i,
                Type = BoardwalkConverter.ConvertTileType(tile.Type),
                Color = BoardwalkConverter.ConvertTileColor(tile.Color),
                LanguageKey = tile.Key,
                Levels =
                [
                    .. new[] { 1, 2, 4, 7, 12, 20 }.Take(tile.Type == "street" ? 6 : 1).Select((times, level) => new BoardwalkTileLevelData
                    {
                        Level = level,
                        Reward = tile.Pays * times,
                        CardsRequired = level + 1,
                        UpgradePrice = 2 + 2 * level,
                    }),
                ],
            })],
        }));
    }

    private static ItemData Thing(int id, string type, string picture, string appearance = "", params int[] tags) => new()
    {
        ItemId = id,
        Type = type,
        AppearanceType = appearance,
        // The text keys of pieces and emoticons follow from the names of their drawings.
        LanguageKeyName = appearance.Length == 0
            ? "" : (appearance == AppearanceTypes.TOKEN ? "TOKEN_" : "EMOTICON_") + picture.Split('/', '_')[^1].ToUpperInvariant(),
        ImageUrl = "art/" + picture,
        ShopPriceValue = appearance.Length == 0 ? 0 : 40,
        ShopPriceType = 1,
        Tags = tags,
    };
}
