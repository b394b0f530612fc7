using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>
/// A card with a stamp for each purchase. A full card is exchanged for a reward. It is sent as an achievement whose progress are the stamps,
/// and claimed by <see cref="ClaimAchievement"/>.
/// </summary>
public sealed record StampCardData
{
    /// <summary>The type of the achievement that is the player's stamp card.</summary>
    public const string TYPE = "personalStampCard";

    /// <summary>
    /// The most stamps that a card can have. Nobody could see more, and drawing a card with a wrong number would keep the game busy for ever.
    /// </summary>
    private const int MOST = 100;

    public int AchievementId { get; init; }

    /// <summary>The number of stamps on a full card; 0 if the player has no card.</summary>
    public int StampCount { get; init; }

    /// <summary>The number of stamps that the player has. Stamps beyond a full card count for the next card.</summary>
    public int StampsEarned { get; init; }
    public Prize Reward { get; init; } = new();

    public bool IsEligible => StampCount > 0;
    public bool IsClaimable => IsEligible && StampsEarned >= StampCount;

    /// <summary>Returns the stamp card that an achievement describes, or no card if there is no such achievement.</summary>
    public static StampCardData Of(AchievementData? card)
    {
        if (card is not { Type: TYPE, Levels: [{ Claimed: false, Target: <= MOST } full, ..] }) return new();
        return new()
        {
            AchievementId = card.AchievementId,
            StampCount = (int)full.Target,
            StampsEarned = (int)card.Progress,
            Reward = full.Rewards.FirstOrDefault(static reward => reward.Type == Prize.ITEM) ?? full.Rewards.FirstOrDefault() ?? new(),
        };
    }
}
