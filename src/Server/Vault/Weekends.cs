using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Vault;

/// <summary>From Friday evening to the end of Sunday, by UTC, everything that goes into a vault counts twice.</summary>
internal sealed class Weekends(ServerClock clock)
{
    private const int TIMES = 2;
    private const long EVENING = 18 * 60 * 60;

    public int Multiplier => Events[0].StartDate <= clock.Seconds ? TIMES : 1;

    /// <summary>This one, or the one to come, and the next.</summary>
    public IReadOnlyList<GameEventData> Events => [Of(UtcWeek.Of(clock.Seconds)), Of(UtcWeek.Of(clock.Seconds).Next)];

    private static GameEventData Of(UtcWeek week) => new()
    {
        GameEventID = (int)week.Number,
        StartDate = week.At(DayOfWeek.Friday) + EVENING,
        EndDate = week.End,
        Multiplier = TIMES,
    };
}
