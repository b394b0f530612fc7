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

    /// <summary>Takes over what the server has sent with its switches.</summary>
    public static void Update() =>
        SaveAndLoadProxy.Instance.Plain.Set(
            STARTSCREEN_CONFIG,
            DataPairManager.Instance.GetString(STARTSCREEN_CONFIG, removeBackslash: true));

    private static StartScreenData ReadOne(JsonObject entry) => new(entry.Text("theme"), entry.Long("startTime"), entry.Long("endTime"));

    private static IEnumerable<StartScreenData> Read(string text)
    {
        if (text.Length == 0) return [];
        try
        {
            return JsonNode.Parse(text) is JsonArray entries ? [.. entries.OfType<JsonObject>().Select(ReadOne)] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }
}
