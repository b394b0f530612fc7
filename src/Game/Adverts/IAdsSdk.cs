namespace Quillfern.Game.Adverts;

public enum AdType
{
    Interstitial,
    Rewarded,
}

/// <summary>A place in the service from which adverts come.</summary>
/// <param name="Order">Those with a higher one are asked first.</param>
/// <param name="DurationBetweenRetry">Seconds by which the pause grows with each time that it had none.</param>
public sealed record AdUnit(string Id, AdType Type, float Order, float DurationBetweenRetry);

/// <summary>An advert that has been watched to its end, and what it pays.</summary>
public sealed record WatchedAd(string UnitId, double Revenue);

/// <summary>The service that shows adverts. It answers on the game's thread, when it likes.</summary>
public interface IAdsSdk
{
    Task Start();
    void SetUserId(string id);
    void SetHasUserConsent(bool hasConsent);

    /// <summary>What the advert pays; null when there is none.</summary>
    Task<double?> Load(AdUnit unit);

    /// <summary>Shows an advert that has been loaded. True when it was watched to its end.</summary>
    Task<bool> Show(AdUnit unit, string placement);
}
