namespace Quillfern.Game.Net.Http;

/// <summary>When a command is sent again after an attempt that brought no valid reply.</summary>
internal static class RetryRules
{
    private const int MOST_RETRIES_AFTER_FAILURE = 5;

    /// <summary>A late answer is no refusal: it comes with the next attempt, and nothing is done twice.</summary>
    private const int USUAL_RETRIES_AFTER_TIME_OUT = 2;

    /// <summary>How often a command may be repeated when it keeps timing out, where that is more than usual.</summary>
    private static readonly Dictionary<string, int> m_Budgets = new()
    {
        ["v1.0/config/get-game-data.json"] = 3,
        ["v1.0/heartbeat/heartbeat.json"] = 4,
        ["v1.0/config/get-config.json"] = 3,
        ["v1.0/user/do-account-authentication.json"] = 3,
    };

    /// <summary>Seconds to wait before the next attempt, or null when the command has failed for good.</summary>
    /// <param name="path">The command's path.</param>
    /// <param name="attempt">How the last attempt ended.</param>
    /// <param name="retries">Repeats made so far.</param>
    public static float? PauseAfter(string path, Attempt attempt, int retries)
    {
        if (attempt.IsServiceError) return null;
        if (attempt.State == AttemptState.TimedOut) return retries < m_Budgets.GetValueOrDefault(path, USUAL_RETRIES_AFTER_TIME_OUT) ? 3 + 2 * retries : null;
        if (retries >= MOST_RETRIES_AFTER_FAILURE) return null;
        return retries == 0 ? 2 : 5 + 2 * retries;
    }
}
