using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Net.Http;

/// <summary>One result of a reply, with the record that the command's reader made of it.</summary>
internal sealed record Result(string Name, int CmdId, JsonObject Body, object? Value);

/// <summary>A reply as it came: the server's time and its results.</summary>
internal sealed record Envelope(double Time, IReadOnlyList<Result> Results)
{
    /// <summary>Null when the text is no valid reply. Heavy for large ones: not on the game thread.</summary>
    public static Envelope? Read(byte[] text, Command command)
    {
        try
        {
            if (JsonText.Parse(text).Object("data") is not { } data || data["responseList"] is not JsonArray list) return null;
            if (!double.TryParse(data.Text("time"), NumberStyles.Float, CultureInfo.InvariantCulture, out var time)) time = data.Double("time");
            return new Envelope(time, [.. list.OfType<JsonObject>().Select(body => ReadOne(body, command))]);
        }
        catch (Exception fault) when (fault is JsonException or ArgumentException or InvalidOperationException)
        {
            return null;
        }
    }

    private static Result ReadOne(JsonObject body, Command command)
    {
        Unfold(body);
        var result = new Result(body.Text("cmd"), body.Int("cmdId", -1), body, null);
        if (result.CmdId != command.Id || result.Name is "Error") return result;
        try
        {
            return result with { Value = command.Read(body) };
        }
        catch (Exception fault)
        {
            // One result that can't be read must not cost the others.
            Log.Error($"The result {result.Name} of {command.Path} can't be read.", fault);
            return result;
        }
    }

    /// <summary>The document is read lazily; this does the work here, so that the game thread finds it done.</summary>
    private static void Unfold(JsonNode? node)
    {
        if (node is JsonObject inner)
            foreach (var (_, member) in inner) Unfold(member);
        else if (node is JsonArray array)
            foreach (var element in array) Unfold(element);
    }
}
