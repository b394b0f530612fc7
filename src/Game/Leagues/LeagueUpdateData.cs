using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>How the player's standing has changed.</summary>
/// <param name="Before">Where the player stood.</param>
/// <param name="Now">Where the player stands.</param>
public sealed record LeagueUpdateData(LeaguePlace Before, LeaguePlace Now)
{
    /// <summary>The table that brought it; empty when no table did.</summary>
    public string GameId { get; init; } = "";

    /// <summary>How far the player was towards the next rank, and how far he is.</summary>
    public (long Done, long Needed) From { get; init; }
    public (long Done, long Needed) To { get; init; }

    public long AddedPoints { get; init; }
    public long AddedHandsPlayed { get; init; }

    public bool BecameRanked => Before.IsUnranked && !Now.IsUnranked;
    public bool BecameUnranked => !Before.IsUnranked && Now.IsUnranked;

    /// <summary>To a higher rank, or to the first one.</summary>
    public bool Promoted => BecameRanked || Now.CompareTo(Before) > 0;
    public bool Demoted => !BecameRanked && (BecameUnranked || Now.CompareTo(Before) < 0);

    /// <summary>The player stands elsewhere than before.</summary>
    public bool HasMoved => Promoted || Demoted;
}
