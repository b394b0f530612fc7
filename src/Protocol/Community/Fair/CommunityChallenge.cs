using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Community;

/// <summary>
/// A club's week at the fair. At the end, each member can get a chest: the points of the whole club decide its size, and the member's own
/// points its metal.
/// </summary>
public sealed class CommunityChallenge : HttpRecord
{
    public int ChallengeId;

    /// <summary>The points of the whole club.</summary>
    public int Progress;
    public int PersonalProgress;

    /// <summary>False for a player who has already taken part this week, with another club.</summary>
    public bool CanParticipate;

    /// <summary>The points that the club gets when the player wins a hand.</summary>
    public int PointsForWin;

    /// <summary>The end of the week, in server seconds.</summary>
    public long EndTime;

    /// <summary>The club's place among all clubs this week, from 1 on; 0 if unknown. Places are sent from 0 on.</summary>
    public int CommunityRank;

    /// <summary>
    /// Whether the server sends the club's total whenever a member has earned points. Otherwise, the game has to add up the points.
    /// </summary>
    public bool SendsTotals;

    /// <summary>Chest sizes, each with the club points it needs, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeLevel> Levels = [];

    /// <summary>Metals of chests, each with the points that a member needs, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeTier> Tiers = [];

    /// <summary>
    /// Whether the player has already opened this week's chest. This is possible before the end of the week for the best chest.
    /// </summary>
    public bool IsClaimed => Levels is [.., { IsClaimed: true }];

    /// <summary>The index of the largest size that the club has reached; -1 for none.</summary>
    public int LevelReached => LevelAt(Progress);

    /// <summary>The index of the best metal that the player has reached; -1 for none.</summary>
    public int TierReached => TierAt(PersonalProgress);

    /// <summary>Whether the player has earned the best chest of all. They can then open it before the end of the week.</summary>
    public bool CanClaimFinalReward => CanParticipate && !IsClaimed && Levels.Count > 0 && LevelReached == Levels.Count - 1 && TierReached == Tiers.Count - 1;

    public int LevelAt(int progress) => Levels.Count(level => level.Target <= progress) - 1;

    public int TierAt(int contribution) => Tiers.Count(tier => tier.Target <= contribution) - 1;

    /// <summary>Returns the item number of the chest with this metal and size; 0 if the server doesn't name it.</summary>
    public int ChestOf(int tier, int level) => Tiers[tier].Chests.ElementAtOrDefault(level)?.ItemReward ?? 0;

    protected override void Fields(JsonKeys keys)
    {
        ChallengeId = keys.Int("challengeId", ChallengeId);
        Progress = keys.Int("progress", Progress);
        PersonalProgress = keys.Int("personalProgress", PersonalProgress);
        CanParticipate = keys.Bool("canParticipate", CanParticipate);
        PointsForWin = keys.Int("pointsForWin", PointsForWin);
        EndTime = keys.Long("endTime", EndTime);
        CommunityRank = keys.Int("teamRank", CommunityRank - 1) + 1;
        SendsTotals = keys.Bool("sendsTotals", SendsTotals);
        Levels = keys.List("levels", Levels);
        Tiers = keys.List("tiers", Tiers);
        // Some servers have only one kind of chest, and don't name its metal.
        if (Tiers.Count == 0) Tiers = [new() { LanguageKeyTierName = "bronze" }];
        // Other servers may list fewer sizes here than there are chests, or none.
        if (Tiers[0].Chests is { Count: > 0 } sizes && sizes.Count != Levels.Count)
        {
            var isClaimed = IsClaimed;
            Levels = [.. sizes.Select(size => new CommunityChallengeLevel { Level = size.Level, Title = size.Title, Target = (int)size.Target })];
            Levels[^1].IsClaimed = isClaimed;
        }
    }
}

public sealed class CommunityChallengeLevel : HttpRecord
{
    /// <summary>The number of the size, from 1 on.</summary>
    public int Level;

    /// <summary>The name of the size, such as "XL", or its text key.</summary>
    public string Title = "";
    public int Target;

    /// <summary>Whether the player has already opened a chest of this size this week.</summary>
    public bool IsClaimed;

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("level", Level);
        Title = keys.Text("title", keys.Text("languageKeyTitle", Title));
        Target = keys.Int("target", Target);
        IsClaimed = keys.Bool("claimed", IsClaimed);
    }
}

public sealed class CommunityChallengeTier : HttpRecord
{
    /// <summary>The name of the metal, from "bronze" to "emerald". The names of the chests' drawings contain it, too.</summary>
    public string LanguageKeyTierName = "";
    public int Target;

    /// <summary>The number by which a chest of this metal is claimed.</summary>
    public int AchievementId;

    /// <summary>The chests of this metal, one for each size, with the club points that they need.</summary>
    public AchievementData? Achievement;

    public IReadOnlyList<AchievementLevelData> Chests => Achievement?.Levels ?? [];

    protected override void Fields(JsonKeys keys)
    {
        LanguageKeyTierName = keys.Text("languageKeyTierName", LanguageKeyTierName);
        Target = keys.Int("target", Target);
        Achievement = keys.Record("achievementData", Achievement);
        AchievementId = keys.Int("achievementId", Achievement?.AchievementId ?? AchievementId);
    }
}

/// <summary>The result of a club and its members in the week that has ended.</summary>
public sealed class CommunityChallengeResult : HttpRecord
{
    public int LastChallengeId;

    /// <summary>Whether the player can still open their chest.</summary>
    public bool IsChestClaimable;
    public int TotalCommunityPoints;
    public int TotalIndividualContribution;

    /// <summary>Whether the club had enough points for the smallest chests.</summary>
    public bool IsCompleted;

    /// <summary>The chests that a player without a metal could have had, one for each size.</summary>
    public IReadOnlyList<AchievementLevelData> Missed = [];

    /// <summary>The metal that the player has earned. If they have earned none, this is the first one, or null.</summary>
    public CommunityChallengeTier? Tier;

    /// <summary>The club's place among all clubs, from 1 on; 0 if unknown. Places are sent from 0 on.</summary>
    public int CommunityRank;

    /// <summary>The rosette that the club has won for its place; empty for none.</summary>
    public string TrophyKey = "";

    /// <summary>All players who were members at the end of that week and haven't left since, the best first.</summary>
    public IReadOnlyList<UserScore> UserScores = [];

    /// <summary>Whether both the player and the club have enough points for a chest.</summary>
    public bool IsEarned => IsCompleted && Tier is { } tier && TotalIndividualContribution >= tier.Target;

    /// <summary>The player's chest. If they haven't earned one, this is the chest that they could have had.</summary>
    public AchievementLevelData Chest => Chests.ElementAtOrDefault(Math.Max(0, SizeReached)) ?? new();

    private IReadOnlyList<AchievementLevelData> Chests => Tier is { Chests.Count: > 0 } tier ? tier.Chests : Missed;
    private int SizeReached => Chests.Count(chest => chest.Target <= TotalCommunityPoints) - 1;

    protected override void Fields(JsonKeys keys)
    {
        LastChallengeId = keys.Int("lastChallengeId", LastChallengeId);
        TotalCommunityPoints = keys.Int("totalCommunityPoints", TotalCommunityPoints);
        TotalIndividualContribution = keys.Int("totalIndividualContribution", TotalIndividualContribution);
        IsCompleted = keys.Bool("challengeCompleted", IsCompleted);
        Missed = keys.List("achievementLevels", Missed);
        Tier = keys.Record("achievementLevelTier", Tier);
        // Some servers don't check whether the player has earned the chest.
        IsChestClaimable = keys.Bool("isChestClaimable", IsChestClaimable) && IsEarned;
        CommunityRank = keys.Int("teamRank", CommunityRank - 1) + 1;
        TrophyKey = keys.Text("trophyKey", TrophyKey, unless: "");
        UserScores = keys.List("userScores", UserScores);
    }
}

public sealed class UserScore : HttpRecord
{
    public int UserId;
    public string Name = "";
    public string AvatarUrl = "";
    public int AvatarId = -1;
    public int PersonalContribution;

    /// <summary>The member's chest; empty if they haven't earned one.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    protected override void Fields(JsonKeys keys)
    {
        PersonalContribution = keys.Int("personalContribution", PersonalContribution);
        Rewards = keys.List("potentialReward", Rewards);
        keys.Inside("user", user =>
        {
            UserId = user.Int("userId", UserId);
            Name = user.Name("nickname", Name);
            AvatarUrl = user.Text("avatar", AvatarUrl, unless: "");
            user.Inside("looks", looks => AvatarId = looks.Int("avatarId", AvatarId));
        });
        AvatarUrl = Portraits.AddressOf(AvatarUrl, AvatarId);
    }
}
