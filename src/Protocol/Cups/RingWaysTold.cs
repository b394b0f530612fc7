using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Protocol.Cups;

/// <summary>How near the player is to the rings that cups bring. It stands in the game data, too.</summary>
public sealed class RingWaysTold : HttpResult
{
    public IReadOnlyList<AchievementData> Ways = [];

    public override string Name => "AchievementList";

    protected override void Fields(JsonKeys keys) => Ways = keys.List("achievementList", Ways);
}
