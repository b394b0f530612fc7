namespace Quillfern.Game.Login.Age.Signals;

/// <summary>As the store numbers them.</summary>
public enum AgeSignalsUserStatus
{
    Verified,
    Supervised,
    SupervisedApprovalPending,
    SupervisedApprovalDenied,
    Unknown,
    Declared,
}

/// <summary>The store's answer.</summary>
/// <param name="AgeLower">-1 when it gave none.</param>
public sealed record AgeSignalsResult(string? InstallId, AgeSignalsUserStatus? UserStatus, int AgeLower = -1, int AgeUpper = -1, DateTimeOffset? MostRecentApprovalDate = null);

public interface IAgeSignalsBridge
{
    Task<AgeSignalsResult> CheckAgeSignalsAsync(CancellationToken cancelled);
}

/// <summary>One question to the store tells everything: whether it knows the player, how old he is, and whether he may come in.</summary>
public sealed class GoogleAgeVerification(IAgeSignalsBridge? bridge = null, double? queryTimeout = null) : IAgeVerification
{
    private const int ADULT = 18;

    private readonly IAgeSignalsBridge m_Bridge = bridge ?? new AgeSignalsBridge();

    public async Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default) => Map(await Query(cancelled));

    public Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.AskOnce(async () => await Query(cancelled) is { UserStatus: not null } answer ? Map(answer) : null);

    public async Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default) => (await Query(cancelled)).UserStatus is not null;

    private Task<AgeSignalsResult> Query(CancellationToken cancelled) => CallWithTimeout.CallWithTimeoutAsync(m_Bridge.CheckAgeSignalsAsync, cancelled, queryTimeout);

    private static AgeVerificationResult Map(AgeSignalsResult answer) =>
        new(StatusOf(answer), answer.AgeLower >= 0 ? answer.AgeLower : null, answer.AgeUpper >= 0 ? answer.AgeUpper : null) { Raw = answer };

    /// <summary>The upper end of the range never decides.</summary>
    private static AgeVerificationStatus StatusOf(AgeSignalsResult answer) => (answer.UserStatus, answer.AgeLower) switch
    {
        (AgeSignalsUserStatus.Verified or AgeSignalsUserStatus.Declared, >= ADULT) => AgeVerificationStatus.VerifiedAdult,
        (AgeSignalsUserStatus.Verified or AgeSignalsUserStatus.Declared, >= 0) => AgeVerificationStatus.VerifiedMinor,
        (AgeSignalsUserStatus.Declared or AgeSignalsUserStatus.Unknown, _) => AgeVerificationStatus.VerificationRequired,
        (AgeSignalsUserStatus.Supervised or AgeSignalsUserStatus.SupervisedApprovalPending or AgeSignalsUserStatus.SupervisedApprovalDenied, _) => AgeVerificationStatus.VerifiedMinor,
        _ => AgeVerificationStatus.EligibleAgeUnknown,
    };
}
