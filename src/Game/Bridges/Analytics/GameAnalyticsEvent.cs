using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>An event of the game as a flat list of values. It must not contain secrets or texts about other players.</summary>
public sealed class GameAnalyticsEvent(string eventType)
{
    private readonly JsonObject m_Events = new() { ["event_type"] = eventType };

    /// <summary>Adds a value. Each name can only be used once.</summary>
    public GameAnalyticsEvent AddParam(string name, JsonNode value)
    {
        m_Events.Add(name, value);
        return this;
    }

    /// <summary>
    /// Returns the event as it is stored and sent. Adds an id by which the server recognises an event that it has already received.
    /// </summary>
    internal string Seal() => JsonText.Print(AddParam(ReportEvents.EVENT_ID, Guid.NewGuid().ToString()).m_Events);
}
