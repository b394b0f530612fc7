using System.Globalization;
using Quillfern.Game.Bridges.Analytics;
using Quillfern.GameBase.Bridges;

namespace Quillfern.Game.Adverts;

/// <summary>Reports the revenue of an advert to the services that count it.</summary>
internal static class AdRevenue
{
    private const string SERVICE = "ApplovinMax";
    private const string CURRENCY = "USD";

    public static void Report(WatchedAd watched, AdPlacement placement)
    {
        APIManager.Instance.ReportAPIAction(APIActionList.FIREBASE_LOG_EVENT, "ad_impression", new Dictionary<string, string>
        {
            ["ad_platform"] = SERVICE,
            ["ad_source"] = watched.Ad.Network,
            ["ad_unit_name"] = watched.UnitId,
            ["ad_format"] = "RewardedVideo",
            ["currency"] = CURRENCY,
            ["value"] = watched.Ad.Revenue.ToString(CultureInfo.InvariantCulture),
        });
        APIManager.Instance.ReportAPIAction(APIActionList.APPS_FLYER_LOG_REVENUE, watched.Ad.Revenue, new Dictionary<string, string>
        {
            ["ad_unit"] = watched.UnitId,
            ["ad_type"] = "RewardedVideo",
            ["placement"] = $"{placement}",
        });
        AnalyticsManager.Instance.SendAnalytics(new GameAnalyticsEvent("kafka.ad_watched")
            .AddParam("ad_placement", $"{placement}")
            .AddParam("ad_revenue", watched.Ad.Revenue));
    }
}
