using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.GiftTrain;

public static class RollingOffersEvents
{
    /// <summary>
    /// Raised when a train may have come or gone, and when the player has taken something from a train or gained tickets.
    /// </summary>
    public static readonly Event OnTrainsChanged = new();
}

/// <summary>Manages the trains of gifts at the village's station.</summary>
public sealed class RollingOffersManager : PlayerManager<RollingOffersManager>
{
    private readonly List<RollingOfferController> m_Controllers = [];
    private readonly Busy m_Asking = new();

    /// <summary>
    /// Returns the trains from which the player can get something. Trains whose wagons are all empty come last: there, only a gift for
    /// tickets is left. Otherwise the trains are sorted by the time at which they leave.
    /// </summary>
    public IReadOnlyList<RollingOfferController> GetActiveControllers() =>
        [.. m_Controllers.Where(static train => train.IsActive).OrderBy(static train => train.Offer.Unclaimed == 0)
            .ThenBy(static train => train.Promotion.EndTime)];

    public RollingOfferController? GetActiveController() => GetActiveControllers().FirstOrDefault();

    /// <summary>
    /// Shows a train, by default the first active one. If no train is active, a message says that the next one comes tomorrow.
    /// </summary>
    public void OpenPopup(RollingOfferController? train = null)
    {
        if ((train ?? GetActiveController()) is { } shown) PopupManager.Instance.Show(new TrainVisit(shown));
        else PopupManager.Instance.ShowMessage(Text.Key("GIFT_TRAIN"), Text.Key("ROLLING_OFFERS_UNAVAILABLE_MESSAGE"));
    }

    protected override void OnCreate()
    {
        Hear(PromotionMessageEvents.OnPromotionMessageAmountChanged, UpdateTrains);
        Hear(TimeEvents.OnSecondPassed, FollowClock);
        Hear(ShopEvents.OnTransactionCompleted, EmptySold);
        ExternalCommunicationManager.Instance.Listen<BonusMeterProgress>(data => Find(train => train.Promotion.MessageId == data.PromotionId)?.Apply(data));
    }

    private RollingOfferController? Find(Predicate<RollingOfferController> isIt) => m_Controllers.Find(isIt);

    /// <summary>
    /// Updates the known trains and adds new ones, even if they come later. A train that the server no longer lists stays until its time is
    /// over.
    /// </summary>
    private void UpdateTrains()
    {
        foreach (var promotion in PromotionMessageManager.Instance.Trains)
        {
            if (Find(train => train.Offer.RollingOfferId == promotion.RollingOffer!.RollingOfferId) is { } known) known.Promotion = promotion;
            else if (new RollingOfferController(promotion) is { SecondsLeft: >= 0 } train) m_Controllers.Add(train);
        }
        RollingOffersEvents.OnTrainsChanged.Raise();
    }

    /// <summary>
    /// Empties the wagon whose goods the player has bought. Then fetches the trains again, since the wagon may have brought tickets. After a
    /// purchase among the deals of the log-in, the merchant shows his other deals.
    /// </summary>
    private void EmptySold(PaymentLogged delivery)
    {
        if (Find(train => train.Offer.Offers.Any(wagon => wagon.PackageId == delivery.PackageId)) is null) return;
        if (Find(train => train.IsActive && train.Offer.FirstUnclaimed?.PackageId == delivery.PackageId) is { } sold) sold.Empty(sold.Offer.FirstUnclaimed);
        _ = DealManager.Instance.ShownOnStartup ? PromotionMessageManager.Instance.Refresh() : PromotionMessageManager.Instance.RefreshAndShow();
    }

    /// <summary>
    /// Fetches the next train when one has left. If the game's clock was ahead, the server's answer corrects the clock, and the old train
    /// is still there. In that case the game asks again when that train leaves. It also asks again if there was no answer.
    /// </summary>
    private async void FollowClock()
    {
        if (m_Asking.IsOn || m_Controllers.TrueForAll(static train => train.SecondsLeft >= 0)) return;
        RollingOffersEvents.OnTrainsChanged.Raise();
        var isAnswered = await m_Asking.During(PromotionMessageManager.Instance.Refresh);
        if (isAnswered && !IsDestroyed && m_Controllers.RemoveAll(static train => train.SecondsLeft < 0) > 0) RollingOffersEvents.OnTrainsChanged.Raise();
    }
}
