using Quillfern.Engine.Gallery;
using Quillfern.Game.Promotions;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.GiftTrain;

/// <summary>Trains with gifts. The player empties the front wagon, and the next one rolls up; some wagons cost something.</summary>
public sealed class GiftTrainFeature : Feature
{
    public override void Begin()
    {
        var trains = RollingOffersManager.Instance;
        DealManager.Instance.Kinds[PanelType.ROLLING_OFFER] = promotion =>
            trains.GetActiveControllers().FirstOrDefault(train => train.Promotion.MessageId == promotion.MessageId) is { } train
            ? new Deal(train.Title, train.Offer.Look.Tile?.TextureUrl ?? "art/chain/engine", promotion.EndTime, () => trains.OpenPopup(train))
            { HasGift = train.Offer.FirstUnclaimed is { IsFree: true, ClaimWithAds: false } }
            : null;
        Destinations.Add(Announcement.GIFT_TRAIN, () => trains.OpenPopup(), () => trains.GetActiveController() is not null);
    }

    public override IReadOnlyList<Exhibit> Exhibits => GiftTrainExhibits.All;
}
