using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Community;

/// <summary>
/// A club's week at the fair. The points of all members decide the size of everybody's chest, a member's own points its metal.
/// </summary>
public sealed class CommunityChallenge : HttpRecord
{
    public int ChallengeId;

    /// <summary>The points of the whole club.</summary>
    public int Progress;
    public int PersonalProgress;

    /// <summary>The points for a hand that the player wins.</summary>
    public int PointsForWin;

    /// <summary>The end of the week, in server seconds.</summary>
    public long EndTime;

    /// <summary>Whether the player has reached the best chest and opened it before the end of the week.</summary>
    public bool IsClaimed;

    /// <summary>Chest sizes, each with the club points it needs, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeLevel> Levels = [];

    /// <summary>Metals of chests, each with the points that a member needs, in ascending order.</summary>
    public IReadOnlyList<CommunityChallengeTier> Tiers = [];

    /// <summary>The index of the largest size that the club has reached; -1 for none.</summary>
    public int LevelReached => LevelAt(Progress);

    /// <summary>The index of the best metal that the player has reached; -1 for none.</summary>
    public int TierReached => TierAt(PersonalProgress);

    /// <summary>Whether nothing better can be reached, so that the player can open the chest before the end of the week.</summary>
    public bool CanClaimFinalReward => !IsClaimed && Levels.Count > 0 && LevelReached == Levels.Count - 1 && TierReached == Tiers.Count - 1;

    public int LevelAt(int progress) => Levels.Count(level => level.Target <= progress) - 1;

    public int TierAt(int contribution) => Tiers.Count(tier => tier.Target <= contribution) - 1;

    /// <summary>Returns the number of the chest for a metal and a size.</summary>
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

/// <summary>The result of the last week for a club and its members.</summary>
public sealed class CommunityChallengeResult : HttpRecord
{
    public int LastChallengeId;

    /// <summary>Whether the player can still open their chest.</summary>
    public bool IsChestClaimable;
    public int TotalCommunityPoints;
    public int TotalIndividualContribution;

    /// <summary>The player's chest. If they haven't earned one, the chest that they could have had.</summary>
    public int ItemId;
    public bool IsEarned;
    public string Tier = "";
    public string Level = "";

    /// <summary>The club's place among all clubs, from 1 on.</summary>
    public int CommunityRank;

    /// <summary>The rosette that the club has won by its place; empty for none.</summary>
    public string TrophyKey = "";

    /// <summary>Everybody who belonged to the club then, the best first.</summary>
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

    /// <summary>The metal of the member's chest; empty if they haven't earned one.</summary>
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
