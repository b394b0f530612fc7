using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>The age service of the device. It replies later, in JSON.</summary>
public interface IAgeRangePlugin
{
    void IsEligibleForAgeFeatures(Action<string> reply);

    /// <param name="gates">Ages separated by commas.</param>
    void RequestAgeRange(string gates, Action<string> reply);
}

/// <summary>Asks the device's service. If the same question is already on its way, the caller shares its answer.</summary>
public sealed class AgeRangeServiceBridge(IAgeRangePlugin? plugin = null) : IAgeRangeServiceBridge
{
    private readonly Question<bool> m_Eligible = new("IsEligibleForAgeFeaturesResult", static reply => reply.Bool("isEligible"));
    private readonly Question<RequestAgeRangeResult> m_Range = new("RequestAgeRangeResult", ReadRange);

    private IAgeRangePlugin Plugin => plugin ?? throw new AgeVerificationInvalidOperationException("AgeRangeService is only available on iOS device builds.");

    public Task<bool> IsEligibleForAgeFeaturesAsync(CancellationToken cancelled) => m_Eligible.Ask(reply => Plugin.IsEligibleForAgeFeatures(reply), cancelled);

    public Task<RequestAgeRangeResult> RequestAgeRangeAsync(int[] gates, CancellationToken cancelled) =>
        m_Range.Ask(reply => Plugin.RequestAgeRange(string.Join(',', gates), reply), cancelled);

    private static RequestAgeRangeResult ReadRange(JsonElement reply) => new(
        Named<AgeRangeResponseState>(reply.Text("state")), NumberIn(reply, "ageLower"), NumberIn(reply, "ageUpper"),
        Named<AgeRangeDeclaration>(reply.Text("ageRangeDeclaration")), reply.Bool("requiresConsentOnSignificantChange"));

    private static int? NumberIn(JsonElement reply, string key) => reply.Member(key).ValueKind == JsonValueKind.Number ? reply.Int(key) : null;

    /// <summary>
    /// Finds the enum value for a word of the service. The words are the names of the values, but begin with a small letter.
    /// </summary>
    private static T? Named<T>(string word) where T : struct, Enum =>
        Enum.GetValues<T>()
            .Where(value => $"{value}" is var name && word == char.ToLowerInvariant(name[0]) + name[1..])
            .Select(static value => (T?)value).FirstOrDefault();

    private sealed class Question<T>(string name, Func<JsonElement, T> read)
    {
        private TaskCompletionSource<T>? m_Pending;

        public async Task<T> Ask(Action<Action<string>> ask, CancellationToken cancelled)
        {
            cancelled.ThrowIfCancellationRequested();
            var isFirst = m_Pending is null;
            var pending = m_Pending ??= new(TaskCreationOptions.RunContinuationsAsynchronously);
            using var registration = cancelled.Register(() =>
            {
                Release(pending);
                pending.TrySetCanceled(cancelled);
            });
            try
            {
                // A reply that comes after the callers have given up is ignored.
                if (isFirst) ask(reply => Complete(pending, reply));
            }
            catch
            {
                Release(pending);
                throw;
            }
            return await pending.Task;
        }

        private void Complete(TaskCompletionSource<T> pending, string reply)
        {
            if (!Release(pending)) return;
            try
            {
                var answer = JsonText.Parse(reply);
                if (answer.Bool("success")) pending.TrySetResult(read(answer));
                else pending.TrySetException(ParseNativeError(answer.Text("errorCode"), answer.Text("errorMessage")));
            }
            catch (JsonException fault)
            {
                pending.TrySetException(new AgeVerificationInvalidOperationException($"On{name} failed", fault));
            }
        }

        private bool Release(TaskCompletionSource<T> pending) => Interlocked.CompareExchange(ref m_Pending, null, pending) == pending;

        private static IosAgeVerificationException ParseNativeError(string code, string message)
        {
            var text = $"[{code}]: {message}";
            return code switch
            {
                "" => new($"Error parsing Exception: {message}"),
                _ when code.StartsWith("UnsupportedOS", StringComparison.Ordinal) => new UnsupportedOsException(text),
                _ when code.StartsWith("AgeRangeService.Error.notAvailable", StringComparison.Ordinal) => new NotAvailableException(text),
                _ when code.StartsWith("AgeRangeService.Error.invalidRequest", StringComparison.Ordinal) => new InvalidRequestException(text),
                _ => new(text),
            };
        }
    }
}

/// <summary>Gives the answers of a simulated store. What the simulation doesn't define is asked of the device.</summary>
public sealed class AgeRangeServiceBridgeSandbox(SandboxScenario scenario) : IAgeRangeServiceBridge
{
    private readonly AgeRangeServiceBridge m_Device = new();

    public Task<bool> IsEligibleForAgeFeaturesAsync(CancellationToken cancelled) =>
        scenario.SetEligible is { } isEligible ? Task.FromResult(isEligible) : m_Device.IsEligibleForAgeFeaturesAsync(cancelled);

    public async Task<RequestAgeRangeResult> RequestAgeRangeAsync(int[] gates, CancellationToken cancelled)
    {
        if (scenario.ThrowsGenericException) throw new IosAgeVerificationException("Sandboxed generic exception");
        if (scenario.ThrowsUnsupportdOsException) throw new UnsupportedOsException("Sandboxed unsupported OS exception");
        if (scenario.Delay is { } seconds) await Task.Delay(TimeSpan.FromSeconds(seconds), Stage.Current.Host.Time, cancelled);
        return scenario switch
        {
            { IsAdult: true } => new(AgeRangeResponseState.Sharing, 18, null, AgeRangeDeclaration.GovernmentIDChecked),
            { IsAdult: false } => new(AgeRangeResponseState.Sharing, null, 17, AgeRangeDeclaration.GovernmentIDChecked),
            { AgeUnknownOrDeclined: not null } => new(AgeRangeResponseState.DeclinedSharing, null, null, AgeRangeDeclaration.SelfDeclared),
            _ => await m_Device.RequestAgeRangeAsync(gates, cancelled),
        };
    }
}
