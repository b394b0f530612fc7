using System.Text.Json.Nodes;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Server.Tests.Support;

internal static class Payloads
{
    /// <summary>Reduces a payload to the members that the expected text has, in its order, at all depths.</summary>
    public static string Like(this SocketObject payload, string expected) =>
        Like(JsonNode.Parse(payload.ToJson()), JsonNode.Parse(expected))?.ToJsonString() ?? "null";

    private static JsonNode? Like(JsonNode? found, JsonNode? expected) => (found, expected) switch
    {
        (JsonObject all, JsonObject some) =>
            new JsonObject(some.Select(member => new KeyValuePair<string, JsonNode?>(member.Key, Like(all[member.Key], member.Value)))),
        (JsonArray all, JsonArray some) when all.Count == some.Count => new JsonArray([.. all.Zip(some, Like)]),
        _ => found?.DeepClone(),
    };
}
