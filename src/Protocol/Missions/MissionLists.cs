using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Missions;

/// <summary>
/// A list of missions, with the points that the player has earned there. The daily list also contains the points of the week, since daily
/// missions count for both.
/// </summary>
public abstract class MissionsResult : HttpResult
{
    public IReadOnlyList<Mission> Missions = [];
    public IReadOnlyList<AchievementData> Achievements = [];

    protected override void Fields(JsonKeys keys)
    {
        Missions = keys.List("missions", Missions);
        Achievements = keys.List("achievements", Achievements);
    }
}

public sealed class GetDailyMissions : HttpRequest<DailyMissionsResult>
{
    public override string Path => "daily-mission/get-list";
}

public sealed class DailyMissionsResult : MissionsResult
{
    public override string Name => "DailyMissionGetList";
}

public sealed class GetWeeklyMissions : HttpRequest<WeeklyMissionsResult>
{
    public override string Path => "weekly-mission/get-list";
}

public sealed class WeeklyMissionsResult : MissionsResult
{
    public override string Name => "WeeklyMissionGetList";
}
