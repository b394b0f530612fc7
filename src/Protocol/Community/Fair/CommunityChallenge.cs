using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Community;

/// <summary>
/// A week of a club on its way to the fair. What all members have done together decides how large everybody's chest is, what each has done
/// himself of which metal it is.
/// </summary>
public sealed class CommunityChallenge : HttpRecord
{
    public int ChallengeId;

    /// <summary>Of the whole club.</summary>
    public int Progress;
    public int PersonalProgress;

    /// <summary>What a hand brings that the player wins.</summary>
    public int PointsForWin;

    /// <summary>In server seconds.</summary>
    public long EndTime;

    /// <summary>The player has reached all that there is, and has taken his chest before the end.</summary>
    public bool IsClaimed;

    /// <summary>Sizes, by the points of the club, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeLevel> Levels = [];

    /// <summary>Metals, by the player's own points, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeTier> Tiers = [];

    /// <summary>The last size that the club has reached; -1 for none.</summary>
    public int LevelReached => LevelAt(Progress);

    /// <summary>The last metal that the player has reached; -1 for none.</summary>
    public int TierReached => TierAt(PersonalProgress);

    /// <summary>There is nothing more to reach: the chest needn't wait for the end.</summary>
    public bool CanClaimFinalReward => !IsClaimed && Levels.Count > 0 && LevelReached == Levels.Count - 1 && TierReached == Tiers.Count - 1;

    public int LevelAt(int progress) => Levels.Count(level => level.Target <= progress) - 1;

    public int TierAt(int contribution) => Tiers.Count(tier => tier.Target <= contribution) - 1;

    /// <summary>The thing that waits for who has reached a metal while his club has reached a size.</summary>
    public int ChestOf(int tier, int level) => ItemIds.CLUB_CHESTS + tier * Levels.Count + level;

    protected override void Fields(JsonKeys keys)
    {
        ChallengeId = keys.Int("challengeId", ChallengeId);
        Progress = keys.Int("progress", Progress);
        PersonalProgress = keys.Int("personalProgress", PersonalProgress);
        PointsForWin = keys.Int("pointsForWin", PointsForWin);
        EndTime = keys.Long("endTime", EndTime);
        IsClaimed = keys.Bool("claimed", IsClaimed);
        Levels = keys.List("levels", Levels);
        Tiers = keys.List("tiers", Tiers);
    }
}

public sealed class CommunityChallengeLevel : HttpRecord
{
    /// <summary>The level's letters, such as "XL".</summary>
    public string Title = "";
    public int Target;

    protected override void Fields(JsonKeys keys)
    {
        Title = keys.Text("title", Title);
        Target = keys.Int("target", Target);
    }
}

public sealed class CommunityChallengeTier : HttpRecord
{
    /// <summary>The metal's name, and the look of its chests: from "bronze" to "emerald".</summary>
    public string LanguageKeyTierName = "";
    public int Target;

    protected override void Fields(JsonKeys keys)
    {
        LanguageKeyTierName = keys.Text("languageKeyTierName", LanguageKeyTierName);
        Target = keys.Int("target", Target);
    }
}

/// <summary>How a club and its members have fared in the last week.</summary>
public sealed class CommunityChallengeResult : HttpRecord
{
    public int LastChallengeId;

    /// <summary>The chest still waits for the player.</summary>
    public bool IsChestClaimable;
    public int TotalCommunityPoints;
    public int TotalIndividualContribution;

    /// <summary>The player's chest. When he hasn't earned one, that which he could have had.</summary>
    public int ItemId;
    public bool IsEarned;
    public string Tier = "";
    public string Level = "";

    /// <summary>The club's place among all clubs, from 1 on.</summary>
    public int CommunityRank;

    /// <summary>What that place was worth; empty for nothing.</summary>
    public string TrophyKey = "";

    /// <summary>All who belonged to the club then, the best first.</summary>
    public IReadOnlyList<UserScore> UserScores = [];

    protected override void Fields(JsonKeys keys)
    {
        LastChallengeId = keys.Int("lastChallengeId", LastChallengeId);
        IsChestClaimable = keys.Bool("isChestClaimable", IsChestClaimable);
        TotalCommunityPoints = keys.Int("totalCommunityPoints", TotalCommunityPoints);
        TotalIndividualContribution = keys.Int("totalIndividualContribution", TotalIndividualContribution);
        ItemId = keys.Int("itemId", ItemId);
        IsEarned = keys.Bool("isEarned", IsEarned);
        Tier = keys.Text("languageKeyTierName", Tier);
        Level = keys.Text("title", Level);
        CommunityRank = keys.Int("teamRank", CommunityRank);
        TrophyKey = keys.Text("trophyKey", TrophyKey, unless: "");
        UserScores = keys.List("userScores", UserScores);
    }
}

public sealed class UserScore : HttpRecord
{
    public int UserId;
    public string Name = "";
    public string AvatarUrl = "";
    public int PersonalContribution;

    /// <summary>The metal of the member's chest; empty for who hasn't earned one.</summary>
    public string Tier = "";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Name = keys.Text("nickname", Name);
        AvatarUrl = keys.Text("avatar", AvatarUrl, unless: "");
        PersonalContribution = keys.Int("personalContribution", PersonalContribution);
        Tier = keys.Text("languageKeyTierName", Tier, unless: "");
    }
}
