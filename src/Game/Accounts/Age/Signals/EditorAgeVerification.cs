using Quillfern.Engine;

namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>Simulates a store on systems that have none.</summary>
public sealed class EditorAgeVerification(SandboxScenario? scenario = null, double? queryTimeout = null, double? eligibleTimeout = null) : IAgeVerification
{
    private readonly SandboxScenario m_Scenario = scenario ?? new() { SetEligible = false };

    public Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.CallWithTimeoutAsync(token => Late(Answer(), token), cancelled, queryTimeout);

    public Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.AskTwice(this, cancelled);

    public Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.CallWithTimeoutAsync(token => Late(m_Scenario.SetEligible ?? true, token), cancelled, eligibleTimeout);

    private AgeVerificationResult Answer()
    {
        if (m_Scenario.ThrowsGenericException) throw new AgeVerificationNativeException("Sandboxed generic exception");
        if (m_Scenario.ThrowsUnsupportdOsException) throw new UnsupportedOsException("Sandboxed unsupported OS exception");
        return m_Scenario switch
        {
            { IsAdult: true } => new(AgeVerificationStatus.VerifiedAdult, AgeLower: 18),
            { IsAdult: false } => new(AgeVerificationStatus.VerifiedMinor, AgeUpper: 17),
            { AgeUnknownOrDeclined: not null } => new(AgeVerificationStatus.EligibleAgeUnknown),
            _ => new(AgeVerificationStatus.VerifiedAdult),
        };
    }

    private async Task<T> Late<T>(T answer, CancellationToken cancelled)
    {
        if (m_Scenario.Delay is { } seconds) await Task.Delay(TimeSpan.FromSeconds(seconds), Stage.Current.Host.Time, cancelled);
        return answer;
    }
}
