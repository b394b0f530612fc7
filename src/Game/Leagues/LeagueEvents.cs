using Quillfern.Engine;

namespace Quillfern.Game.Leagues;

/// <summary>What happens to the player's standing.</summary>
public static class LeagueEvents
{
    /// <summary>The log-in has told how the player stands.</summary>
    public static readonly Event OnDataProcessed = new();

    /// <summary>Seconds until the player falls back, unless he has reached the checkpoint.</summary>
    public static readonly Event<long> OnLeagueTimerUpdated = new();
    public static readonly Event<LeagueUpdateData> OnLeagueUpdated = new();

    /// <summary>The league's chest has filled, or another one has begun.</summary>
    public static readonly Event OnLeagueChallengeProgressUpdated = new();

    /// <summary>Seconds until the chest begins anew.</summary>
    public static readonly Event<long> OnChallengeTimerUpdated = new();
}
