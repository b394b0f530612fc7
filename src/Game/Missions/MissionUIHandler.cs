using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// A mark on a game or table where the missions of a hunt or a mania advance. A hunt's mark stays until the player has opened its chest. If
/// both a hunt and a mania count there, the mark is the hunt's.
/// </summary>
internal sealed class MissionUIHandler : Node
{
    private readonly Func<MissionController, bool> m_IsHere;
    private readonly Image m_Mark = new() { Size = new Vector2(84) };
    private readonly Node m_Shown;

    public MissionUIHandler(TournamentType game) : this(list => list.Game is { } own && Tournament.Convert(own.Saloon) == game) { }

    public MissionUIHandler(Tournament table) : this(list => list.Missions.Any(mission => mission.CountsAt(table))) { }

    /// <param name="way">The name of the destination, for a game without tables.</param>
    public MissionUIHandler(string way) : this(list => list.Game?.Destination == way) { }

    private MissionUIHandler(Func<MissionController, bool> isHere)
    {
        m_IsHere = isHere;
        Add(m_Shown = new Node { Name = "MissionMark", Content = { new Image("fx/glow", 190) { Light = true, Tint = "#FFE3A0B0" }, m_Mark } });
    }

    protected override void OnEnable()
    {
        Hear(MissionEvents.OnListsChanged, Refresh);
        HearAny(MissionEvents.OnAchievementLevelClaimed, Refresh);
        Hear(MissionEvents.OnMissionProgressUpdated, Hop);
        Refresh();
    }

    private void Refresh()
    {
        var picture = PictureOf(Shown);
        m_Shown.Active = picture is not null;
        if (picture is not null) m_Mark.Show(picture);
    }

    private MissionController? Shown => !MansionHunts.HasInstance || !ManiaMissions.HasInstance ? null
        : MansionHunts.Instance.Controllers.FirstOrDefault(hunt =>
            hunt.IsShown && !hunt.HasClaimedReward && (!hunt.HasEnded || hunt.HasReward) && m_IsHere(hunt))
            ?? (MissionController?)ManiaMissions.Instance.Controllers.FirstOrDefault(mania => mania.IsShown && m_IsHere(mania));

    private static string? PictureOf(MissionController? list) => list is ManiaMissionController ? "missions/mirror_ball" : list?.PointsIcon;

    /// <summary>Lets the mark hop when a mission of the marked hunt or mania has advanced.</summary>
    private void Hop(Mission mission, long before)
    {
        if (mission.Progress > before && Shown?.GetMission(mission.MissionId) is not null)
            m_Mark.TweenScale(1.3f, 0.15f, Ease.OutQuad).Replacing().OnComplete(() => m_Mark.TweenScale(1, 0.35f, Ease.OutBack));
    }
}
