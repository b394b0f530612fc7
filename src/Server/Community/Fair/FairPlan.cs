using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Community;

/// <summary>The points that chests of each size and metal need, and their contents.</summary>
internal static class FairPlan
{
    public const int HAND_POINTS = 2, WIN_POINTS = 6, TOKEN_POINTS = 25;

    /// <summary>
    /// Indexes in <see cref="m_Metals"/>. Chests from silver on also hold a club token, and chests from diamond on a club booster instead.
    /// Both are useful in the next week. Chests from gold on hold a piece for the board, too, until the player has it.
    /// </summary>
    private const int WITH_TOKEN = 1, WITH_PIECE = 2, WITH_BOOSTER = 3;

    private static readonly (string Title, int Target, double Times)[] m_Sizes =
        [("XS", 200, 1), ("S", 1_000, 1.5), ("M", 3_000, 2), ("L", 8_000, 3), ("XL", 20_000, 4), ("XXL", 50_000, 6)];

    private static readonly (string Name, int Target, int Chips, int Money)[] m_Metals =
    [
        ("bronze", 30, 2_000, 10),
        ("silver", 120, 4_000, 15),
        ("gold", 300, 6_000, 20),
        ("diamond", 700, 10_000, 30),
        ("ruby", 1_500, 16_000, 40),
        ("emerald", 3_000, 25_000, 60),
    ];

    public static IReadOnlyList<CommunityChallengeLevel> Levels { get; } = LevelsWith(isClaimed: false);

    public static IReadOnlyList<CommunityChallengeTier> Tiers { get; } =
    [
        .. m_Metals.Select(static (metal, tier) => new CommunityChallengeTier
        {
            LanguageKeyTierName = metal.Name,
            Target = metal.Target,
            Achievement = new()
            {
                AchievementId = ChestOf(tier, 0),
                Levels =
                [
                    .. m_Sizes.Select((size, level) => new AchievementLevelData
                    { Level = level + 1, Title = size.Title, Target = size.Target, Rewards = [Prize.Item(ChestOf(tier, level))] }),
                ],
            },
        }),
    ];

    public static ItemData[] Chests { get; } =
    [
        .. from tier in Enumerable.Range(0, m_Metals.Length)
           from level in Enumerable.Range(0, m_Sizes.Length)
           let metal = m_Metals[tier]
           select new ItemData
           {
               ItemId = ChestOf(tier, level),
               Type = ItemTypes.CHEST,
               LanguageKeyName = "CHEST_CLUB_" + metal.Name.ToUpperInvariant(),
               Description = "ITEM_UNLOCK_TEXT",
               ImageUrl = $"art/items/chest_club_{metal.Name}",
               AnimatedAssetIdentifier = $"club_{metal.Name}",
               ItemAction = $"{metal.Name.ToUpperInvariant()}_{tier + 1}_{level + 1}",
               ChestRewards =
               [
                   Prize.Chips((long)(metal.Chips * m_Sizes[level].Times)),
                   Prize.BoardMoney((long)(metal.Money * m_Sizes[level].Times)),
                   .. tier < WITH_TOKEN ? Array.Empty<Prize>() : [Prize.Item(tier < WITH_BOOSTER ? ItemIds.COMMUNITY_POINTS_TOKEN : ItemIds.COMMUNITY_BOOSTER)],
                   .. tier < WITH_PIECE ? Array.Empty<Prize>() : [Prize.Item(ItemIds.DRUM)],
               ],
               TagNames = [ItemTags.COMMUNITY_CHALLENGE_CHEST, ItemTags.CLUB_CHEST_OF + metal.Name],
           },
    ];

    /// <param name="isClaimed">Whether the player has already opened the best chest of this week.</param>
    public static IReadOnlyList<CommunityChallengeLevel> LevelsWith(bool isClaimed) =>
    [
        .. m_Sizes.Select((size, level) => new CommunityChallengeLevel
        { Level = level + 1, Title = size.Title, Target = size.Target, IsClaimed = isClaimed && level == m_Sizes.Length - 1 }),
    ];

    public static int ChestOf(int tier, int level) => ItemIds.CLUB_CHESTS + tier * m_Sizes.Length + level;

    /// <summary>Returns the index of the largest chest size that the club's points reach; -1 for none.</summary>
    public static int LevelAt(int points) => Levels.Count(level => level.Target <= points) - 1;

    /// <summary>Returns the index of the best metal that a member's points reach; -1 for none.</summary>
    public static int TierAt(int points) => Tiers.Count(tier => tier.Target <= points) - 1;
}
