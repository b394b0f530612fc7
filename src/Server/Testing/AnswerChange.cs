using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Server.Testing;

/// <summary>Changes an answer as a test asks: members by their JSON pointers, the size, or everything.</summary>
internal static class AnswerChange
{
    public static string Apply(string results, JsonElement order)
    {
        if (order.Has("results")) return order.Member("results").GetRawText();
        var list = Parse(results);
        var changes = order.Has("set") ? order.Member("set").EnumerateObject().ToArray() : [];
        foreach (var result in list.OfType<JsonObject>())
        {
            foreach (var change in changes) Set(result, Steps(change.Name), JsonNode.Parse(change.Value.GetRawText()));
            foreach (var pointer in order.Array("remove")) Remove(result, Steps($"{pointer}"));
            if (order.Int("padding") is > 0 and var size) result["padding"] = new string('x', size);
        }
        return JsonText.Print(list);
    }

    public static JsonArray Parse(string results) => JsonNode.Parse(results)?.AsArray() ?? [];

    /// <summary>Sets a member. Objects that are missing on the way to it are created.</summary>
    private static void Set(JsonNode at, string[] steps, JsonNode? value)
    {
        foreach (var step in steps[..^1]) at = Next(at, step) ?? (at[step] = new JsonObject());
        if (at is JsonArray array) array[int.Parse(steps[^1])] = value;
        else at[steps[^1]] = value;
    }

    private static void Remove(JsonNode at, string[] steps)
    {
        foreach (var step in steps[..^1])
        {
            if (Next(at, step) is not { } next) return;
            at = next;
        }
        if (at is JsonArray array) array.RemoveAt(int.Parse(steps[^1]));
        else at.AsObject().Remove(steps[^1]);
    }

    private static JsonNode? Next(JsonNode at, string step) => at is JsonArray array ? array[int.Parse(step)] : at[step];

    private static string[] Steps(string pointer) => [.. pointer.Split('/').Skip(1).Select(step => step.Replace("~1", "/").Replace("~0", "~"))];
}
