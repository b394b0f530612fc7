using Quillfern.Engine;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Bridges;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>A service that counts what players do in an app.</summary>
public interface IAppAnalyticsSdk
{
    /// <summary>Whether the service can be used on this device. The answer may take some time.</summary>
    Task<bool> CheckDependencies();
    void LogEvent(string name, IReadOnlyDictionary<string, string> values);
    void SetConsent(bool ads, bool analytics);
}

/// <summary>
/// Reports events of the game to the service that counts them. While that service is starting, a limited number of events waits. If it
/// doesn't start within a time limit, these events are dropped.
/// </summary>
public sealed class FirebaseAPIProxy(IAppAnalyticsSdk sdk) : IAPIProxy, IDisposable
{
    private const float LONGEST_START = 30;
    private const int MOST_WAITING = 500;

    private static readonly Dictionary<string, string> m_Nothing = [];

    private readonly Queue<(string Name, IReadOnlyDictionary<string, string> Values)> m_EventQueue = [];
    private readonly CancellationTokenSource m_Disposed = new();
    private bool m_FirebaseAvailable;
    private bool m_HasFailed;

    public IReadOnlyCollection<string> InterestedActions { get; } = [APIActionList.FIREBASE_LOG_EVENT, APIActionList.CONSENT_SETTINGS_SENT];

    public void Start()
    {
        APIManager.LeaveBreadcrumb("FirebaseAPIProxy; Start");
        _ = Initialize();
    }

    public void ReportAction(string action, object?[] arguments)
    {
        if (m_Disposed.IsCancellationRequested) return;
        if (action == APIActionList.CONSENT_SETTINGS_SENT) SetConsent();
        else if (arguments is [string { Length: > 0 } name, ..])
            LogEvent(name, arguments.ElementAtOrDefault(1) as IReadOnlyDictionary<string, string> ?? m_Nothing);
    }

    public void Dispose()
    {
        if (m_Disposed.IsCancellationRequested) return;
        m_Disposed.Cancel();
        m_Disposed.Dispose();
        m_EventQueue.Clear();
        m_FirebaseAvailable = false;
    }

    private async Task Initialize()
    {
        var disposed = m_Disposed.Token;
        var why = "The service doesn't answer.";
        try
        {
            var check = sdk.CheckDependencies();
            var latest = Stage.Current.Time.Real + LONGEST_START;
            await Waits.WaitUntil(() => check.IsCompleted || Stage.Current.Time.Real > latest, disposed);
            if (disposed.IsCancellationRequested) return;
            m_FirebaseAvailable = check.IsCompleted && await check;
        }
        catch (Exception fault)
        {
            why = fault.Message;
        }
        if (!m_FirebaseAvailable)
        {
            m_HasFailed = true;
            m_EventQueue.Clear();
            APIManager.LeaveBreadcrumb($"FirebaseAPIProxy; Firebase dependency check failed: {why}");
            return;
        }
        SetConsent();
        while (m_EventQueue.TryDequeue(out var waiting)) LogEvent(waiting.Name, waiting.Values);
    }

    private void LogEvent(string name, IReadOnlyDictionary<string, string> values)
    {
        if (!m_FirebaseAvailable)
        {
            if (!m_HasFailed && m_EventQueue.Count < MOST_WAITING) m_EventQueue.Enqueue((name, values));
            return;
        }
        try
        {
            sdk.LogEvent(name, values);
        }
        catch (Exception fault)
        {
            APIManager.LeaveBreadcrumb($"FirebaseAPIProxy; Failed to log event '{name}': {fault.Message}");
        }
    }

    private void SetConsent()
    {
        var choice = ConsentManager.Instance.Choice;
        if (m_FirebaseAvailable) sdk.SetConsent(choice.GoogleAdsServices, choice.GoogleAnalyticsServices);
    }
}

/// <summary>Records what the service would receive, as far as the player allows it.</summary>
internal sealed class RecordedAppAnalytics : IAppAnalyticsSdk
{
    private readonly ServiceRecorder m_Recorder = new("analytics");
    private bool m_IsAllowed;

    public Task<bool> CheckDependencies() => Task.FromResult(true);

    public void LogEvent(string name, IReadOnlyDictionary<string, string> values)
    {
        if (m_IsAllowed) m_Recorder.Write("logEvent", [("name", name), .. values.Select(static value => (value.Key, value.Value))]);
    }

    public void SetConsent(bool ads, bool analytics)
    {
        m_IsAllowed = analytics;
        m_Recorder.Write("setConsent", ("ads", $"{ads}"), ("analytics", $"{analytics}"));
    }
}
