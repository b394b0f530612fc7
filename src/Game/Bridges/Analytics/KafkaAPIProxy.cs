using Quillfern.GameBase.Bridges;

namespace Quillfern.Game.Bridges.Analytics;

/// <summary>Reports to the game server which offers players see and press.</summary>
public sealed class KafkaAPIProxy : IAPIProxy
{
    public IReadOnlyCollection<string> InterestedActions { get; } = [APIActionList.DEAL_EVENT];

    public void Start() { }

    public void ReportAction(string action, object?[] arguments)
    {
        if (arguments is [DealEvent deal, ..]) AnalyticsManager.Instance.SendAnalytics(Describe(deal), immediately: true);
    }

    private static GameAnalyticsEvent Describe(DealEvent deal) => new GameAnalyticsEvent("kafka.client_promo_message")
        .AddParam("product_id", $"{deal.Package.PackageId}")
        .AddParam("promo_flow", deal.Flow)
        .AddParam("promo_name", deal.Name)
        .AddParam("promo_type", deal.Type)
        .AddParam("price_point", deal.Package.PriceInCents / 100m)
        .AddParam("promo_action", deal.Action)
        .AddParam("package_name", deal.Package.Name)
        .AddParam("promo_time_left_sec", deal.TimeLeft)
        .AddParam("promo_order", deal.Order)
        .AddParam("impressions_in_session", deal.Impressions)
        .AddParam("using_localization", deal.HasOwnPictures ? 1 : 0);
}
