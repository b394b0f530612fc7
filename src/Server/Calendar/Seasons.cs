using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Calendar;

/// <summary>Some weeks of each year, from the given day on, by UTC.</summary>
/// <param name="Theme">Of a vault.</param>
/// <param name="LoaderType">Of the first screens.</param>
public sealed record Season(int Month, int Day, int Days, string Theme = "", string LoaderType = "");

/// <summary>What looks different for some weeks of the year.</summary>
public sealed class Seasons(ServerClock clock, params IReadOnlyList<Season> seasons)
{
    /// <summary>Clients ask once a day at least.</summary>
    private const int DAYS_AHEAD = 7;

    /// <summary>The one that goes on, and one that begins soon.</summary>
    public IReadOnlyList<GameEventData> Events
    {
        get
        {
            var now = clock.Now;
            // The winter of last year goes on into this one.
            return
            [
                .. new[] { now.Year - 1, now.Year }.SelectMany(year => seasons.Select(season => Of(season, year)))
                    .Where(one => one.EndDate > now.ToUnixTimeSeconds() && one.StartDate < now.AddDays(DAYS_AHEAD).ToUnixTimeSeconds()),
            ];
        }
    }

    private static GameEventData Of(Season season, int year)
    {
        var begin = new DateTimeOffset(year, season.Month, season.Day, 0, 0, 0, TimeSpan.Zero);
        return new()
        {
            GameEventID = 100 * year + season.Month,
            StartDate = begin.ToUnixTimeSeconds(),
            EndDate = begin.AddDays(season.Days).ToUnixTimeSeconds(),
            Theme = season.Theme,
            LoaderType = season.LoaderType,
        };
    }
}
