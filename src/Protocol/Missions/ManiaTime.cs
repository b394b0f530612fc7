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
        StartTime = keys.TextOfNumber("startTime", StartTime);
        EndTime = keys.TextOfNumber("endTime", EndTime);
    }
}
