using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Vault;

/// <summary>From Friday evening to the end of Sunday, by UTC, everything that goes into a vault counts twice.</summary>
internal sealed class Weekends(ServerClock clock)
{
    private const int TIMES = 2;
    private const long HOUR = 60 * 60, DAY = 24 * HOUR;

    /// <summary>From Monday on.</summary>
    private const long BEGIN = 4 * DAY + 18 * HOUR;

    public int Multiplier => Events[0].StartDate <= clock.Seconds ? TIMES : 1;

    /// <summary>This one, or the one to come, and the next.</summary>
    public IReadOnlyList<GameEventData> Events
    {
        get
        {
            var week = PlayerDays.WeekOf(clock.Seconds / DAY);
            return [Of(week), Of(week + 1)];
        }
    }

    private static GameEventData Of(long week) => new()
    {
        GameEventID = (int)week,
        StartDate = PlayerDays.FirstOf(week) * DAY + BEGIN,
        EndDate = PlayerDays.FirstOf(week + 1) * DAY,
        Multiplier = TIMES,
    };
}
