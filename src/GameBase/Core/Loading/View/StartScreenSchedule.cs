using System.Text.Json.Nodes;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>A theme and the time in which it is shown, in seconds since 1970 by the device's clock. The end isn't included.</summary>
public sealed class StartScreenData : HttpRecord
{
    public string Theme = "";
    public long StartTime;
    public long EndTime;

    protected override void Fields(JsonKeys keys)
    {
        Theme = keys.Text("theme", Theme);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
    }
}

/// <summary>
/// Decides which theme the first screens have today. The server sends the dates in advance and the device stores them, because the theme
/// must be known before the server has answered.
/// </summary>
public static class StartScreenSchedule
{
    private const string STARTSCREEN_CONFIG = "STARTSCREEN_CONFIG";

    /// <summary>
    /// Returns the look for a moment in seconds since 1970. If several entries include that moment, the first one decides.
    /// </summary>
    public static StartScreenVisual VisualAt(long now)
    {
        var entries = DataPairManager.ReadRecords<StartScreenData>(STARTSCREEN_CONFIG, SaveAndLoadProxy.Instance.Plain.Get(STARTSCREEN_CONFIG, ""));
        return StartScreenVisual.Of(entries.FirstOrDefault(entry => entry.StartTime <= now && now < entry.EndTime)?.Theme ?? "");
    }

    /// <summary>
    /// Stores the dates of all themes for the next start. They come from the server's configuration; <paramref name="events"/> replace the
    /// dates of themes in the configuration, and add new themes.
    /// </summary>
    public static void Update(IEnumerable<StartScreenData> events)
    {
        List<StartScreenData> entries = [.. DataPairManager.Instance.GetRecords<StartScreenData>(STARTSCREEN_CONFIG)];
        foreach (var one in events)
        {
            var known = entries.FindIndex(entry => entry.Theme == one.Theme);
            if (known < 0) entries.Add(one);
            else entries[known] = one;
        }
        SaveAndLoadProxy.Instance.Plain.Set(STARTSCREEN_CONFIG, new JsonArray([.. entries.Select(static entry => entry.ToJson())]).ToJsonString());
    }
}
