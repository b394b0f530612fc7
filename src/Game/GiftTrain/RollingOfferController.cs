using Quillfern.Engine.Ui;
using Quillfern.Game.Adverts;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftTrain;

/// <summary>A train with gifts and goods in its wagons. Knows what is left on the train, and requests the loads from the server.</summary>
public sealed class RollingOfferController(PromotionMessageData promotion)
{
    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(12);

    /// <summary>The train as the server last described it. Wagons that the player has unloaded since are marked as claimed.</summary>
    public PromotionMessageData Promotion { get; internal set; } = promotion;

    public RollingOfferData Offer => Promotion.RollingOffer!;
    public Text Title => Text.Key(Offer.Look.TitleKey is { Length: > 0 } own ? own : "GIFT_TRAIN");

    /// <summary>Seconds until the train leaves. At 0 the train is still there; below 0 it has left.</summary>
    public long SecondsLeft => Promotion.EndTime - Now;

    /// <summary>Whether the train is at the station, and the player can get something from it.</summary>
    public bool IsActive => Now > Promotion.StartTime && SecondsLeft >= 0 && !Offer.IsOver && !(IsAdRollingOffer && !HasAdvert);

    /// <summary>Whether the player has to watch an advert for every wagon.</summary>
    public bool IsAdRollingOffer => Offer.Offers.All(static wagon => wagon.ClaimWithAds);

    public static bool HasAdvert => AdsController.Instance.HasAds(AdPlacement.RollingOffer);

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Gets the load of the wagon whose turn it is: as a gift, for an advert, or from the merchant.</summary>
    /// <param name="withAdvert">Whether the button has announced an advert.</param>
    /// <returns>
    /// The rewards that still have to fly, or null if the wagon has kept its load. Empty after a purchase, since the merchant has already
    /// shown everything.
    /// </returns>
    public async Task<IReadOnlyList<Reward>?> ClaimOffer(OfferData wagon, bool withAdvert)
    {
        if (!wagon.IsFree) return await Buy(wagon) ? [] : null;
        if (withAdvert && !await AdsController.Instance.ShowAdAsync(AdPlacement.RollingOffer)) return null;
        var reply = await ExternalCommunicationManager.Instance.Ask(
            new ClaimOffer { RollingOfferId = Offer.RollingOfferId, ClaimWithAds = withAdvert }, m_Limit);
        if (!reply.IsResult(out var claimed) || !claimed.Success)
        {
            // The server knows what is really left on the train, so the train is fetched again.
            if (reply.IsAnswered) await PromotionMessageManager.Instance.Refresh();
            return null;
        }
        IReadOnlyList<Reward> rewards = [.. claimed.Rewards.Select(static prize => Reward.Of(prize, default))];
        Empty(Offer.Offers.FirstOrDefault(one => one.Index == claimed.Index));
        return rewards;
    }

    /// <summary>Claims the gift for which the player has enough tickets.</summary>
    /// <returns>The gifts; null if the claim failed.</returns>
    public async Task<IReadOnlyList<Prize>?> ClaimBonusMeterTarget()
    {
        var claiming = ExternalCommunicationManager.Instance.Ask(new ClaimBonusMeterTarget { PromotionId = Promotion.MessageId }, m_Limit);
        PopupManager.Instance.ShowAwaited(claiming);
        var reply = await claiming;
        if (!reply.IsResult(out var claimed)) return null;
        var meter = Offer.BonusMeter;
        // Some servers leave the meter at its last gift.
        if (claimed.Success && claimed.CurrentBonusMeterLevel == meter.CurrentBonusMeterLevel) meter.Current?.Claimed = true;
        (meter.CurrentProgress, meter.CurrentBonusMeterLevel) = (claimed.CurrentProgress, claimed.CurrentBonusMeterLevel);
        return claimed.Success ? claimed.Rewards : null;
    }

    /// <summary>Records that the player has got the load of a wagon.</summary>
    internal void Empty(OfferData? wagon)
    {
        wagon?.Claimed = true;
        RollingOffersEvents.OnTrainsChanged.Raise();
    }

    internal void Apply(BonusMeterProgress data)
    {
        Offer.BonusMeter.CurrentProgress = data.CurrentProgress;
        RollingOffersEvents.OnTrainsChanged.Raise();
    }

    private static async Task<bool> Buy(OfferData wagon)
    {
        var shop = ShopManager.Instance;
        return await shop.Call(() => shop.GetProductByPackageId(wagon.PackageId) is not null)
            && await shop.PurchaseProduct(shop.GetProductByPackageId(wagon.PackageId)!, "rolling_offer");
    }
}
