using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Core;

namespace Quillfern.Server.Missions;

/// <summary>Mission events, which are the same for all players, by UTC: a mania on Tuesday and Wednesday, a hunt from Friday to Sunday.</summary>
internal sealed class MissionCalendar(Schedule schedule)
{
    /// <summary>Seconds after the end of a hunt in which players can still claim what they have reached.</summary>
    private const long KEPT_AFTER = 3 * SecondsIn.DAY;

    private static readonly string[] m_Colours = ["PINK", "BLUE", "GREEN", "YELLOW", "RED"];

    /// <summary>Events that are taking place, begin soon, or are over and can still be claimed.</summary>
    public IEnumerable<MissionSheet> Sheets =>
    [
        .. schedule.Of(GameEventKinds.MANSION_HUNT, KEPT_AFTER).Select(static hunt =>
            new MissionSheet(EventPlans.HuntOf(hunt.Number), hunt.Number, hunt.Start, hunt.End) { Colour = ColourOf(hunt.Number) }),
        .. schedule.Of(MissionTypes.MANIA).Select(static mania => new MissionSheet(EventPlans.ManiaOf(mania.Number), mania.Number, mania.Start, mania.End)),
    ];

    public bool IsAhead(SheetScore score) => schedule.IsAhead(score.Type == MissionTypes.HUNT ? GameEventKinds.MANSION_HUNT : score.Type, score.Period);

    public void Begin()
    {
        schedule.Plan(GameEventKinds.MANSION_HUNT, Rhythms.Weekly(DayOfWeek.Friday, DayOfWeek.Sunday),
            static (number, wish) => IsWanted(wish.Text("game"), EventPlans.HuntOf(number).Game!.Title) && IsWanted(wish.Text("themeColor"), ColourOf(number)));
        schedule.Plan(MissionTypes.MANIA, Rhythms.Weekly(DayOfWeek.Tuesday, DayOfWeek.Wednesday),
            static (number, wish) => IsWanted(wish.Text("game"), EventPlans.ManiaOf(number).Game!.Title));
    }

    private static string ColourOf(long number) => m_Colours[number % m_Colours.Length];

    private static bool IsWanted(string wish, string value) => wish.Length == 0 || wish.Equals(value, StringComparison.OrdinalIgnoreCase);
}
