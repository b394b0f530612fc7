using Quillfern.Protocol.Missions;
using Quillfern.Server.Core;

namespace Quillfern.Server.Missions;

/// <summary>What goes on for all players at once, by UTC: a mania on Tuesday and Wednesday, a hunt from Friday to Sunday.</summary>
internal sealed class MissionCalendar(ServerClock clock)
{
    private const long DAY = 24 * 60 * 60;

    /// <summary>So early clients hear of it, as they ask once.</summary>
    private const long TOLD_BEFORE = 7 * DAY;

    /// <summary>For so long what was reached in a hunt can still be fetched.</summary>
    private const long KEPT_AFTER = 3 * DAY;

    private const int FIRST_STAGED = 100_000;

    /// <summary>After so many each game has had its turn.</summary>
    private const int TURNS = 8;

    private static readonly string[] m_Colours = ["PINK", "BLUE", "GREEN", "YELLOW", "RED"];

    private readonly List<MissionSheet> m_Staged = [];

    /// <summary>What goes on, begins soon, or is over and can still be claimed.</summary>
    public IEnumerable<MissionSheet> Sheets
    {
        get
        {
            var now = clock.Seconds;
            var week = UtcWeek.Of(now);
            return m_Staged.Concat([Hunt(new(week.Number - 1)), Hunt(week), Hunt(week.Next), Mania(week), Mania(week.Next)])
                .Where(sheet => sheet.StartTime < now + TOLD_BEFORE && sheet.EndTime + (sheet.Plan.Type == MissionTypes.HUNT ? KEPT_AFTER : 0) > now);
        }
    }

    /// <summary>For tests: one that begins whenever they like.</summary>
    /// <param name="game">Its title; whose turn it is when that is empty.</param>
    public MissionSheet Stage(string type, long startsIn, long seconds, string colour, string game)
    {
        var next = m_Staged.Count == 0 ? FIRST_STAGED : (int)m_Staged[^1].Period + 1;
        var period = Enumerable.Range(next, TURNS).First(period => game.Length == 0 || MissionPlan.Of(type, period).Game?.Title == game);
        var sheet = new MissionSheet(MissionPlan.Of(type, period), period, clock.Seconds + startsIn, clock.Seconds + startsIn + seconds) { Colour = colour.ToUpperInvariant() };
        m_Staged.Add(sheet);
        return sheet;
    }

    private static MissionSheet Mania(UtcWeek week) =>
        new(EventPlans.ManiaOf(week.Number), week.Number, week.At(DayOfWeek.Tuesday), week.At(DayOfWeek.Thursday));

    private static MissionSheet Hunt(UtcWeek week) =>
        new(EventPlans.HuntOf(week.Number), week.Number, week.At(DayOfWeek.Friday), week.End) { Colour = m_Colours[week.Number % m_Colours.Length] };
}
