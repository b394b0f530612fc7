using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Promotions.Boards;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Clock;

namespace Quillfern.Game.Promotions;

/// <summary>Reports to the server which deals the player sees, and which they press.</summary>
internal sealed class DealReports
{
    /// <summary>How often the player has seen each package since the game was started.</summary>
    private readonly Dictionary<int, int> m_Impressions = [];

    public void Show(Bargain bargain, int place)
    {
        m_Impressions[bargain.Product.PackageId] = m_Impressions.GetValueOrDefault(bargain.Product.PackageId) + 1;
        Report(bargain, "Show", place);
    }

    public void Click(Bargain bargain, int place) => Report(bargain, "Click", place);

    private void Report(Bargain bargain, string action, int place) => APIManager.Instance.ReportAPIAction(APIActionList.DEAL_EVENT, new DealEvent(
        bargain.Product.Package, bargain.Promotion is null ? "OfferPopup" : nameof(DealPopup), bargain.Promotion?.Title ?? bargain.Product.Package.Name,
        bargain.Promotion is { } promotion
            ? $"{promotion.PanelType}" : "Offer", action, bargain.EndsAt - TimeManager.Instance.GetLongServerTimeSeconds(), place,
        m_Impressions.GetValueOrDefault(bargain.Product.PackageId), bargain.Promotion is not null && Bargain.OwnPictureOf(bargain.Promotion) is not null));
}
