using System.Text.Json;
using System.Text.Json.Serialization;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Login.Consent;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Adverts;

/// <summary>For what an advert can be watched.</summary>
public enum AdPlacement
{
    DailyMission,
    RollingOffer,
    Calendar,
}

/// <summary>
/// Adverts that a player watches for a reward. It only shows them: who offers one asks the server for the reward when it has been watched to its
/// end. Where there is no service nothing is ever offered.
/// </summary>
public sealed class AdsController : PlayerManager<AdsController>
{
    private static readonly JsonSerializerOptions m_Reading = new() { PropertyNameCaseInsensitive = true };

    private static readonly AdUnit[] m_Units =
    [
        .. from type in new[] { AdType.Rewarded, AdType.Interstitial } from order in Enumerable.Range(1, 5) select new AdUnit($"{type}-{order}".ToLowerInvariant(), type, order, 6 - order),
    ];

    private AdsSettings m_Settings = new();
    private OrvaneAdsManager? m_Adverts;
    private bool m_ShowingAds;

    private sealed record AdsSettings
    {
        public bool AllowAds { get; init; } = true;

        /// <summary>By the names of the placements; what isn't named is on, for everybody.</summary>
        [JsonPropertyName("AdsSettings")]
        public Dictionary<string, bool>? Switches { get; init; }
        public Dictionary<string, int>? AdsAvailabilityPercentage { get; init; }
    }

    /// <summary>The service; null where there is none, as on a desktop.</summary>
    public static IAdsSdk? Service { get; set; }

    public bool HasAds(AdPlacement placement) => m_Adverts is { HasAd: true } && !m_ShowingAds && IsAllowed($"{placement}");

    /// <summary>True when it has been watched to its end. One at a time; the game doesn't take the pause for a sleep.</summary>
    public async Task<bool> ShowAdAsync(AdPlacement placement)
    {
        if (!HasAds(placement) || m_Adverts is not { } adverts) return false;
        (m_ShowingAds, ApplicationManager.Instance.PurchaseMode) = (true, true);
        var isWatched = await adverts.ShowAdAsync($"{placement}");
        (m_ShowingAds, ApplicationManager.Instance.PurchaseMode) = (false, false);
        if (isWatched) AnalyticsManager.Instance.SendAnalytics(new GameAnalyticsEvent("kafka.ad_watched").AddParam("ad_placement", $"{placement}"));
        return isWatched;
    }

    protected override void OnCreate() => GameEvents.OnLoginSuccessful += Begin;
    protected override void OnDestroy() => GameEvents.OnLoginSuccessful -= Begin;

    private void Begin()
    {
        if (Service is not { } service || m_Adverts is not null) return;
        m_Settings = Read(DataPairManager.Instance.GetString("ADS_SETTINGS", removeBackslash: true));
        if (!m_Settings.AllowAds) return;
        m_Adverts = new(service, m_Units, DestroyToken);
        _ = m_Adverts.Run(ConsentManager.Instance.Choice.GoogleAdsServices);
    }

    private bool IsAllowed(string placement) => m_Settings.Switches?.GetValueOrDefault(placement, true) != false
        && FeatureRollOut.IsFeatureEnabledForUser(m_Settings.AdsAvailabilityPercentage?.GetValueOrDefault(placement, 100) ?? 100);

    private static AdsSettings Read(string text)
    {
        if (text.Length == 0) return new();
        try
        {
            return JsonSerializer.Deserialize<AdsSettings>(text, m_Reading) ?? new();
        }
        catch (JsonException fault)
        {
            Log.Warning($"The settings of adverts can't be read: {fault.Message}");
            return new();
        }
    }
}
