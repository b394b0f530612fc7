using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>Something that happened in the game, as a flat list of values. No secrets and no words about other players.</summary>
public sealed class GameAnalyticsEvent(string eventType)
{
    private readonly JsonObject m_Events = new() { ["event_type"] = eventType };

    /// <summary>A name can be given once only.</summary>
    public GameAnalyticsEvent AddParam(string name, JsonNode value)
    {
        m_Events.Add(name, value);
        return this;
    }

    /// <summary>As it is kept and sent, with an id by which the server knows it again.</summary>
    internal string Seal() => JsonText.Print(AddParam("event_id", Guid.NewGuid().ToString()).m_Events);
}
