using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Adverts;

/// <summary>
/// Loads adverts before they are needed. Asks the service's sources one after another: those with the fewest failures first, and among
/// these the one with the highest order. The more often a source has failed, the longer it isn't asked.
/// </summary>
public sealed class OrvaneAdsManager(IAdsSdk sdk, IReadOnlyList<AdUnit> units, Action adsAvailabilityChanged, CancellationToken disposed)
{
    private const float PAUSE = 5;
    private const float LONGEST_START = 30;
    private const float LONGEST_LOAD = 60;

    private bool? m_HasConsent;
    private bool m_IsStarted;
    private readonly State[] m_Units = [.. units.Select(static unit => new State(unit))];

    private sealed class State(AdUnit unit)
    {
        public AdUnit Unit => unit;

        /// <summary>The loaded advert; null while none is ready.</summary>
        public LoadedAd? Ad { get; set; }
        public int RetryAttempts { get; set; }
        public double RestsUntil { get; set; }
    }

    public bool HasAd => Array.Exists(m_Units, static unit => unit.Ad is not null);

    private static double Now => Stage.Current.Time.Real;

    /// <summary>
    /// Starts the service, which runs until the player logs out or the game restarts. Later calls only pass the player's new answer on to
    /// the service.
    /// </summary>
    public void Start(bool hasConsent)
    {
        var isFirst = m_HasConsent is null;
        m_HasConsent = hasConsent;
        if (isFirst) _ = Run();
        else if (m_IsStarted) sdk.SetHasUserConsent(hasConsent);
    }

    /// <summary>Runs the service. If it doesn't start within the time limit, there are no adverts.</summary>
    private async Task Run()
    {
        if (!await Ends(sdk.Start(), LONGEST_START)) return;
        m_IsStarted = true;
        sdk.SetUserId(UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture));
        sdk.SetHasUserConsent(m_HasConsent == true);
        while (!disposed.IsCancellationRequested)
        {
            if (Next() is { } next) await Load(next);
            else if (!await Waits.WaitForSeconds(PAUSE, disposed)) return;
        }
    }

    /// <summary>Shows the advert with the highest revenue. Null if there is none, or if it wasn't watched to the end.</summary>
    public async Task<WatchedAd?> ShowAdAsync(string placement)
    {
        if (m_Units.Where(static unit => unit.Ad is not null).MaxBy(static unit => unit.Ad!.Revenue) is not { Ad: { } ad } best) return null;
        best.Ad = null;
        try
        {
            return await sdk.Show(best.Unit, placement) ? new(best.Unit.Id, ad) : null;
        }
        catch (Exception fault)
        {
            Log.Warning($"An advert couldn't be shown: {fault.Message}");
            return null;
        }
    }

    private State? Next() => m_Units.Where(static unit => unit.Ad is null && unit.Unit.Id.Length > 0).Where(static unit => unit.RestsUntil <= Now)
        .OrderBy(static unit => unit.RetryAttempts).ThenByDescending(static unit => unit.Unit.Order).FirstOrDefault();

    private async Task Load(State unit)
    {
        var loading = Guarded(unit.Unit);
        var ad = await Ends(loading, LONGEST_LOAD) ? await loading : null;
        if (disposed.IsCancellationRequested) return;
        if (ad is null)
        {
            unit.RestsUntil = Now + unit.Unit.DurationBetweenRetry * ++unit.RetryAttempts;
            return;
        }
        (unit.Ad, unit.RetryAttempts) = (ad, 0);
        adsAvailabilityChanged();
    }

    private async Task<LoadedAd?> Guarded(AdUnit unit)
    {
        try
        {
            return await sdk.Load(unit);
        }
        catch (Exception fault)
        {
            Log.Warning($"No advert could be loaded: {fault.Message}");
            return null;
        }
    }

    /// <summary>Waits for a task. Returns whether it has succeeded within the time limit.</summary>
    private async Task<bool> Ends(Task work, float seconds)
    {
        var latest = Now + seconds;
        return await Waits.WaitUntil(() => work.IsCompleted || Now > latest, disposed) && work.IsCompletedSuccessfully;
    }
}
