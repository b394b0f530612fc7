using Quillfern.Protocol.Items;

namespace Quillfern.Server.Chat;

/// <summary>
/// Short texts, emoticons and stickers for the chat. Everybody has some of them; players buy or win the others. A sticker can be used only
/// once.
/// </summary>
internal static class ChatItems
{
    private const int STICKER_PRICE = 8;

    private const string FIREFLIES = "fireflies";

    /// <summary>Prices from this one on are in chips, lower ones in board money.</summary>
    private const int LEAST_CHIPS = 1_000;

    private static readonly (string Face, int Price, string[] Tags)[] m_Emoticons =
    [
        ("laugh", 0, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("wink", 0, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("love", 60, []),
        ("cool", 20_000, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("poker", 40, []),
        ("think", 0, [ItemTags.BOT_CHAT_LOST]),
        ("sweat", 0, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("shock", 0, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("cry", 0, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("angry", 40, [ItemTags.QUICK_CHAT_LOST]),
        ("sleep", 60, []),
        ("rich", 100, [ItemTags.QUICK_CHAT_WON]),
        ("starry", 60, [ItemTags.FIREFLY_WEEK]),
    ];

    private static readonly (string Key, int Price, string[] Tags)[] m_Texts =
    [
        ("HELLO", 0, [ItemTags.HELLO]),
        ("GOOD_LUCK", 0, []),
        ("WELL_PLAYED", 0, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("NICE_HAND", 0, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("THANK_YOU", 0, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("BEGINNERS_LUCK", 0, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("THAT_WAS_CLOSE", 0, [ItemTags.QUICK_CHAT_WON, ItemTags.QUICK_CHAT_LOST]),
        ("ONE_MORE_ROUND", 0, [ItemTags.BOT_CHAT_LOST]),
        ("THAT_RIVER", 30, [ItemTags.QUICK_CHAT_LOST]),
        ("I_KNEW_IT", 10_000, [ItemTags.QUICK_CHAT_WON]),
        ("TEA_IS_READY", 50, []),
        ("GOOD_NIGHT", 0, []),
    ];

    private static readonly string[] m_Stickers = ["aces", "applause", "rolled_up", "asleep", "ace", "shrug", "letter", "flutter", FIREFLIES];

    public static IReadOnlyList<ItemData> All { get; } =
    [
        .. m_Emoticons.Select(static (one, i) =>
            Said(
                ItemIds.EMOTICONS + i,
                AppearanceTypes.EMOTICON,
                "EMOTICON_" + one.Face.ToUpperInvariant(),
                one.Face,
                $"art/emoticons/emo_{i + 1:00}_{one.Face}",
                one.Price,
                one.Tags)),
        .. m_Texts.Select(static (one, i) => Said(ItemIds.SHORT_TEXTS + i, AppearanceTypes.CHAT_TEXT, "SAY_" + one.Key, "", "", one.Price, one.Tags)),
        .. m_Stickers.Select(static (look, i) => new ItemData
        {
            ItemId = ItemIds.STICKERS + i,
            Type = ItemTypes.CONSUMABLE,
            LanguageKeyName = "STICKER_" + look.ToUpperInvariant(),
            Description = "INFO_STICKER",
            AnimatedAssetIdentifier = look,
            ImageUrl = $"art/stickers/sticker_{i + 1:00}_{look}",
            ShopPriceValue = STICKER_PRICE,
            ShopActive = true,
            TagNames = [ItemTags.AVAILABLE_IN_INVENTORY, ItemTags.CHAT_STICKER, .. look == FIREFLIES ? [ItemTags.FIREFLY_WEEK] : Array.Empty<string>()],
        }),
    ];

    private static ItemData Said(int id, string kind, string name, string look, string picture, int price, string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.APPEARANCE,
        AppearanceType = kind,
        LanguageKeyName = name,
        AnimatedAssetIdentifier = look,
        ImageUrl = picture,
        ShopPriceValue = price,
        ShopPriceType = price < LEAST_CHIPS ? 1 : 0,
        ShopActive = price > 0,
        TagNames = [ItemTags.NON_CONSUMABLE, .. tags],
    };
}
