using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Promotions;

/// <summary>Remembers which deals have come by themselves today, also when the game is started again.</summary>
internal static class OnceADay
{
    private const string DEALS_SHOWN = "DEALS_SHOWN";

    /// <summary>False when this one has come already.</summary>
    public static bool TryTake(string deal)
    {
        var today = $"{TimeManager.Instance.GetLongServerTimeSeconds() / TimeManager.TIME_ONE_DAY_IN_SECONDS}";
        var shown = SaveAndLoadProxy.Instance.Load(DEALS_SHOWN).Split(' ');
        if (shown[0] != today) shown = [today];
        if (shown.Contains(deal)) return false;
        SaveAndLoadProxy.Instance.Save(DEALS_SHOWN, string.Join(' ', [.. shown, deal]));
        return true;
    }
}
