using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Promotions;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.GiftTrain;

public sealed class GiftTrainFeature : Feature
{
    public override void Begin()
    {
        var trains = RollingOffersManager.Instance;
        // If there are several trains, only the first of the active ones is advertised.
        DealManager.Instance.Kinds[PanelType.ROLLING_OFFER] = promotion =>
            trains.GetActiveController() is { } best && best.Promotion.MessageId == promotion.MessageId
            ? new Deal(best.Title, best.Offer.Look.Tile?.TextureUrl ?? "art/chain/engine", promotion.EndTime, () => trains.OpenPopup(best))
            { HasGift = best.Offer.FirstUnclaimed is { IsFree: true, ClaimWithAds: false } }
            : null;
        Destinations.Add("rolling_offer", () => trains.OpenPopup(), () => trains.GetActiveController() is not null);
    }

    public override IReadOnlyList<Exhibit> Exhibits => GiftTrainExhibits.All;
}
