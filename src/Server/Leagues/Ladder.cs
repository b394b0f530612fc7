using Quillfern.Protocol.Leagues;

namespace Quillfern.Server.Leagues;

/// <summary>
/// Eight leagues of three ranks. Each rank needs more points than the one below it. Ranks are numbered from 0 through all leagues, from the
/// bottom up.
/// </summary>
public static class Ladder
{
    public const int RANKS = 3;
    private const int FIRST_NEEDED = 50;
    private const int MORE_NEEDED = 20;

    private static readonly (string Colour, string Background)[] m_Leagues =
    [
        ("E08A5A", "6E3420"), ("D9A04E", "6A4416"), ("C3D0DE", "45566C"), ("F7CB5C", "7A5510"),
        ("6FD8A2", "1B6347"), ("7DB8F2", "25508A"), ("F7857C", "8A2630"), ("BDF0FA", "3A7F95"),
    ];

    public static int Last => RANKS * m_Leagues.Length - 1;

    public static long Needed(int rank) => FIRST_NEEDED + MORE_NEEDED * rank * rank;

    /// <summary>Returns the points with which a player keeps the rank when their week ends.</summary>
    public static long Checkpoint(int rank) => Needed(rank) / 2;

    public static LeaguePlace PlaceOf(int rank, bool isUnranked = false) => new(rank / RANKS, rank % RANKS, isUnranked);

    public static int RankAt(int leagueIndex, int rankIndex) => leagueIndex * RANKS + rankIndex;

    /// <summary>Describes all ranks for the client.</summary>
    public static IReadOnlyList<League> Describe() => [.. Enumerable.Range(0, Last + 1).Select(static rank => new League
    {
        leagueId = rank + 1,
        leagueIndex = rank / RANKS,
        rankIndex = rank % RANKS,
        languageKeyName = "LEAGUE_" + rank / RANKS,
        languageKeyRank = "LEAGUE_" + rank / RANKS + "_RANK",
        pointsNeeded = Needed(rank),
        checkpointPoints = Checkpoint(rank),
        leagueColor = m_Leagues[rank / RANKS].Colour,
        leagueBackgroundColor = m_Leagues[rank / RANKS].Background,
    })];
}
