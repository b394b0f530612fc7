using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Http;

/// <summary>Decides when a command is sent again after an attempt without a valid reply.</summary>
internal static class RetryRules
{
    private const int MOST_RETRIES_AFTER_FAILURE = 5;

    /// <summary>Seconds to wait before the next attempt, or null when the command has failed for good.</summary>
    /// <param name="attempt">How the last attempt ended.</param>
    /// <param name="retries">Number of repeats so far.</param>
    public static float? PauseAfter(Delivery delivery, Attempt attempt, int retries)
    {
        if (attempt.IsServiceError) return null;
        if (attempt.State == AttemptState.TimedOut) return retries < delivery.RetriesAfterTimeOut ? 3 + 2 * retries : null;
        if (retries >= MOST_RETRIES_AFTER_FAILURE) return null;
        return retries == 0 ? 2 : 5 + 2 * retries;
    }
}
