using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Items;

/// <summary>The chests, and what lies in each.</summary>
internal static class Chests
{
    /// <summary>For whoever owns everything that could be drawn.</summary>
    public static readonly Prize Consolation = Prize.Chips(10_000);

    private static readonly Prize m_Surprise = new(Prize.RANDOM, 0);

    /// <summary>Faces that lie nowhere else.</summary>
    private static readonly IReadOnlyList<Prize> m_Surprises = [Prize.Item(ItemIds.AVATARS + 16), Prize.Item(ItemIds.AVATARS + 19), Prize.Item(ItemIds.AVATARS + 21)];

    public static IReadOnlyList<ItemData> All { get; } =
    [
        Chest(ItemIds.CLASSIC_CHEST, "classic", [Prize.Chips(5_000), Prize.BoardMoney(10), Prize.Item(ItemIds.SPIN_AND_PLAY_TICKET)], ItemTags.CLASSIC_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Chest(ItemIds.GOLDEN_CHEST, "golden", [Prize.Chips(10_000), Prize.BoardMoney(30), Prize.Item(ItemIds.SIT_N_GO_TICKET)], ItemTags.GOLDEN_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Chest(ItemIds.DIAMOND_CHEST, "diamond", [Prize.Chips(20_000), Prize.BoardMoney(60), m_Surprise], ItemTags.DIAMOND_CHEST, ItemTags.DAILY_MISSION_CHEST),
        Chest(ItemIds.GOLDEN_WEEKLY_CHEST, "golden", [Prize.Chips(50_000), Prize.BoardMoney(90), Prize.Item(ItemIds.XP_BOOSTER)], ItemTags.GOLDEN_CHEST),
        Chest(ItemIds.DIAMOND_WEEKLY_CHEST, "diamond", [Prize.Chips(100_000), Prize.BoardMoney(140), m_Surprise], ItemTags.DIAMOND_CHEST, ItemTags.MISSIONS_WEEKLY_REWARD_2),
        .. Row(ItemIds.HUNT_CHESTS, "hunt", ItemTags.MANSION_HUNT_CHEST, [(10_000, 10), (25_000, 30), (60_000, 60), (150_000, 120)]),
        .. Row(ItemIds.MANIA_GIFTS, "gift", ItemTags.MISSION_MANIA_GIFT, [(10_000, 10), (20_000, 10), (30_000, 20), (40_000, 20)]),
        .. Enumerable.Range(0, 8).Select(static league => Chest(ItemIds.LEAGUE_CHESTS + league, "league",
            [Prize.Chips(10_000 * (league + 1)), Prize.BoardMoney(20), Prize.Item(ItemIds.LEAGUE_BOOSTER)], ItemTags.LEAGUE_CHALLENGE_CHEST)),
    ];

    private static IEnumerable<ItemData> Row(int first, string look, string tag, (int Chips, int Money)[] contents) =>
        contents.Select((inside, i) => Chest(first + i, look, [Prize.Chips(inside.Chips), Prize.BoardMoney(inside.Money)], tag));

    private static ItemData Chest(int id, string look, Prize[] contents, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.CHEST,
        LanguageKeyName = "CHEST_" + look.ToUpperInvariant(),
        Description = "INFO_CHEST",
        ImageUrl = $"art/items/chest_{look}",
        AnimatedAssetIdentifier = look,
        AlwaysInInventory = tags.Contains(ItemTags.DAILY_MISSION_CHEST),
        ChestRewards = contents,
        PrizePools = contents.Contains(m_Surprise) ? [m_Surprises] : [],
        TagNames = tags,
    };
}
