using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Missions;

/// <summary>A mission has advanced. Sent at a table or on the social connection, under one of the names below.</summary>
public sealed class MissionProgressData : SocketRecord
{
    public const string DAILY = "DailyMissionProgress";
    public const string WEEKLY = "WeeklyMissionProgress";
    public const string OTHER = "MissionProgress";

    public int MissionId = -1;

    /// <summary>The mission's whole progress, not only that of the last step.</summary>
    public long Value;

    public static IReadOnlyList<string> Names { get; } = [DAILY, WEEKLY, OTHER];

    protected override void Fields(SocketKeys keys) => (MissionId, Value) = (keys.Int("missionId", MissionId), keys.Long("value", Value));
}

/// <summary>Missions that have advanced because of a command. Sent together with the command's own result.</summary>
public class MissionProgressResult : HttpResult
{
    public IReadOnlyList<MissionProgressEntry> ProgressList = [];

    public override string Name => MissionProgressData.OTHER;

    protected override void Fields(JsonKeys keys) => ProgressList = keys.List("progressList", ProgressList);
}

/// <summary>The name under which some servers send the progress of daily missions.</summary>
public sealed class DailyProgressResult : MissionProgressResult
{
    public override string Name => MissionProgressData.DAILY;
}

/// <summary>The name under which some servers send the progress of weekly missions.</summary>
public sealed class WeeklyProgressResult : MissionProgressResult
{
    public override string Name => MissionProgressData.WEEKLY;
}

/// <summary>A mission that has advanced, and its whole progress.</summary>
public sealed class MissionProgressEntry : HttpRecord
{
    public int MissionId = -1;
    public long Value;

    protected override void Fields(JsonKeys keys) => (MissionId, Value) = (keys.Int("missionId", MissionId), keys.Long("value", Value));
}
