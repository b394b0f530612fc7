using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Core.Clock;

/// <summary>What comes to a player by itself, but not too often, also when the game is started again. Each such thing has a key of its own.</summary>
public static class Cooldowns
{
    /// <param name="pause">More seconds than this have to lie in between.</param>
    /// <param name="since">From when on they count for whom it has never come to.</param>
    public static bool IsDue(string key, long pause, long since = 0) =>
        // A clock that ran ahead must not keep it away for good.
        Math.Abs(TimeManager.Instance.GetServerTimeSeconds() - SaveAndLoadProxy.Instance.LoadLong(key, since)) > pause;

    /// <summary>The thing with this key has come now.</summary>
    public static void Record(string key) => SaveAndLoadProxy.Instance.SaveLong(key, (long)TimeManager.Instance.GetServerTimeSeconds());

    /// <summary>False when this thing has come today already, one of several under the key.</summary>
    public static bool TryTakeToday(string key, string one)
    {
        var taken = Read(key);
        if (taken.Contains(one)) return false;
        SaveAndLoadProxy.Instance.Save(key, string.Join(' ', [.. taken, one]));
        return true;
    }

    public static bool HasTakenToday(string key, string one) => Read(key).Contains(one);

    public static int CountToday(string key) => Read(key).Length - 1;

    /// <summary>The day, and after it what has come.</summary>
    private static string[] Read(string key)
    {
        var today = $"{DateOnly.FromDateTime(PlayerDays.Today).DayNumber}";
        var taken = SaveAndLoadProxy.Instance.Load(key).Split(' ');
        return taken[0] == today ? taken : [today];
    }
}
