using Quillfern.Game.Tables;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>State of a rank for the player.</summary>
public enum LeagueState
{
    Locked,
    Passed,
    Active,
    Next,

    /// <summary>The highest rank that the player has ever reached.</summary>
    Highest,
}

/// <summary>The ladder and how the player stands on it. Empty where the server has no leagues.</summary>
public sealed record LeaguesData
{
    public IReadOnlyList<League> Leagues { get; init; } = [];
    public LeagueConfig Config { get; init; } = new();
    public UserLeague UserLeague { get; set; } = new();
    public UnrankedData UnrankedData { get; set; } = new();

    public LeaguePlace Place => new(UserLeague.leagueIndex, UserLeague.rankIndex, UnrankedData.isUnranked);

    /// <summary>The player's rank, whether he holds it now or comes back to it.</summary>
    public League? Current => Find(Place);

    /// <summary>No rank follows the player's own.</summary>
    public bool IsAtTop => Current is not null && !Place.IsUnranked && Leagues.All(league => league.Place.CompareTo(Place) <= 0);

    /// <summary>How far the player is, and what leads further: hands before his first rank, points after it.</summary>
    public (long Done, long Needed) Progress =>
        UnrankedData.isUnranked ? (UnrankedData.handsPlayed, Config.numHandsLeaveUnranked) : (UserLeague.points, Current?.pointsNeeded ?? 0);

    /// <summary>A new rank begins anew, and so does a week.</summary>
    internal Headway Headway => new(Progress.Done, UserLeague.demotionTime);

    public League? Find(LeaguePlace place)
    {
        foreach (var league in Leagues)
            if (league.Place.CompareTo(place) == 0) return league;
        return null;
    }

    /// <summary>No rank follows this place.</summary>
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
