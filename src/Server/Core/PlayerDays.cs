using Quillfern.Server.Storage;

namespace Quillfern.Server.Core;

/// <summary>
/// The days of each player: they end at his own midnight, and his weeks with Sunday. Days are counted from 1970 on and never go back,
/// whatever happens to the clock: nobody gets a day twice. What all players share has <see cref="Rhythms"/>.
/// </summary>
public sealed class PlayerDays(Database database, ServerClock clock)
{
    private const int MINUTES_AHEAD = 14 * 60;
    private const int MINUTES_BEHIND = 12 * 60;

    /// <param name="minutes">How far his clock is ahead of UTC. It holds until his next log-in.</param>
    public void Begin(int player, int minutes)
    {
        var offset = 60 * Math.Clamp(minutes, -MINUTES_BEHIND, MINUTES_AHEAD);
        // A clock that was set back must not keep him waiting until it has caught up: his days go on from where they are, in whole weeks.
        var behind = Math.Max(0, database.Number($"SELECT day FROM account WHERE id = {player}") - (clock.Seconds + offset) / SecondsIn.DAY);
        var weeks = Math.Clamp((OffsetOf(player) + SecondsIn.DAY) / SecondsIn.WEEK, behind / 7, (behind + 6) / 7);
        database.Execute($"UPDATE account SET utc_offset = {offset + weeks * SecondsIn.WEEK} WHERE id = {player}");
    }

    public long Today(int player)
    {
        var today = ByClock(player);
        database.Execute($"UPDATE account SET day = {today} WHERE id = {player} AND day < {today}");
        return database.Number($"SELECT day FROM account WHERE id = {player}");
    }

    /// <summary>Server seconds at which one of the player's days begins. Where today has come too early, it began with the day that the clock shows.</summary>
    public long StartOf(int player, long day) => (day <= Today(player) ? Math.Min(day, ByClock(player)) : day) * SecondsIn.DAY - OffsetOf(player);

    /// <summary>How many of the player's days have begun since that second: 0 on the same day.</summary>
    public long Since(int player, long second) => Math.Max(0, (StartOf(player, Today(player)) - second + SecondsIn.DAY - 1) / SecondsIn.DAY);

    private long ByClock(int player) => (clock.Seconds + OffsetOf(player)) / SecondsIn.DAY;

    /// <summary>The time zone, and the weeks by which the player is ahead of the clock.</summary>
    private long OffsetOf(int player) => database.Number($"SELECT utc_offset FROM account WHERE id = {player}");
}
