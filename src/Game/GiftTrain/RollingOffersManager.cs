using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Promotions;
using Quillfern.Game.Ui;
using Quillfern.Protocol.GiftTrain;

namespace Quillfern.Game.GiftTrain;

public static class RollingOffersEvents
{
    /// <summary>A train has come or gone, or something has been taken of one.</summary>
    public static readonly Event OnTrainsChanged = new();
}

/// <summary>Knows the trains of gifts that stand at the village's station.</summary>
public sealed class RollingOffersManager : PlayerManager<RollingOffersManager>
{
    private readonly List<RollingOfferController> m_Controllers = [];
    private readonly Busy m_Asking = new();

    /// <summary>Trains of which the player can have something: first those with a load, and of them the one that leaves first.</summary>
    public IReadOnlyList<RollingOfferController> GetActiveControllers() =>
        [.. m_Controllers.Where(static train => train.IsActive).OrderBy(static train => train.Offer.Unclaimed == 0)
            .ThenBy(static train => train.Promotion.EndTime)];

    public RollingOfferController? GetActiveController() => GetActiveControllers().FirstOrDefault();

    /// <summary>Shows a train to the player, as a rule the first; or says that there is none.</summary>
    public void OpenPopup(RollingOfferController? train = null)
    {
        if ((train ?? GetActiveController()) is { } shown) PopupManager.Instance.Show(new TrainVisit(shown));
        else PopupManager.Instance.ShowMessage(Text.Key("GIFT_TRAIN"), Text.Key("TRAIN_TOMORROW"));
    }

    protected override void OnCreate()
    {
        Hear(PromotionMessageEvents.OnPromotionMessageAmountChanged, UpdateTrains);
        Hear(TimeEvents.OnSecondPassed, FollowClock);
        // Of what was bought they come beside the answer to the payment.
        ExternalCommunicationManager.Instance.Listen<OfferClaimed>(claimed =>
            Find(train => train.Offer.RollingOfferId == claimed.RollingOfferId)?.Apply(claimed));
        ExternalCommunicationManager.Instance.Listen<BonusMeterProgress>(told => Find(train => train.Promotion.MessageId == told.PromotionId)?.Apply(told));
    }

    private RollingOfferController? Find(Predicate<RollingOfferController> isIt) => m_Controllers.Find(isIt);

    /// <summary>A train that isn't told any more runs to its end all the same.</summary>
    private void UpdateTrains()
    {
        foreach (var promotion in PromotionMessageManager.Instance.PromotionMessages)
        {
            if (promotion.RollingOffer is not { } offer) continue;
            if (Find(train => train.Offer.RollingOfferId == offer.RollingOfferId) is { } known) known.Promotion = promotion;
            else m_Controllers.Add(new(promotion));
        }
        RollingOffersEvents.OnTrainsChanged.Raise();
    }

    /// <summary>
    /// Asks for the next train when one has left. The game's clock may run ahead, and each answer sets it right: the old train then still stands
    /// there, and the server is asked again when it leaves. So it is when there was no answer.
    /// </summary>
    private async void FollowClock()
    {
        if (m_Asking.IsOn || m_Controllers.TrueForAll(static train => train.SecondsLeft >= 0)) return;
        RollingOffersEvents.OnTrainsChanged.Raise();
        var isAnswered = await m_Asking.During(PromotionMessageManager.Instance.Refresh);
        if (isAnswered && !IsDestroyed && m_Controllers.RemoveAll(static train => train.SecondsLeft < 0) > 0) RollingOffersEvents.OnTrainsChanged.Raise();
    }
}
