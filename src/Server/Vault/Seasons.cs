using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Vault;
using Quillfern.Server.Core;

namespace Quillfern.Server.Vault;

/// <summary>For some weeks of the year the vaults are adorned.</summary>
internal sealed class Seasons(ServerClock clock)
{
    /// <summary>Clients ask once a day at least.</summary>
    private const int DAYS_AHEAD = 7;

    private static readonly (string Theme, int Month, int Day, int Days)[] m_Seasons = [(VaultThemes.HARVEST, 9, 15, 47), (VaultThemes.WINTER, 12, 1, 37)];

    /// <summary>The one that goes on, and one that begins soon.</summary>
    public IReadOnlyList<GameEventData> Events
    {
        get
        {
            var now = clock.Now;
            // The winter of last year goes on into this one.
            return
            [
                .. new[] { now.Year - 1, now.Year }.SelectMany(static year => m_Seasons.Select(season => Of(season, year)))
                    .Where(one => one.EndDate > now.ToUnixTimeSeconds() && one.StartDate < now.AddDays(DAYS_AHEAD).ToUnixTimeSeconds()),
            ];
        }
    }

    private static GameEventData Of((string Theme, int Month, int Day, int Days) season, int year)
    {
        var begin = new DateTimeOffset(year, season.Month, season.Day, 0, 0, 0, TimeSpan.Zero);
        return new() { GameEventID = 100 * year + season.Month, StartDate = begin.ToUnixTimeSeconds(), EndDate = begin.AddDays(season.Days).ToUnixTimeSeconds(), Theme = season.Theme };
    }
}
