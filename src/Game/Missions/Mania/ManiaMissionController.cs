using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>A mania: some numbered missions about one game, each with a gift.</summary>
public sealed class ManiaMissionController : MissionController
{
    private readonly long m_Start, m_End;

    public ManiaMissionController(MissionGroup group, IReadOnlyList<Mission> missions) : base(MissionTypes.MANIA)
    {
        Group = group;
        foreach (var (place, mission) in missions.Index()) mission.ManiaID = place + 1;
        (m_Start, m_End) = (missions.Min(static mission => mission.StartTime), missions.Min(static mission => mission.EndTime));
        SetMissions(missions);
    }

    public MissionGroup Group { get; }
    public override string Name => $"{Type}{Group.GroupId}";

    public override MissionGroupType? Game => MissionGroupType.All.FirstOrDefault(game => game.Destination == Group.ActionFunction);

    public override bool HasEnded => SecondsLeft == 0;

    /// <summary>Seconds until the mania ends. It ends as soon as one of its missions does.</summary>
    public override long SecondsLeft => TimeManager.Instance.SecondsUntil(m_End);

    /// <summary>Whether the mania is running. One that has only missions for adverts is hidden while there is no advert.</summary>
    public override bool IsShown => !HasEnded && m_Start <= Now && Missions.Count > 0;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();
}
