using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Adverts;

/// <summary>
/// Keeps adverts ready, asking one unit after the other: first those that have failed least, among them those that pay best. A unit without any
/// rests longer each time.
/// </summary>
public sealed class OrvaneAdsManager(IAdsSdk sdk, IReadOnlyList<AdUnit> units, CancellationToken disposed)
{
    private const float PAUSE = 5;
    private const float LONGEST_START = 30;
    private const float LONGEST_LOAD = 60;

    private readonly State[] m_Units = [.. units.Select(static unit => new State(unit))];

    private sealed class State(AdUnit unit)
    {
        public AdUnit Unit => unit;

        /// <summary>Null while none is ready.</summary>
        public double? Revenue { get; set; }
        public int RetryAttempts { get; set; }
        public double RestsUntil { get; set; }
    }

    public bool HasAd => Array.Exists(m_Units, static unit => unit.Revenue is not null);

    private static double Now => Stage.Current.Time.Real;

    /// <summary>Starts the service and goes on as long as the player is here. One that doesn't start in time has no adverts.</summary>
    public async Task Run(bool hasConsent)
    {
        if (!await Ends(sdk.Start(), LONGEST_START)) return;
        sdk.SetHasUserConsent(hasConsent);
        while (!disposed.IsCancellationRequested)
        {
            if (Next() is { } next) await Load(next);
            else if (!await Waits.WaitForSeconds(PAUSE, disposed)) return;
        }
    }

    /// <summary>Shows the one that pays best. False when there is none, or it wasn't watched to its end.</summary>
    public async Task<bool> ShowAdAsync(string placement)
    {
        if (m_Units.Where(static unit => unit.Revenue is not null).MaxBy(static unit => unit.Revenue) is not { } best) return false;
        best.Revenue = null;
        try
        {
            return await sdk.Show(best.Unit, placement);
        }
        catch (Exception fault)
        {
            Log.Warning($"An advert couldn't be shown: {fault.Message}");
            return false;
        }
    }

    private State? Next() => m_Units.Where(static unit => unit.Revenue is null && unit.Unit.Id.Length > 0).Where(static unit => unit.RestsUntil <= Now)
        .OrderBy(static unit => unit.RetryAttempts).ThenByDescending(static unit => unit.Unit.Order).FirstOrDefault();

    private async Task Load(State unit)
    {
        var loading = Guarded(unit.Unit);
        var revenue = await Ends(loading, LONGEST_LOAD) ? await loading : null;
        if (disposed.IsCancellationRequested) return;
        if (revenue is null)
        {
            unit.RestsUntil = Now + unit.Unit.DurationBetweenRetry * ++unit.RetryAttempts;
            return;
        }
        (unit.Revenue, unit.RetryAttempts) = (revenue, 0);
    }

    private async Task<double?> Guarded(AdUnit unit)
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

    /// <summary>Whether it has ended well, in time.</summary>
    private async Task<bool> Ends(Task work, float seconds)
    {
        var latest = Now + seconds;
        return await Waits.WaitUntil(() => work.IsCompleted || Now > latest, disposed) && work.IsCompletedSuccessfully;
    }
}
