using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>
/// Collects events of the game and posts several at once to the game server. The latest events that the server hasn't received are stored
/// on the device and sent later, even after a restart.
/// </summary>
public sealed class AnalyticsManager : Singleton<AnalyticsManager>, IUpdate
{
    private const double RETRY_DURATION = 10;
    private const float LONGEST_QUITTING = 1;
    private const int MAX_EVENTS_TO_SEND_DURING_UPLOAD = 5;
    private const int MOST_KEPT = 100;
    private const string CACHE_KEY_FOR_EVENTS = "orvanesoft.core.gameanalytics.eventcache";

    private readonly List<string> m_CachedEvents = [];
    private double m_NextAt;
    private bool m_WasInBackground;
    private readonly Busy m_Uploading = new();

    /// <summary>
    /// Stores an event until there are enough for an upload. If <paramref name="immediately"/> is true, all stored events are sent now,
    /// unless an upload is already running.
    /// </summary>
    public void SendAnalytics(GameAnalyticsEvent happened, bool immediately = false)
    {
        m_CachedEvents.Add(happened.Seal());
        if (m_CachedEvents.Count > MOST_KEPT) m_CachedEvents.RemoveAt(0);
        Store();
        if (immediately) _ = Upload();
    }

    public void Update()
    {
        if (Stage.Current.Host.IsInBackground != m_WasInBackground)
        {
            m_WasInBackground = !m_WasInBackground;
            _ = Upload();
        }
        if (Stage.Current.Time.Real < m_NextAt) return;
        m_NextAt = Stage.Current.Time.Real + RETRY_DURATION;
        if (m_CachedEvents.Count >= MAX_EVENTS_TO_SEND_DURING_UPLOAD) _ = Upload();
    }

    protected override void OnCreate()
    {
        // The server assigns events to the player who is logged in. The next player may be asked something before they enter the game, so the
        // events of the last player are removed from memory here. They stay stored.
        Hear(GameEvents.OnRestart, m_CachedEvents.Clear);
        Hear(GameEvents.OnLoginSuccessful, Load);
        Hear(LoadEvents.OnMainFadeOutCompleted, () => _ = Upload());
        Stage.Current.BeforeQuitting += SendLast;
    }

    protected override void OnDestroy() => Stage.Current.BeforeQuitting -= SendLast;

    /// <summary>Gives events that haven't been sent yet a moment to reach the server before the game quits.</summary>
    private async Task SendLast()
    {
        var (sent, isLate) = (Upload(), new RealSeconds(LONGEST_QUITTING));
        if (!sent.IsCompleted) await Waits.WaitUntil(() => sent.IsCompleted || isLate.IsOver());
    }

    /// <summary>Loads the stored events of the current player. Events of other players stay stored.</summary>
    private void Load()
    {
        m_CachedEvents.Clear();
        try
        {
            var kept = JsonNode.Parse(SaveAndLoadProxy.Instance.Load(CACHE_KEY_FOR_EVENTS, "[]"));
            m_CachedEvents.AddRange(kept!.AsArray().Select(static text => text!.ToString()));
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            Log.Warning($"The saved events can't be read: {fault.Message}");
        }
    }

    private async Task Upload()
    {
        if (m_Uploading.IsOn || m_CachedEvents.Count == 0 || UserManager.Instance.Information.UserID < 0) return;
        var sent = m_CachedEvents.ToArray();
        var reply = await m_Uploading.During(() => ExternalCommunicationManager.Instance.Call(
            ReportEvents.PATH, new ReportEvents { Events = sent }.ToJson(), Delivery.Kept));
        if (IsDestroyed || reply.Kind is ReplyKind.Refused or ReplyKind.GaveUp) return;
        // After a restart of the game, the events are only on the device until the player has logged in again. Storing would delete them.
        if (m_CachedEvents.RemoveAll(sent.Contains) > 0) Store();
    }

    private void Store()
    {
        var store = SaveAndLoadProxy.Instance;
        if (m_CachedEvents.Count == 0) store.Delete(CACHE_KEY_FOR_EVENTS);
        else store.Save(CACHE_KEY_FOR_EVENTS, JsonText.Print(new JsonArray([.. m_CachedEvents.Select(static text => JsonValue.Create(text))])));
    }
}
