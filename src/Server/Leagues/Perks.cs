using Quillfern.Protocol.Leagues;

namespace Quillfern.Server.Leagues;

/// <summary>What each rank adds to the bonuses of the game.</summary>
public static class Perks
{
    private const double DAILY = 0.05, VAULT_AND_BOARD = 0.02;

    /// <summary>The activity points for the daily log-in at the lowest rank.</summary>
    private const int LOGIN_POINTS = 10;

    public static IReadOnlyList<LeagueOverrideData> All { get; } = [.. Enumerable.Range(0, Ladder.Last + 1).Select(static rank => new LeagueOverrideData
    {
        leagueId = rank + 1,
        leagueIndex = rank / Ladder.RANKS,
        rankIndex = rank % Ladder.RANKS,
        // Calculated as doubles, the factors are exactly those that the game reads from the two decimals that it is sent.
        general = new()
        {
            vaultMultiplier = (float)(1 + VAULT_AND_BOARD * rank),
            boardwalkRollChipsMultiplier = (float)(1 + VAULT_AND_BOARD * rank),
            bonusCollectChipsMultiplier = (float)(1 + DAILY * rank),
            bonusCollectGoldMultiplier = (float)(1 + DAILY * rank),
        },
        missions = [new() { points = LOGIN_POINTS + rank }],
    })];

    /// <summary>Returns the factors by which bonuses rise. They are all 1 for players without a rank.</summary>
    public static GeneralLeagueOverrideData Of(Standing standing) => standing.IsUnranked ? new() : All[standing.Rank].general;

    /// <summary>Returns the activity points for the daily log-in. 0 for players without a rank, who get what the mission itself promises.</summary>
    public static int LoginPointsOf(Standing standing) => standing.IsUnranked ? 0 : All[standing.Rank].missions[0].points;
}
