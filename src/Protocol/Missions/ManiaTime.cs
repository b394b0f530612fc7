using System.Globalization;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Missions;

/// <summary>A setting that says when the lobby shows a mania. Its server seconds are sent as texts.</summary>
public sealed class ManiaTime : HttpRecord
{
    /// <summary>The name of the setting.</summary>
    public const string KEY = "HUB_MANIA_DISCO_BALL_EFFECT_CONFIG";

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
