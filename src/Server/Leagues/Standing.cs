using Quillfern.Protocol.Leagues;
using Quillfern.Server.Core;

namespace Quillfern.Server.Leagues;

/// <summary>A player's standing in the leagues, and how hands and weeks change it.</summary>
/// <param name="Points">The points within the current rank.</param>
/// <param name="Since">Server seconds at which the player's current week began.</param>
/// <param name="Falls">
/// How many ranks the player has lost in a row. Back to 0 when they win a point, get a rank again, or spend a week at the lowest rank.
/// </param>
/// <param name="Highest">The highest rank that the player has ever had; -1 before the first one.</param>
/// <param name="Hands">The number of hands played towards a rank. All of them must be played within one week.</param>
public sealed record Standing(int Rank, long Points, long Since, int Falls, int Highest, bool IsUnranked, int Hands)
{
    public const int HANDS_TO_RANK = 10;
    public const int MOST_FALLS = 3;
    public const long WEEK = SecondsIn.WEEK;

    public LeaguePlace Place => Ladder.PlaceOf(Rank, IsUnranked);

    public long Deadline => Since + WEEK;

    public static Standing New(long now) => new(0, 0, now, 0, -1, true, 0);

    /// <summary>
    /// Returns the standing at the given time. A player who comes back after many weeks has lost one rank at most, and their next week
    /// begins now.
    /// </summary>
    public Standing At(long now)
    {
        // If the start lies in the future, the server's clock has been set back since then. The week begins again now.
        if (Since > now) return this with { Since = now };
        if (now < Deadline) return this;
        if (IsUnranked) return this with { Since = now, Hands = 0 };
        if (Rank == 0) return this with { Since = now, Falls = 0 };
        // Each week costs the points of the checkpoint, so that players keep a rank only by playing on. A player who has fallen to a rank
        // gets just enough points to keep it for one week.
        if (Points >= Ladder.Checkpoint(Rank)) return this with { Since = now, Points = Points - Ladder.Checkpoint(Rank) };
        return this with
        {
            Rank = Rank - 1,
            Points = Ladder.Checkpoint(Rank - 1),
            Since = now,
            Falls = Falls + 1,
            IsUnranked = Falls + 1 >= MOST_FALLS,
            Hands = 0,
        };
    }

    /// <summary>
    /// Adds a hand. Players without a rank get no points for a hand: after enough hands, they get the rank to which they had fallen, or the
    /// lowest one if they are new.
    /// </summary>
    public Standing Play(long points, long now)
    {
        if (IsUnranked && Hands + 1 < HANDS_TO_RANK) return this with { Hands = Hands + 1 };
        if (IsUnranked) return this with { IsUnranked = false, Hands = HANDS_TO_RANK, Since = now, Falls = 0, Highest = Math.Max(Highest, Rank) };
        var (rank, total) = (Rank, Points + points);
        while (rank < Ladder.Last && total >= Ladder.Needed(rank)) total -= Ladder.Needed(rank++);
        var standing = this with { Rank = rank, Points = Math.Min(total, Ladder.Needed(rank)), Falls = points > 0 ? 0 : Falls };
        return rank == Rank ? standing : standing with { Since = now, Highest = Math.Max(Highest, rank) };
    }

    public UserLeague ToLeague() => new()
    {
        progressStarted = Since,
        leagueIndex = Place.LeagueIndex,
        rankIndex = Place.RankIndex,
        points = Points,
        demotionTime = Deadline,
        numConsDemotions = Falls,
        highestLeagueIndex = Highest < 0 ? -1 : Ladder.PlaceOf(Highest).LeagueIndex,
        highestRankIndex = Highest < 0 ? -1 : Ladder.PlaceOf(Highest).RankIndex,
    };

    public UnrankedData ToUnranked() => new()
    {
        isUnranked = IsUnranked,
        handsPlayed = IsUnranked ? Hands : HANDS_TO_RANK,
        progressStarted = Since,
        progressReset = IsUnranked ? Deadline : 0,
    };
}
