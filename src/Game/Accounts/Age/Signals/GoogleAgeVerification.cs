namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>The store sends these values as numbers, so their order must not change.</summary>
public enum AgeSignalsUserStatus
{
    Verified,
    Supervised,
    SupervisedApprovalPending,
    SupervisedApprovalDenied,
    Unknown,
    Declared,
}

/// <summary>The store's answer about the player's age.</summary>
/// <param name="AgeLower">The lowest age that the player can have; -1 if the store doesn't say.</param>
public sealed record AgeSignalsResult(
    string? InstallId,
    AgeSignalsUserStatus? UserStatus,
    int AgeLower = -1,
    int AgeUpper = -1,
    DateTimeOffset? MostRecentApprovalDate = null);

public interface IAgeSignalsBridge
{
    Task<AgeSignalsResult> CheckAgeSignalsAsync(CancellationToken cancelled);
}

public sealed class GoogleAgeVerification(IAgeSignalsBridge? bridge = null, double? queryTimeout = null)
    : OneAnswer<AgeSignalsResult>((bridge ?? new AgeSignalsBridge()).CheckAgeSignalsAsync, queryTimeout)
{
    private const int ADULT = 18;

    protected override bool KnowsPlayer(AgeSignalsResult answer) => answer.UserStatus is not null;

    protected override AgeVerificationResult Map(AgeSignalsResult answer) =>
        new(StatusOf(answer), answer.AgeLower >= 0 ? answer.AgeLower : null, answer.AgeUpper >= 0 ? answer.AgeUpper : null) { Raw = answer };

    /// <summary>Judges by the player's status and the lower end of the age range. The upper end never matters.</summary>
    private static AgeVerificationStatus StatusOf(AgeSignalsResult answer) => (answer.UserStatus, answer.AgeLower) switch
    {
        (AgeSignalsUserStatus.Verified or AgeSignalsUserStatus.Declared, >= ADULT) => AgeVerificationStatus.VerifiedAdult,
        (AgeSignalsUserStatus.Verified or AgeSignalsUserStatus.Declared, >= 0) => AgeVerificationStatus.VerifiedMinor,
        (AgeSignalsUserStatus.Declared or AgeSignalsUserStatus.Unknown, _) => AgeVerificationStatus.VerificationRequired,
        (AgeSignalsUserStatus.Supervised or AgeSignalsUserStatus.SupervisedApprovalPending or AgeSignalsUserStatus.SupervisedApprovalDenied, _) =>
            AgeVerificationStatus.VerifiedMinor,
        _ => AgeVerificationStatus.EligibleAgeUnknown,
    };
}
