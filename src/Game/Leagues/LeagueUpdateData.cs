using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>A change of the player's place or progress on the league ladder.</summary>
public sealed record LeagueUpdateData(LeaguePlace Before, LeaguePlace Now)
{
    /// <summary>The id of the table at which the change happened, or empty if it didn't happen at a table.</summary>
    public string GameId { get; init; } = "";

    /// <summary>The progress to the next rank before the change. <see cref="To"/> is the progress after the change.</summary>
    public (long Done, long Needed) From { get; init; }
    public (long Done, long Needed) To { get; init; }

    public long AddedPoints { get; init; }
    public long AddedHandsPlayed { get; init; }

    public bool BecameRanked => Before.IsUnranked && !Now.IsUnranked;
    public bool BecameUnranked => !Before.IsUnranked && Now.IsUnranked;

    /// <summary>Whether the player has reached a higher rank, or has one again or for the first time.</summary>
    public bool Promoted => BecameRanked || Now.CompareTo(Before) > 0;
    public bool Demoted => !BecameRanked && (BecameUnranked || Now.CompareTo(Before) < 0);

    /// <summary>Whether the player's rank has changed.</summary>
    public bool HasMoved => Promoted || Demoted;
}
