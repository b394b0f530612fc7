using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Protocol.Cups;

/// <summary>How far the player has come towards each ring that cups bring. The game data has the same list.</summary>
public sealed class RingProgressResult : HttpResult
{
    public IReadOnlyList<AchievementData> Rings = [];

    public override string Name => "AchievementList";

    protected override void Fields(JsonKeys keys) => Rings = keys.List(AchievementData.LIST, Rings);
}
