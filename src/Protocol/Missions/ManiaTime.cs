using System.Globalization;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Missions;

/// <summary>When a mania is shown in the lobby: a setting, with server seconds as texts.</summary>
public sealed class ManiaTime : HttpRecord
{
    public long StartTime;
    public long EndTime;

    protected override void Fields(JsonKeys keys)
    {
        StartTime = Seconds(keys, "startTime", StartTime);
        EndTime = Seconds(keys, "endTime", EndTime);
    }

    private static long Seconds(JsonKeys keys, string key, long value) =>
        long.TryParse(keys.Text(key, value.ToString(CultureInfo.InvariantCulture)), CultureInfo.InvariantCulture, out var seconds) ? seconds : 0;
}
