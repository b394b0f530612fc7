using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>What a player allows the attribution service to do.</summary>
public readonly record struct AttributionConsent(bool DataUsage, bool AdsPersonalisation, bool AdStorage);

/// <summary>The attribution service, which finds out how players have come to the game.</summary>
public interface IAttributionSdk
{
    void Init();
    void SetCustomerUserId(string id);
    void SetConsentData(AttributionConsent consent);
    void Start();
    void SendEvent(string name, IReadOnlyDictionary<string, string> values);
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

    public void Init() => Log.Info("Attribution is only recorded on this machine.");
    public void SetCustomerUserId(string id) => Record(() => m_Recorder.Write("setCustomerUserId", ("id", id)));
    public void Start() => Record(() => m_Recorder.Write("startSDK"));

    public void SendEvent(string name, IReadOnlyDictionary<string, string> values) =>
        Record(() => m_Recorder.Write("sendEvent", [("name", name), .. values.Select(static value => (value.Key, value.Value))]));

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

    private void Record(Action note)
    {
        if (m_Consent is { DataUsage: true }) note();
        else if (m_Consent is null && m_Waiting.Count < MOST_WAITING) m_Waiting.Enqueue(note);
    }
}
