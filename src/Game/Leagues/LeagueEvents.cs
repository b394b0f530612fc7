using Quillfern.Engine;

namespace Quillfern.Game.Leagues;

/// <summary>Events about the player's place on the league ladder.</summary>
public static class LeagueEvents
{
    /// <summary>Raised when the log-in has brought the player's league data.</summary>
    public static readonly Event OnDataProcessed = new();

    /// <summary>
    /// Raised every second while the player has a rank, with the seconds until their week ends. Players who haven't reached the checkpoint
    /// at the end of the week fall back, except from the lowest rank.
    /// </summary>
    public static readonly Event<long> OnLeagueTimerUpdated = new();
    public static readonly Event<LeagueUpdateData> OnLeagueUpdated = new();

    /// <summary>Raised when the server has reported how full the league's chest is.</summary>
    public static readonly Event OnLeagueChallengeProgressUpdated = new();

    /// <summary>Raised every second while there is a chest, with the seconds left to open it.</summary>
    public static readonly Event<long> OnChallengeTimerUpdated = new();
}
