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

/// <summary>Asks for a list of missions.</summary>
public abstract class GetMissions<TResult> : HttpRequest<TResult> where TResult : MissionsResult, new()
{
    /// <summary>Whether the game already has this list and replaces it, which nobody waits for. Not sent.</summary>
    public bool IsRenewal { get; init; }

    public override Delivery Delivery => IsRenewal ? Delivery.Aside with { TellsStanding = true } : Delivery.Awaited;
}

public sealed class GetDailyMissions : GetMissions<DailyMissionsResult>
{
    public override string Path => "daily-mission/get-list";
}

public sealed class DailyMissionsResult : MissionsResult
{
    public override string Name => "DailyMissionGetList";
}

public sealed class GetWeeklyMissions : GetMissions<WeeklyMissionsResult>
{
    public override string Path => "weekly-mission/get-list";
}

public sealed class WeeklyMissionsResult : MissionsResult
{
    public override string Name => "WeeklyMissionGetList";
}
