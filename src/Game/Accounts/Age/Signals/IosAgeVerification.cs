namespace Quillfern.Game.Accounts.Age.Signals;

public class IosAgeVerificationException(string message, Exception? inner = null) : AgeVerificationNativeException(message, inner);
public sealed class UnsupportedOsException(string message, Exception? inner = null) : IosAgeVerificationException(message, inner);
public sealed class NotAvailableException(string message, Exception? inner = null) : IosAgeVerificationException(message, inner);
public sealed class InvalidRequestException(string message, Exception? inner = null) : IosAgeVerificationException(message, inner);

public enum AgeRangeResponseState
{
    Sharing,
    DeclinedSharing,
}

/// <summary>Who has stated the age range, the player or a guardian, and how the statement was checked, if at all.</summary>
public enum AgeRangeDeclaration
{
    SelfDeclared,
    GuardianDeclared,
    CheckedByOtherMethod,
    GuardianCheckedByOtherMethod,
    GovernmentIDChecked,
    GuardianGovernmentIDChecked,
    PaymentChecked,
    GuardianPaymentChecked,
    UnsupportedByLibrary,
}

public sealed record RequestAgeRangeResult(
    AgeRangeResponseState? State, int? AgeLower, int? AgeUpper, AgeRangeDeclaration? AgeRangeDeclaration =
        null, bool RequiresConsentOnSignificantChange = false);

public interface IAgeRangeServiceBridge
{
    Task<RequestAgeRangeResult> RequestAgeRangeAsync(int[] gates, CancellationToken cancelled);
    Task<bool> IsEligibleForAgeFeaturesAsync(CancellationToken cancelled);
}

/// <summary>Asks for the age range, if the player shares it with the game.</summary>
public sealed class IosAgeVerification(IAgeRangeServiceBridge? bridge = null, double? queryTimeout = null, double? eligibleTimeout = null) : IAgeVerification
{
    private const int ADULT = 18;

    private readonly IAgeRangeServiceBridge m_Bridge = bridge ?? new AgeRangeServiceBridge();

    public async Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default)
    {
        var answer = await CallWithTimeout.CallWithTimeoutAsync(token => m_Bridge.RequestAgeRangeAsync([ADULT], token), cancelled, queryTimeout);
        return new(answer switch
        {
            { State: AgeRangeResponseState.Sharing, AgeLower: >= ADULT } => AgeVerificationStatus.VerifiedAdult,
            { State: AgeRangeResponseState.Sharing, AgeUpper: < ADULT } => AgeVerificationStatus.VerifiedMinor,
            _ => AgeVerificationStatus.EligibleAgeUnknown,
        }, answer.AgeLower, answer.AgeUpper)
        { Raw = answer };
    }

    public Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.AskTwice(this, cancelled);

    public Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default) =>
        CallWithTimeout.CallWithTimeoutAsync(m_Bridge.IsEligibleForAgeFeaturesAsync, cancelled, eligibleTimeout);
}
