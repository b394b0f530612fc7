namespace Quillfern.Game.Adverts;

public enum AdType
{
    Interstitial,
    Rewarded,
}

/// <summary>One of the sources from which the service loads adverts.</summary>
/// <param name="Order">Of the sources that have failed equally often, those with a higher order are asked first.</param>
/// <param name="DurationBetweenRetry">
/// Seconds to wait after a failure: once this number after the first one, twice after the second one in a row, and so on.
/// </param>
public sealed record AdUnit(string Id, AdType Type, float Order, float DurationBetweenRetry);

/// <param name="Network">The advertising network from which the advert comes.</param>
public sealed record LoadedAd(double Revenue, string Network);

/// <summary>An advert that was watched to the end.</summary>
public sealed record WatchedAd(string UnitId, LoadedAd Ad);

/// <summary>The service that shows adverts. Its tasks end on the game thread and may take any time.</summary>
public interface IAdsSdk
{
    Task Start();
    void SetUserId(string id);
    void SetHasUserConsent(bool hasConsent);

    /// <summary>Loads an advert. Null if there is none.</summary>
    Task<LoadedAd?> Load(AdUnit unit);

    /// <summary>Shows a loaded advert. Returns true if it was watched to the end.</summary>
    Task<bool> Show(AdUnit unit, string placement);
}
