namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>A store that says everything in one answer: whether it knows the player, their age range, and whether they may play.</summary>
public abstract class OneAnswer<T>(Func<CancellationToken, Task<T>> ask, double? timeout) : IAgeVerification
{
    public async Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default) => Map(await Query(cancelled));

    public async Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default)
    {
        try
        {
            var answer = await Query(cancelled);
            if (!KnowsPlayer(answer)) return (false, new(AgeVerificationStatus.NotEligible));
            var result = Map(answer);
            return (result.ShouldBlock, result);
        }
        catch (AgeVerificationNativeException fault)
        {
            return (false, AgeVerificationResult.Failed(AgeVerificationStatus.Error, fault));
        }
    }

    public async Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default) => KnowsPlayer(await Query(cancelled));

    protected abstract bool KnowsPlayer(T answer);

    protected abstract AgeVerificationResult Map(T answer);

    private Task<T> Query(CancellationToken cancelled) => CallWithTimeout.CallWithTimeoutAsync(ask, cancelled, timeout);
}
