using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading.View;

/// <summary>A theme and the seconds of the device's clock in which it is shown; the last isn't among them.</summary>
public sealed record StartScreenData(string Theme, long StartTime, long EndTime);

/// <summary>
/// Which look the first screens have today. The server names the days ahead, and the device keeps them, since the look must be known
/// before any server has answered.
/// </summary>
public static class StartScreenSchedule
{
    private const string STARTSCREEN_CONFIG = "STARTSCREEN_CONFIG";

    /// <summary>The first entry that holds now decides.</summary>
    public static StartScreenVisual VisualAt(long now)
    {
        var entries = Read(SaveAndLoadProxy.Instance.Plain.Get(STARTSCREEN_CONFIG, ""));
        return StartScreenVisual.Of(entries.FirstOrDefault(entry => entry.StartTime <= now && now < entry.EndTime)?.Theme ?? "");
    }

    /// <summary>Takes over what the server has sent with its switches. An event moves the days of its look, or adds a look.</summary>
    public static void Update(IEnumerable<StartScreenData> events)
    {
        var entries = Read(DataPairManager.Instance.GetString(STARTSCREEN_CONFIG, removeBackslash: true));
        foreach (var one in events)
        {
            var known = entries.FindIndex(entry => entry.Theme == one.Theme);
            if (known < 0) entries.Add(one);
            else entries[known] = one;
        }
        SaveAndLoadProxy.Instance.Plain.Set(STARTSCREEN_CONFIG, new JsonArray([.. entries.Select(Print)]).ToJsonString());
    }

    private static StartScreenData ReadOne(JsonElement entry) => new(entry.Text("theme"), entry.Long("startTime"), entry.Long("endTime"));

    private static JsonObject Print(StartScreenData entry) =>
        new() { ["theme"] = entry.Theme, ["startTime"] = entry.StartTime, ["endTime"] = entry.EndTime };

    private static List<StartScreenData> Read(string text)
    {
        if (text.Length == 0) return [];
        try
        {
            var entries = JsonElement.Parse(text);
            return entries.ValueKind == JsonValueKind.Array ? [.. entries.EnumerateArray().Select(ReadOne)] : [];
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            return [];
        }
    }
}
