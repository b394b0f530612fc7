using System.Globalization;
using Quillfern.Engine;

namespace Quillfern.Game.Accounts.Age.Signals;

internal static class CallWithTimeout
{
    /// <summary>
    /// Makes a call with a time limit, and throws an <see cref="AgeVerificationTimeoutException"/> after it. If the caller has cancelled
    /// the call, it always ends as cancelled.
    /// </summary>
    public static async Task<T> CallWithTimeoutAsync<T>(Func<CancellationToken, Task<T>> call, CancellationToken cancelled, double? seconds)
    {
        using var late = seconds is { } limit
            ? new CancellationTokenSource(TimeSpan.FromSeconds(limit), Stage.Current.Host.Time)
            : new CancellationTokenSource();
        using var both = CancellationTokenSource.CreateLinkedTokenSource(cancelled, late.Token);
        try
        {
            return await call(both.Token);
        }
        catch (OperationCanceledException) when (late.IsCancellationRequested && !cancelled.IsCancellationRequested)
        {
            throw new AgeVerificationTimeoutException($"AgeVerification query timed out after {seconds?.ToString(CultureInfo.InvariantCulture)} seconds.");
        }
    }

    /// <summary>Verifies the age with a store that has to be asked twice: first whether it knows the player, then for their age.</summary>
    public static async Task<(bool, AgeVerificationResult)> AskTwice(IAgeVerification store, CancellationToken cancelled)
    {
        try
        {
            if (!await store.IsEligibleForVerificationAsync(cancelled)) return (false, new(AgeVerificationStatus.NotEligible));
        }
        catch (AgeVerificationNativeException fault)
        {
            return (false, AgeVerificationResult.Failed(AgeVerificationStatus.Error, fault));
        }
        cancelled.ThrowIfCancellationRequested();
        try
        {
            var result = await store.VerifyIsAdultAsync(cancelled);
            return (result.ShouldBlock, result);
        }
        catch (AgeVerificationNativeException fault)
        {
            return (false, AgeVerificationResult.Failed(AgeVerificationStatus.EligibleAgeUnknown, fault));
        }
    }
}
