using Quillfern.GameBase.Core.Storage;

namespace Quillfern.GameBase.Core.Clock;

/// <summary>
/// Limits how often the game shows something that the player hasn't asked for, such as an offer. The times are stored for each player, so
/// they also count after a restart of the game. Every kind of showing has its own key.
/// </summary>
public static class Cooldowns
{
    /// <param name="pause">Seconds that must pass between two showings.</param>
    /// <param name="since">Server seconds from which the pause counts for a player who has never been shown this.</param>
    public static bool IsDue(string key, long pause, long since = 0) =>
        // If the clock was ahead at the last showing, the difference is negative. Without the absolute value, nothing would be shown for a
        // long time.
        Math.Abs(TimeManager.Instance.GetServerTimeSeconds() - SaveAndLoadProxy.Instance.LoadLong(key, since)) > pause;

    /// <summary>Records that the item with this key has been shown just now.</summary>
    public static void Record(string key) => SaveAndLoadProxy.Instance.SaveLong(key, (long)TimeManager.Instance.GetServerTimeSeconds());

    /// <summary>
    /// Records that an item was shown or done today. Returns false if the item had already been recorded today. One key can have several
    /// items.
    /// </summary>
    public static bool TryTakeToday(string key, string one)
    {
        var taken = Read(key);
        if (taken.Contains(one)) return false;
        SaveAndLoadProxy.Instance.Save(key, string.Join(' ', [.. taken, one]));
        return true;
    }

    public static bool HasTakenToday(string key, string one) => Read(key).Contains(one);

    /// <summary>Returns the number of the day, followed by what has been recorded on that day.</summary>
    private static string[] Read(string key)
    {
        var today = $"{DateOnly.FromDateTime(PlayerDays.Today).DayNumber}";
        var taken = SaveAndLoadProxy.Instance.Load(key).Split(' ');
        return taken[0] == today ? taken : [today];
    }
}
