/*
 * Builds the catalogue entries for what players can put into a chat besides free text. Static
 * initialisation turns three tables into item data once, and the constructor of ChatFeature adds
 * the result to the item catalogue. ChatRules then looks up a sent item by its id: a sticker is
 * taken from the purse, while an emoticon or short text has to be owned. Ids come from the
 * position in a table, so new entries belong at the end; an insertion would shift the ids of those
 * after it.
 */
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Chat;

/// <summary>
/// Short texts, emoticons and stickers for the chat. Everybody has some of them; players buy or win the others. A sticker can be used only
/// once.
/// </summary>
internal static class ChatItems
{
    /// <summary>
    /// Counted in board money: the stickers below set price type 1, which Said also gives to board
    /// money prices.
    /// </summary>
    private const int STICKER_PRICE = 8;

    /// <summary>
    /// Shared by the sticker list and the comparison that adds the FIREFLY_WEEK tag, so that the
    /// two can't drift apart.
    /// </summary>
    private const string FIREFLIES = "fireflies";

    /// <summary>Everybody has the emoticons and short texts without a price.</summary>
    private static readonly (string Face, Prize? Price, string[] Tags)[] m_Emoticons =
    [
        ("laugh", null, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("wink", null, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("love", Prize.BoardMoney(60), []),
        ("cool", Prize.Chips(20_000), [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("poker", Prize.BoardMoney(40), [ItemTags.BOT_CHAT_WON, ItemTags.BOT_CHAT_LOST]),
        ("think", null, [ItemTags.BOT_CHAT_LOST]),
        ("sweat", null, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("shock", null, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("cry", null, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("angry", Prize.BoardMoney(40), [ItemTags.QUICK_CHAT_LOST]),
        ("sleep", Prize.BoardMoney(60), []),
        ("rich", Prize.BoardMoney(100), [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("starry", Prize.BoardMoney(60), [ItemTags.FIREFLY_WEEK]),
    ];

    /// <summary>
    /// VillageLetters picks its answers by the finished names, such as SAY_HELLO, so renaming a key
    /// here can silently take an answer from the villagers.
    /// </summary>
    private static readonly (string Key, Prize? Price, string[] Tags)[] m_Texts =
    [
        ("HELLO", null, [ItemTags.HELLO]),
        ("GOOD_LUCK", null, []),
        ("WELL_PLAYED", null, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("NICE_HAND", null, [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("THANK_YOU", null, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("BEGINNERS_LUCK", null, [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("THAT_WAS_CLOSE", null, [ItemTags.QUICK_CHAT_WON, ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_WON, ItemTags.BOT_CHAT_LOST]),
        ("ONE_MORE_ROUND", null, [ItemTags.BOT_CHAT_WON, ItemTags.BOT_CHAT_LOST]),
        ("THAT_RIVER", Prize.BoardMoney(30), [ItemTags.QUICK_CHAT_LOST, ItemTags.BOT_CHAT_LOST]),
        ("I_KNEW_IT", Prize.Chips(10_000), [ItemTags.QUICK_CHAT_WON, ItemTags.BOT_CHAT_WON]),
        ("TEA_IS_READY", Prize.BoardMoney(50), []),
        ("GOOD_NIGHT", null, []),
    ];

    /// <summary>
    /// The position gives both id and picture: fireflies, at index 8, becomes item STICKERS + 8
    /// with the picture sticker_09_fireflies.
    /// </summary>
    private static readonly string[] m_Stickers = ["aces", "applause", "rolled_up", "asleep", "ace", "shrug", "letter", "flutter", FIREFLIES];

    /// <summary>
    /// Has to stay below the three arrays, because static initialisers run in textual order and the
    /// arrays would otherwise still be null here.
    /// </summary>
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
            ShopPriceType = 1,
            ShopActive = true,
            TagNames = [ItemTags.AVAILABLE_IN_INVENTORY, ItemTags.CHAT_STICKER, .. look == FIREFLIES ? [ItemTags.FIREFLY_WEEK] : Array.Empty<string>()],
        }),
    ];

    /// <summary>
    /// Without a price the item isn't for sale: value 0, type 1 and an inactive shop entry. A price
    /// of 20,000 chips gives value 20000 and type 0. The value is cast to int, so a price has to
    /// fit into one.
    /// </summary>
    private static ItemData Said(int id, string kind, string name, string look, string picture, Prize? price, string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.APPEARANCE,
        AppearanceType = kind,
        LanguageKeyName = name,
        AnimatedAssetIdentifier = look,
        ImageUrl = picture,
        ShopPriceValue = (int)(price?.Value ?? 0),
        ShopPriceType = price?.Type == Prize.CHIPS ? 0 : 1,
        ShopActive = price is not null,
        TagNames = [ItemTags.NON_CONSUMABLE, .. tags],
    };
}
