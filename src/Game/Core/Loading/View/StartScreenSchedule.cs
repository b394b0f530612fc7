using System.Text.Json.Nodes;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading.View;

/// <summary>A theme and the seconds of the device's clock in which it is shown; the last isn't among them.</summary>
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
/// Which look the first screens have today. The server names the days ahead, and the device keeps them, since the look must be known
/// before any server has answered.
/// </summary>
public static class StartScreenSchedule
{
    private const string STARTSCREEN_CONFIG = "STARTSCREEN_CONFIG";

    /// <summary>The first entry that holds now decides.</summary>
    public static StartScreenVisual VisualAt(long now)
    {
        var entries = DataPairManager.ReadRecords<StartScreenData>(STARTSCREEN_CONFIG, SaveAndLoadProxy.Instance.Plain.Get(STARTSCREEN_CONFIG, ""));
        return StartScreenVisual.Of(entries.FirstOrDefault(entry => entry.StartTime <= now && now < entry.EndTime)?.Theme ?? "");
    }

    /// <summary>Takes over what the server has sent with its switches. An event moves the days of its look, or adds a look.</summary>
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
