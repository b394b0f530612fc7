namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>What a store says about the age of the person who uses the device.</summary>
public enum AgeVerificationStatus
{
    VerifiedAdult,
    VerifiedMinor,

    /// <summary>The store gives no information on this player for this game.</summary>
    NotEligible,
    EligibleAgeUnknown,

    /// <summary>The player has to prove their age to the store first.</summary>
    VerificationRequired,
    Error,
}

/// <param name="AgeLower">The lowest age that the player can have; null if the store doesn't say.</param>
public sealed record AgeVerificationResult(AgeVerificationStatus Status, int? AgeLower = null, int? AgeUpper = null)
{
    /// <summary>The error that prevented a better answer; null if there was none.</summary>
    public AgeVerificationNativeException? NativeException { get; init; }

    /// <summary>The unchanged answer of the store.</summary>
    public object? Raw { get; init; }

    public bool ShouldBlock => Status is AgeVerificationStatus.VerifiedMinor or AgeVerificationStatus.VerificationRequired;

    internal static AgeVerificationResult Failed(AgeVerificationStatus status, AgeVerificationNativeException fault) => new(status) { NativeException = fault };
}

/// <summary>Asks one store for the player's age. Each call may take long, and ends when it is cancelled.</summary>
public interface IAgeVerification
{
    Task<AgeVerificationResult> VerifyIsAdultAsync(CancellationToken cancelled = default);

    /// <summary>
    /// Asks whether the store knows the player, and if so for their age. If the store reports an error, the player isn't blocked.
    /// </summary>
    Task<(bool ShouldBlock, AgeVerificationResult Result)> VerifyShouldBlockUserAsync(CancellationToken cancelled = default);

    /// <summary>Whether the store gives any information on this player.</summary>
    Task<bool> IsEligibleForVerificationAsync(CancellationToken cancelled = default);
}

/// <summary>The store's service has reported an error.</summary>
public class AgeVerificationNativeException(string message, Exception? inner = null) : Exception(message, inner);

public sealed class AgeVerificationTimeoutException(string message) : AgeVerificationNativeException(message);

/// <summary>The store's service isn't available on this device, or its answer can't be understood.</summary>
public sealed class AgeVerificationInvalidOperationException(string message, Exception? inner = null) : Exception(message, inner);
