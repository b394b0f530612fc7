namespace Quillfern.Game.Login.Age.Signals;

/// <summary>What a store says about the age of whoever uses the device.</summary>
public enum AgeVerificationStatus
{
    VerifiedAdult,
    VerifiedMinor,

    /// <summary>The store tells nothing for this player and this game.</summary>
    NotEligible,
    EligibleAgeUnknown,

    /// <summary>The player has to prove it to the store first.</summary>
    VerificationRequired,
    Error,
}

/// <param name="AgeLower">Null when the store gave no lower end of the range.</param>
public sealed record AgeVerificationResult(AgeVerificationStatus Status, int? AgeLower = null, int? AgeUpper = null)
{
    /// <summary>Why there is no better answer.</summary>
    public AgeVerificationNativeException? NativeException { get; init; }

    /// <summary>The store's own answer.</summary>
    public object? Raw { get; init; }

    public bool ShouldBlock => Status is AgeVerificationStatus.VerifiedMinor or AgeVerificationStatus.VerificationRequired;

    internal static AgeVerificationResult Failed(AgeVerificationStatus status, AgeVerificationNativeException fault) => new(status) { NativeException = fault };
}

/// <summary>One store's way of telling a player's age. Each call may take long, and ends when it is cancelled.</summary>
public interface IAgeVerification
{
    Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default);

    /// <summary>Both questions in one. What the store itself reports as a failure blocks nobody.</summary>
    Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default);

    /// <summary>Whether the store tells anything at all.</summary>
    Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default);
}

/// <summary>The store's service has failed, and says so.</summary>
public class AgeVerificationNativeException(string message, Exception? inner = null) : Exception(message, inner);

public sealed class AgeVerificationTimeoutException(string message) : AgeVerificationNativeException(message);

/// <summary>The store's service can't be reached or understood at all.</summary>
public sealed class AgeVerificationInvalidOperationException(string message, Exception? inner = null) : Exception(message, inner);
