using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Leagues;

/// <summary>League points that fill a chest within some time.</summary>
public sealed class LeagueChallengeData : HttpRecord
{
    public int pointsAchieved = -1;
    public int pointsNeeded = -1;
    /// <summary>The league whose chest it is.</summary>
    public int leagueIndex = -1;
    public int itemId = -1;
    /// <summary>Server seconds at which the next challenge begins.</summary>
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
}

public sealed class LeagueChallengeProgress : HttpResult
{
    public LeagueChallengeData? Challenge;

    public override string Name => "GetLeagueChallengeProgress";

    protected override void Fields(JsonKeys keys) => Challenge = keys.Record("leagueChallengeProgress", Challenge);
}

/// <summary>Opens the full chest.</summary>
public sealed class ClaimLeagueChallengeChest : HttpRequest<LeagueChallengeChestClaimed>
{
    public override string Path => "LeagueChallenge/claim-league-challenge-chest";
}

public sealed class LeagueChallengeChestClaimed : HttpResult
{
    public int ClaimedItemId = -1;

    /// <summary>What was in it, and is the player's by now. Null when there was nothing to open.</summary>
    public IReadOnlyList<Prize>? Rewards;

    /// <summary>What goes on from here.</summary>
    public LeagueChallengeData? Challenge;

    public override string Name => "claimLeagueChallengeChest";

    protected override void Fields(JsonKeys keys)
    {
        ClaimedItemId = keys.Int("claimedItemId", ClaimedItemId, unless: -1);
        Rewards = keys.List("rewards", Rewards);
        Challenge = keys.Record("leagueChallengeProgress", Challenge);
    }
}
