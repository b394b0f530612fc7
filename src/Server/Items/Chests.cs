using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Items;

/// <summary>
/// The chests of missions, levels, hunts, manias and leagues. Their chips are the amounts for beginners, which the prize unit raises for
/// other players.
/// </summary>
internal static class Chests
{
    /// <summary>The surprise for players who own everything that could be drawn.</summary>
    public static readonly Prize Consolation = Prize.Chips(10_000);

    private static readonly Prize m_Surprise = new(Prize.RANDOM, 0);

    /// <summary>Faces that players can only win in chests.</summary>
    private static readonly IReadOnlyList<Prize> m_Surprises =
        [Prize.Item(ItemIds.AVATARS + 16), Prize.Item(ItemIds.AVATARS + 19), Prize.Item(ItemIds.AVATARS + 21)];

    /// <summary>The surprises of the week's diamond chest, which can also contain a piece for the board.</summary>
    private static readonly IReadOnlyList<Prize> m_WeeklySurprises = [.. m_Surprises, Prize.Item(ItemIds.BELL)];

    public static IReadOnlyList<ItemData> All { get; } =
    [
        Chest(ItemIds.CLASSIC_CHEST, "classic",
            [Prize.Chips(2_000), Prize.BoardMoney(10), Prize.Item(ItemIds.CLASSIC_CARD_PACK)],
            ItemTags.CLASSIC_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Chest(ItemIds.GOLDEN_CHEST, "golden",
            [Prize.Chips(4_000), Prize.BoardMoney(30), Prize.Item(ItemIds.GOLDEN_CARD_PACK)],
            ItemTags.GOLDEN_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Chest(ItemIds.DIAMOND_CHEST, "diamond",
            [Prize.Chips(8_000), Prize.BoardMoney(60), m_Surprise, Prize.Item(ItemIds.DIAMOND_CARD_PACK)],
            ItemTags.DIAMOND_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Lucky(ItemIds.LUCKY_CHESTS, "rare", "8FD8FF", ItemTags.RARE_LUCKY_CHEST,
            Prize.Chips(4_000), Prize.BoardMoney(30), Prize.Item(ItemIds.GOLDEN_CARD_PACK), Prize.Item(ItemIds.JADE_DICE), Prize.Item(ItemIds.XP_BOOSTER)),
        Lucky(ItemIds.LUCKY_CHESTS + 1, "epic", "FFE38A", ItemTags.EPIC_LUCKY_CHEST,
            Prize.Chips(8_000), Prize.BoardMoney(60), Prize.Item(ItemIds.DIAMOND_CARD_PACK), Prize.Item(ItemIds.AMBER_DICE),
            Prize.Item(ItemIds.SPIN_AND_PLAY_TICKET)),
        Lucky(ItemIds.LUCKY_CHESTS + 2, "legendary", "C9A0FF", ItemTags.LEGENDARY_LUCKY_CHEST,
            Prize.Chips(16_000), Prize.BoardMoney(120), Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2), Prize.Item(ItemIds.RUBY_DICE, 2),
            Prize.Item(ItemIds.SIT_N_GO_TICKET)),
        Chest(ItemIds.GOLDEN_WEEKLY_CHEST, "golden",
            [
                Prize.Chips(10_000),
                Prize.BoardMoney(90),
                Prize.Item(ItemIds.XP_BOOSTER),
                Prize.Item(ItemIds.SIT_N_GO_TICKET),
                Prize.Item(ItemIds.SPIN_AND_PLAY_TICKET),
                Prize.Item(ItemIds.GOLDEN_CARD_PACK, 2),
            ],
            ItemTags.GOLDEN_CHEST),
        Chest(ItemIds.DIAMOND_WEEKLY_CHEST, "diamond",
            [Prize.Chips(20_000), Prize.BoardMoney(140), m_Surprise, Prize.Item(ItemIds.DIAMOND_CARD_PACK)],
            ItemTags.DIAMOND_CHEST, ItemTags.MISSIONS_WEEKLY_REWARD_2),
        .. Row(ItemIds.HUNT_CHESTS, "hunt", ItemTags.MANSION_HUNT_CHEST,
            [Prize.Chips(4_000), Prize.BoardMoney(10), Prize.Item(ItemIds.CLASSIC_CARD_PACK)],
            [Prize.Chips(8_000), Prize.BoardMoney(30), Prize.Item(ItemIds.GOLDEN_CARD_PACK)],
            [Prize.Chips(12_000), Prize.BoardMoney(60), Prize.Item(ItemIds.GOLDEN_CARD_PACK, 2)],
            [Prize.Chips(20_000), Prize.BoardMoney(120), Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2)]),
        .. Row(ItemIds.MANIA_GIFTS, "gift", ItemTags.MISSION_MANIA_GIFT,
            [Prize.Chips(2_000), Prize.Item(ItemIds.CLASSIC_CARD_PACK)],
            [Prize.Chips(3_000), Prize.Item(ItemIds.CLASSIC_CARD_PACK)],
            [Prize.Chips(4_000), Prize.Item(ItemIds.GOLDEN_CARD_PACK)],
            [Prize.Chips(5_000), Prize.Item(ItemIds.GOLDEN_CARD_PACK)]),
        .. Enumerable.Range(0, 8).Select(static league => Chest(ItemIds.LEAGUE_CHESTS + league, "league",
            [Prize.Chips(2_000), Prize.BoardMoney(20), Prize.Item(ItemIds.LEAGUE_BOOSTER), Prize.Item(ItemIds.GOLDEN_CARD_PACK)],
            ItemTags.LEAGUE_CHALLENGE_CHEST)),
    ];

    private static IEnumerable<ItemData> Row(int first, string look, string tag, params Prize[][] contents) =>
        contents.Select((inside, i) => Chest(first + i, look, inside, tag));

    /// <summary>Creates a chest with three different prizes out of a pool.</summary>
    private static ItemData Lucky(int id, string rank, string light, string tag, params Prize[] pool)
    {
        var chest = Chest(id, "lucky_" + rank, [m_Surprise, m_Surprise, m_Surprise], tag);
        chest.Description = chest.LanguageKeyDescription = "INFO_LUCKY_CHEST";
        (chest.TitleTopGradient, chest.PrizePools) = (light, [pool]);
        return chest;
    }

    private static ItemData Chest(int id, string look, Prize[] contents, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.CHEST,
        LanguageKeyName = "CHEST_" + look.ToUpperInvariant(),
        TitleTopGradient = look == "hunt" ? "A77BFF" : "",
        Description = "ITEM_UNLOCK_TEXT",
        ImageUrl = $"art/items/chest_{look}",
        AnimatedAssetIdentifier = look,
        AlwaysInInventory = tags.Contains(ItemTags.DAILY_MISSION_CHEST),
        ChestRewards = contents,
        PrizePools = !contents.Contains(m_Surprise) ? [] : [id == ItemIds.DIAMOND_WEEKLY_CHEST ? m_WeeklySurprises : m_Surprises],
        TagNames = tags,
    };
}
