namespace Quillfern.Game.Leagues;

/// <summary>What happens to the player's standing.</summary>
public static class LeagueEvents
{
    /// <summary>The log-in has told how he stands.</summary>
    public static Action? OnDataProcessed;

    /// <summary>Seconds until he falls back, unless he has reached the checkpoint.</summary>
    public static Action<long>? OnLeagueTimerUpdated;
    public static Action<LeagueUpdateData>? OnLeagueUpdated;

    /// <summary>The league's chest has filled, or another one has begun.</summary>
    public static Action? OnLeagueChallengeProgressUpdated;

    /// <summary>Seconds until the chest begins anew.</summary>
    public static Action<long>? OnChallengeTimerUpdated;
}
