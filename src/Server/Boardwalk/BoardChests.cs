/*
 * Builds the item data for the chest of a roll series and for one chest per board, anew at each
 * read of All, with one pool of tokens shared by them.
 */
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Boardwalk;

/// <summary>The chests that players can win only on the boardwalk.</summary>
internal static class BoardChests
{
    /// <summary>
    /// The range starts after the first FREE_TOKENS ids of the tokens, so those are not in the
    /// pool.
    /// </summary>
    private static readonly IReadOnlyList<Prize> m_Tokens =
    [
        .. Enumerable.Range(ItemIds.TOKENS + ItemIds.FREE_TOKENS, ItemIds.WON_TOKENS).Select(static token => Prize.Item(token)),
    ];

    /// <summary>
    /// Board chests have consecutive ids in the order of the boards: board 1 has BOARD_CHESTS
    /// itself, board 10 has BOARD_CHESTS + 9.
    /// </summary>
    public static IEnumerable<ItemData> All =>
    [
        Chest(
            ItemIds.ROLL_CHEST,
            "golden",
            "CHEST_ROLLS",
            [Prize.Chips(3_000), Prize.Item(ItemIds.GOLDEN_CARD_PACK), Prize.Item(ItemIds.JADE_DICE)],
            ItemTags.JACKPOT_ROLL_CHEST),
        .. Enumerable.Range(1, BoardPlan.BOARDS).Select(static board => Chest(ItemIds.BOARD_CHESTS + board - 1, "diamond", "CHEST_BOARD",
            [Prize.Chips(10_000), Prize.BoardMoney(100), Prize.Item(ItemIds.RUBY_DICE), new(Prize.RANDOM, 0)])),
    ];

    private static ItemData Chest(int id, string look, string name, Prize[] contents, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.CHEST,
        LanguageKeyName = name,
        Description = "ITEM_UNLOCK_TEXT",
        ImageUrl = $"art/items/chest_{look}",
        AnimatedAssetIdentifier = look,
        ChestRewards = contents,
        PrizePools = [m_Tokens],
        TagNames = tags,
    };
}
