using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>How a list appears on the notice board: its sign and its page.</summary>
/// <param name="Open">Creates the page. Receives the mission that should be selected there, or null.</param>
internal sealed record MissionSide(string Icon, Text Title, Func<Mission?, MissionsView> Open)
{
    public static MissionSide Of(MissionController list) => list switch
    {
        MansionHuntController hunt =>
            new(hunt.PointsIcon, Sign("HUNT_", hunt.GameEvent.Data.EventTitleLanguageKey), _ => new MansionHuntView(hunt)),
        ManiaMissionController mania => new("missions/mirror_ball", Sign("", mania.Group.LanguageKey), first => new ManiaMissionsView(mania, first)),
        _ when list == MissionCollectionManager.Instance.Weekly => new("icons/calendar", Text.Key("MISSIONS_THIS_WEEK"), _ => new WeeklyMissionsView(list)),
        _ => new("icons/acorn", Text.Key("MISSIONS_TODAY"), _ => new DailyMissionsView(list)),
    };

    /// <summary>Returns the title of a hunt. Other servers name one with a text of their own.</summary>
    public static Text TitleOf(MansionHuntController hunt) =>
        First("HUNT_" + hunt.GameEvent.Data.EventTitleLanguageKey, hunt.GameEvent.Data.EventTitleLanguageKey);

    private static Text Sign(string kind, string title) => First($"SIGN_{kind}{title}", title);

    private static Text First(string own, string sent) => Text.Key(LanguageManager.Instance.Knows(own) ? own : sent);
}
