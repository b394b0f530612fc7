using System.Globalization;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>What a player allows the attribution service to do.</summary>
public readonly record struct AttributionConsent(bool DataUsage, bool AdsPersonalisation, bool AdStorage);

/// <summary>The attribution service, which finds out how players have come to the game.</summary>
public interface IAttributionSdk
{
    /// <summary>The service's own number for this device; empty if it has none.</summary>
    string Id { get; }

    /// <summary>The version of the service's program; empty if it is only recorded.</summary>
    string Version { get; }

    void Init();
    void SetCurrencyCode(string code);
    void SetCustomerUserId(string id);
    void SetConsentData(AttributionConsent consent);
    void Start();
    void SendEvent(string name, IReadOnlyDictionary<string, string> values);

    /// <summary>Reports the revenue of an advert in US dollars.</summary>
    void LogAdRevenue(double revenue, IReadOnlyDictionary<string, string> values);
}

/// <summary>
/// Records what the service would receive. The first calls made before the player has decided are recorded once they agree. If they refuse,
/// only the refusal is recorded.
/// </summary>
internal sealed class RecordedAttribution : IAttributionSdk
{
    private const int MOST_WAITING = 100;

    private readonly ServiceRecorder m_Recorder = new("attribution");
    private readonly Queue<Action> m_Waiting = [];
    private AttributionConsent? m_Consent;

    public string Id => "";
    public string Version => "";

    public void Init() => Log.Info("Attribution is only recorded on this machine.");
    public void SetCurrencyCode(string code) => Record(() => m_Recorder.Write("setCurrencyCode", ("code", code)));
    public void SetCustomerUserId(string id) => Record(() => m_Recorder.Write("setCustomerUserId", ("id", id)));
    public void Start() => Record(() => m_Recorder.Write("startSDK"));

    public void SendEvent(string name, IReadOnlyDictionary<string, string> values) => Record("sendEvent", "name", name, values);

    public void LogAdRevenue(double revenue, IReadOnlyDictionary<string, string> values) =>
        Record("logAdRevenue", "revenue", revenue.ToString(CultureInfo.InvariantCulture), values);

    public void SetConsentData(AttributionConsent consent)
    {
        if (consent == m_Consent) return;
        m_Consent = consent;
        m_Recorder.Write(
            "setConsentData",
            ("dataUsage", $"{consent.DataUsage}"),
            ("adsPersonalisation", $"{consent.AdsPersonalisation}"),
            ("adStorage", $"{consent.AdStorage}"));
        while (m_Waiting.TryDequeue(out var note))
            if (consent.DataUsage) note();
    }

    private void Record(string call, string key, string value, IReadOnlyDictionary<string, string> more) =>
        Record(() => m_Recorder.Write(call, [(key, value), .. more.Select(static value => (value.Key, value.Value))]));

    private void Record(Action note)
    {
        if (m_Consent is { DataUsage: true }) note();
        else if (m_Consent is null && m_Waiting.Count < MOST_WAITING) m_Waiting.Enqueue(note);
    }
}
