using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>How a rank compares with the player's own rank, which is <see cref="Active"/>.</summary>
public enum LeagueState
{
    Locked,
    Passed,
    Active,
    Next,

    /// <summary>The highest rank that the player has ever reached, if it is higher than their own.</summary>
    Highest,
}

/// <summary>The league ladder, and the player's place on it. Empty if the server has no leagues.</summary>
public sealed record LeaguesData
{
    public IReadOnlyList<League> Leagues { get; init; } = [];
    public LeagueConfig Config { get; init; } = new();
    public UserLeague UserLeague { get; set; } = new();
    public UnrankedData UnrankedData { get; set; } = new();

    public LeaguePlace Place => new(UserLeague.leagueIndex, UserLeague.rankIndex, UnrankedData.isUnranked);

    /// <summary>The player's rank. For an unranked player, the rank that they will have after enough hands.</summary>
    public League? Current => Find(Place);

    /// <summary>Whether the player has the highest rank.</summary>
    public bool IsAtTop => Current is not null && !Place.IsUnranked && Leagues.All(league => league.Place.CompareTo(Place) <= 0);

    /// <summary>
    /// Whether the player has ever had a higher rank than the one in <see cref="Place"/>. True for all who have lost their rank, since a rank
    /// is only lost after several falls, and false until a new player has fallen.
    /// </summary>
    public bool HasFallen => (UserLeague.highestLeagueIndex, UserLeague.highestRankIndex).CompareTo((UserLeague.leagueIndex, UserLeague.rankIndex)) > 0;

    /// <summary>The progress and what is needed for the next rank: hands for players without a rank, points for all others.</summary>
    public (long Done, long Needed) Progress =>
        UnrankedData.isUnranked ? (UnrankedData.handsPlayed, Config.numHandsLeaveUnranked) : (UserLeague.points, Current?.pointsNeeded ?? 0);

    /// <summary>
    /// The progress and the end of the player's week, which show which of two messages is newer. The progress only shrinks when a new week
    /// begins, as it does with each new rank. The end is then later, too.
    /// </summary>
    internal Headway Headway => new(Progress.Done, UserLeague.demotionTime);

    public League? Find(LeaguePlace place)
    {
        foreach (var league in Leagues)
            if (league.Place.CompareTo(place) == 0) return league;
        return null;
    }

    /// <summary>Whether this is the highest rank.</summary>
    public bool IsTop(LeaguePlace place) => Leagues is [.., var last] && last.Place.CompareTo(place) == 0;

    public LeagueState StateOf(League league)
    {
        var (way, isHighest) =
            (league.Place.CompareTo(Place), (league.leagueIndex, league.rankIndex) == (UserLeague.highestLeagueIndex, UserLeague.highestRankIndex));
        if (UnrankedData.isUnranked) return isHighest ? LeagueState.Highest : LeagueState.Locked;
        if (way <= 0) return way < 0 ? LeagueState.Passed : LeagueState.Active;
        if (isHighest) return LeagueState.Highest;
        return league.leagueId == Current?.leagueId + 1 ? LeagueState.Next : LeagueState.Locked;
    }
}
