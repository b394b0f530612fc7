using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>Reports events to the developers of the game. There is no result.</summary>
public sealed class ReportEvents : HttpRecord
{
    public const string PATH = "user/do-kafka-event";

    /// <summary>The member of each event by which the server recognises one that it has already received.</summary>
    public const string EVENT_ID = "event_id";

    /// <summary>The events, each as the text of a JSON object.</summary>
    public IReadOnlyList<string> Events = [];

    protected override void Fields(JsonKeys keys) => Events = keys.Texts("events", Events);
}
