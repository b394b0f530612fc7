using Quillfern.Engine.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>How a list appears on the notice board: its sign and its page.</summary>
/// <param name="Open">Creates the page. Receives the mission that should be selected there, or null.</param>
internal sealed record MissionSide(string Icon, Text Title, Func<Mission?, MissionsView> Open)
{
    public static MissionSide Of(MissionController list) => list switch
    {
        MansionHuntController hunt =>
            new(hunt.PointsIcon, Text.Key("SIGN_HUNT_" + hunt.GameEvent.Data.EventTitleLanguageKey), _ => new MansionHuntView(hunt)),
        ManiaMissionController mania => new("missions/mirror_ball", Text.Key("SIGN_" + mania.Group.LanguageKey), first => new ManiaMissionsView(mania, first)),
        _ when list == MissionCollectionManager.Instance.Weekly => new("icons/calendar", Text.Key("MISSIONS_THIS_WEEK"), _ => new WeeklyMissionsView(list)),
        _ => new("icons/acorn", Text.Key("MISSIONS_TODAY"), _ => new DailyMissionsView(list)),
    };
}
