using Quillfern.Engine;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>A page whose missions bring points. The points fly to their counter.</summary>
internal abstract class PointsView(MissionController controller, MissionListView list, PointsCounter points) : MissionsView(controller, list)
{
    protected PointsCounter Points => points;

    /// <summary>The points that the list has brought, including those that are still flying to their counter.</summary>
    protected long Progress => Controller.Achievement?.Progress ?? 0;

    protected override Node? TargetOf(string reward) => MissionRewards.IsPoints(reward) ? points.Icon : base.TargetOf(reward);

    /// <summary>The sound of the first point that lands. Null for none.</summary>
    protected virtual string? SoundOfPoints => null;

    protected override void Catch(string reward, bool isFirst)
    {
        if (!MissionRewards.IsPoints(reward)) return;
        points.Pulse();
        if (isFirst && SoundOfPoints is { } sound) SoundManager.Instance.PlaySound(sound, oneShot: true);
    }
}
