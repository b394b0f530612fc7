using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Promotions;

/// <summary>Remembers which deals have come by themselves today, also when the game is started again.</summary>
internal static class OnceADay
{
    private const string DEALS_SHOWN = "DEALS_SHOWN";

    /// <summary>How many have come.</summary>
    public static int Count => Shown.Length - 1;

    /// <summary>The day, and after it the deals.</summary>
    private static string[] Shown
    {
        get
        {
            // The player's own day, by which the server counts, too.
            var today = $"{DateOnly.FromDateTime(DateTimeOffset.FromUnixTimeSeconds(TimeManager.Instance.GetLongServerTimeSeconds()).LocalDateTime).DayNumber}";
            var shown = SaveAndLoadProxy.Instance.Load(DEALS_SHOWN).Split(' ');
            return shown[0] == today ? shown : [today];
        }
    }

    /// <summary>False when this one has come already.</summary>
    public static bool TryTake(string deal)
    {
        var shown = Shown;
        if (shown.Contains(deal)) return false;
        SaveAndLoadProxy.Instance.Save(DEALS_SHOWN, string.Join(' ', [.. shown, deal]));
        return true;
    }
}
