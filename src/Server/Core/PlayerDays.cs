using Quillfern.Server.Storage;

namespace Quillfern.Server.Core;

/// <summary>
/// The days of each player. They end at midnight in the player's time zone, and the player's weeks end on Sunday. Days are numbered from
/// 1970 and never go back, whatever happens to the clock, so that nobody gets a day twice. Events that all players share follow
/// <see cref="Rhythms"/> instead.
/// </summary>
public sealed class PlayerDays(Database database, ServerClock clock)
{
    private const int MINUTES_AHEAD = 14 * 60;
    private const int MINUTES_BEHIND = 12 * 60;
    private const int MIDDAY = 13;

    /// <param name="minutes">
    /// How many minutes the player's clock is ahead of UTC, negative if it's behind. Used until the player's next log-in.
    /// </param>
    public void Begin(int player, int minutes)
    {
        var offset = 60 * Math.Clamp(minutes, -MINUTES_BEHIND, MINUTES_AHEAD);
        // If the server's clock was set back, the player shouldn't have to wait until it has caught up. So their days are shifted by whole
        // weeks, which keeps the days of the week right.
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

    /// <summary>
    /// Returns the server seconds at which one of the player's days begins. If the player's days are ahead of the clock, today began when
    /// the clock's current day began.
    /// </summary>
    public long StartOf(int player, long day) => (day <= Today(player) ? Math.Min(day, ByClock(player)) : day) * SecondsIn.DAY - OffsetOf(player);

    /// <summary>
    /// Returns the server second of 1 p.m. on one of the player's days. UTC then has the same date nearly everywhere on earth, so this moment
    /// tells which of the events that all players share belong to the day.
    /// </summary>
    public long MiddayOf(int player, long day) => StartOf(player, day) + MIDDAY * SecondsIn.HOUR;

    /// <summary>Returns how many of the player's days have begun since a server second, 0 on the same day.</summary>
    public long Since(int player, long second) => Math.Max(0, (StartOf(player, Today(player)) - second + SecondsIn.DAY - 1) / SecondsIn.DAY);

    /// <summary>Returns the hour that the player's clock shows at a server second, 0 to 23.</summary>
    public int HourAt(int player, long second) => (int)((second + OffsetOf(player)) % SecondsIn.DAY / SecondsIn.HOUR);

    private long ByClock(int player) => (clock.Seconds + OffsetOf(player)) / SecondsIn.DAY;

    /// <summary>
    /// Returns how many seconds the player's days are ahead of UTC: their time zone, and whole weeks if the clock was set back.
    /// </summary>
    private long OffsetOf(int player) => database.Number($"SELECT utc_offset FROM account WHERE id = {player}");
}
