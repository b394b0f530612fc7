using Quillfern.Engine.Ui;

namespace Quillfern.Game.Missions;

/// <summary>How a list has its place on the board: its sign, and the side to which that leads.</summary>
internal sealed record MissionSide(string Icon, Text Title, Func<MissionsView> Open)
{
    public static MissionSide Of(MissionController list) => list switch
    {
        MansionHuntController hunt => new(hunt.PointsIcon, Text.Key("MANSION_HUNT"), () => new MansionHuntView(hunt)),
        ManiaMissionController mania => new("missions/mirror_ball", Text.Key(mania.Group.LanguageKey), () => new ManiaMissionsView(mania)),
        _ when list == MissionCollectionManager.Instance.Weekly => new("icons/calendar", Text.Key("MISSIONS_THIS_WEEK"), () => new WeeklyMissionsView(list)),
        _ => new("icons/acorn", Text.Key("MISSIONS_TODAY"), () => new DailyMissionsView(list)),
    };
}
