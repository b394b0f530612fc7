namespace Quillfern.Game.Accounts.Age.Signals;

public class GoogleAgeVerificationException(string message) : AgeVerificationNativeException(message);
public sealed class ApiNotAvailableException(string message) : GoogleAgeVerificationException(message);
public sealed class PlayStoreNotFoundException(string message) : GoogleAgeVerificationException(message);
public sealed class NetworkErrorException(string message) : GoogleAgeVerificationException(message);
public sealed class PlayServicesNotFoundException(string message) : GoogleAgeVerificationException(message);
public sealed class CannotBindToServiceException(string message) : GoogleAgeVerificationException(message);
public sealed class PlayStoreVersionOutdatedException(string message) : GoogleAgeVerificationException(message);
public sealed class PlayServicesVersionOutdatedException(string message) : GoogleAgeVerificationException(message);
public sealed class ClientTransientErrorException(string message) : GoogleAgeVerificationException(message);
public sealed class AppNotOwnedException(string message) : GoogleAgeVerificationException(message);
public sealed class SdkVersionOutdatedException(string message) : GoogleAgeVerificationException(message);
public sealed class InternalErrorException(string message) : GoogleAgeVerificationException(message);

/// <summary>The answer as the store's system delivers it. Any value may be missing.</summary>
/// <param name="MostRecentApprovalDate">Milliseconds since 1970.</param>
public sealed record AgeSignalsAnswer(
    int? UserStatus, int? AgeLower = null, int? AgeUpper = null, string? InstallId = null, long? MostRecentApprovalDate = null);

/// <summary>The store's service on the device. It calls back once, possibly on another thread or after the time limit.</summary>
public interface IAgeSignalsApi
{
    /// <param name="failed">Gets the error's number and text. The number is null if the error doesn't come from the service.</param>
    void CheckAgeSignals(Action<AgeSignalsAnswer> succeeded, Action<int?, string?> failed);
}

/// <summary>Asks the store's service how old the player is. Only the service's first answer counts.</summary>
public sealed class AgeSignalsBridge(IAgeSignalsApi? api = null) : IAgeSignalsBridge
{
    public async Task<AgeSignalsResult> CheckAgeSignalsAsync(CancellationToken cancelled)
    {
        cancelled.ThrowIfCancellationRequested();
        var pending = new TaskCompletionSource<AgeSignalsResult>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var registration = cancelled.Register(() => pending.TrySetCanceled(cancelled));
        try
        {
            if (api is null) throw new PlatformNotSupportedException("This device has no such service.");
            api.CheckAgeSignals(answer => Complete(pending, answer), (code, message) => pending.TrySetException(CreateException(code, message)));
        }
        catch (Exception fault)
        {
            pending.TrySetException(new AgeVerificationInvalidOperationException("AgeSignalsProxy call failed", fault));
        }
        return await pending.Task;
    }

    /// <summary>
    /// Passes the answer on to the waiting task. An exception has to be passed on, too, since the task would never end otherwise.
    /// </summary>
    private static void Complete(TaskCompletionSource<AgeSignalsResult> pending, AgeSignalsAnswer answer)
    {
        try
        {
            pending.TrySetResult(Read(answer));
        }
        catch (ArgumentOutOfRangeException fault)
        {
            pending.TrySetException(new AgeVerificationInvalidOperationException("AgeSignalsProxy onSuccess parse failed", fault));
        }
    }

    private static AgeSignalsResult Read(AgeSignalsAnswer answer) => new(
        answer.InstallId,
        answer.UserStatus is { } status && Enum.IsDefined((AgeSignalsUserStatus)status) ? (AgeSignalsUserStatus)status : null,
        answer.AgeLower ?? -1,
        answer.AgeUpper ?? -1,
        answer.MostRecentApprovalDate is { } date ? DateTimeOffset.FromUnixTimeMilliseconds(date) : null);

    private static GoogleAgeVerificationException CreateException(int? code, string? message)
    {
        if (code is null) return new GoogleAgeVerificationException(message ?? "");
        var text = $"[{code}]: {message}";
        return code switch
        {
            -1 => new ApiNotAvailableException(text),
            -2 => new PlayStoreNotFoundException(text),
            -3 => new NetworkErrorException(text),
            -4 => new PlayServicesNotFoundException(text),
            -5 => new CannotBindToServiceException(text),
            -6 => new PlayStoreVersionOutdatedException(text),
            -7 => new PlayServicesVersionOutdatedException(text),
            -8 => new ClientTransientErrorException(text),
            -9 => new AppNotOwnedException(text),
            -10 => new SdkVersionOutdatedException(text),
            -100 => new InternalErrorException(text),
            _ => new GoogleAgeVerificationException(text),
        };
    }
}

/// <summary>Gives the answers of a simulated store.</summary>
public sealed class AgeSignalsApiSandbox(SandboxScenario scenario) : IAgeSignalsApi
{
    public void CheckAgeSignals(Action<AgeSignalsAnswer> succeeded, Action<int?, string?> failed)
    {
        if (scenario.ThrowsGenericException) failed(null, "generic error");
        else if (scenario.ThrowsUnsupportdOsException) failed(-1, null);
        else if (scenario.ThrowsSdkVersionOutdatedException) failed(-10, null);
        else succeeded(Answer() with { InstallId = "fake_install_id" });
    }

    private AgeSignalsAnswer Answer() => scenario switch
    {
        { IsExplicit: true } => new((int?)scenario.ExplicitUserStatus, scenario.ExplicitAgeLower, scenario.ExplicitAgeUpper),
        { IsAdult: true } => new((int)AgeSignalsUserStatus.Verified, 18),
        { IsAdult: false } => new((int)AgeSignalsUserStatus.Supervised, 13, 15),
        { AgeUnknownOrDeclined: true } => new((int)AgeSignalsUserStatus.Unknown),
        _ => new(null),
    };
}
