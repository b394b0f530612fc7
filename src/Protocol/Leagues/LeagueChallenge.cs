using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Leagues;

/// <summary>A league's chest. The player can open it after earning enough league points within a certain time.</summary>
public sealed class LeagueChallengeData : HttpRecord
{
    public int pointsAchieved = -1;
    public int pointsNeeded = -1;
    /// <summary>The league to which the chest belongs.</summary>
    public int leagueIndex = -1;
    public int itemId = -1;
    /// <summary>When the time for this chest ends and the next chest begins, in server seconds.</summary>
    public int resetTimestamp = -1;

    public bool HasChallenge => pointsNeeded > 0;
    public bool Claimable => HasChallenge && pointsAchieved >= pointsNeeded;

    protected override void Fields(JsonKeys keys)
    {
        pointsAchieved = keys.Int("pointsAchieved", pointsAchieved);
        pointsNeeded = keys.Int("pointsNeeded", pointsNeeded);
        leagueIndex = keys.Int("leagueIndex", leagueIndex);
        itemId = keys.Int("itemId", itemId);
        resetTimestamp = keys.Int("resetTimestamp", resetTimestamp);
    }
}

public sealed class GetLeagueChallengeProgress : HttpRequest<LeagueChallengeProgress>
{
    public override string Path => "LeagueChallenge/get-league-challenge-progress";
    public override Delivery Delivery => Delivery.Renewal;
}

/// <summary>How far the player is on the way to their league's chest. The game data has the same member.</summary>
public sealed class LeagueChallengeProgress : HttpResult
{
    /// <summary>Null if the player has no rank.</summary>
    public LeagueChallengeData? Challenge;

    public override string Name => "GetLeagueChallengeProgress";

    protected override void Fields(JsonKeys keys) => Challenge = keys.Record("leagueChallengeProgress", Challenge);
}

/// <summary>Opens the player's chest, for which they must have enough points.</summary>
public sealed class ClaimLeagueChallengeChest : HttpRequest<LeagueChallengeChestClaimed>
{
    public override string Path => "LeagueChallenge/claim-league-challenge-chest";
}

public sealed class LeagueChallengeChestClaimed : HttpResult
{
    public int ClaimedItemId = -1;

    /// <summary>The contents of the chest. The player owns them already. Null if the chest couldn't be opened.</summary>
    public IReadOnlyList<Prize>? Rewards;

    /// <summary>
    /// The chest for which the player collects points from now on: the next one or, if none could be opened, the current one. Null if there
    /// is none, since the player has no rank.
    /// </summary>
    public LeagueChallengeData? Challenge;

    public override string Name => "claimLeagueChallengeChest";

    protected override void Fields(JsonKeys keys)
    {
        ClaimedItemId = keys.Int("claimedItemId", ClaimedItemId, unless: -1);
        Rewards = keys.List("rewards", Rewards);
        Challenge = keys.Record("leagueChallengeProgress", Challenge);
    }
}
