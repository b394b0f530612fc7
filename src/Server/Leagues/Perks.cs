using Quillfern.Protocol.Leagues;

namespace Quillfern.Server.Leagues;

/// <summary>What each rank adds to the bonuses of the game.</summary>
public static class Perks
{
    private const float DAILY = 0.05f, VAULT_AND_BOARD = 0.02f;

    /// <summary>For coming each day.</summary>
    private const int LOGIN_POINTS = 10;

    public static IReadOnlyList<LeagueOverrideData> All { get; } = [.. Enumerable.Range(0, Ladder.Last + 1).Select(static rank => new LeagueOverrideData
    {
        leagueId = rank + 1,
        leagueIndex = rank / Ladder.RANKS,
        rankIndex = rank % Ladder.RANKS,
        general = new()
        {
            vaultMultiplier = 1 + VAULT_AND_BOARD * rank,
            boardwalkRollChipsMultiplier = 1 + VAULT_AND_BOARD * rank,
            bonusCollectChipsMultiplier = 1 + DAILY * rank,
            bonusCollectGoldMultiplier = 1 + DAILY * rank,
        },
        missions = [new() { points = LOGIN_POINTS + rank }],
    })];

    /// <summary>Nothing is added before the first rank.</summary>
    public static GeneralLeagueOverrideData Of(Standing standing) => standing.IsUnranked ? new() : All[standing.Rank].general;

    /// <summary>What the mission to come each day gives the player. 0 before the first rank: as much as it tells.</summary>
    public static int LoginPointsOf(Standing standing) => standing.IsUnranked ? 0 : All[standing.Rank].missions[0].points;
}
