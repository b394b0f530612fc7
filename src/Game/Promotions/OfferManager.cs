using Quillfern.Engine;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions;

/// <summary>
/// Asks the server for offers, in the lobby and when the player has too little for something, and keeps each offer until it ends or is
/// bought.
/// </summary>
public sealed class OfferManager : PlayerManager<OfferManager>
{
    private const float CHECK_FOR_OFFER_COOLDOWN = 60;

    private readonly List<OfferData> m_Offers = [];
    private Seconds? m_Cooldown;
    private bool m_HasStarted;

    /// <summary>Whether the next offer opens by itself, because the player has returned to the lobby.</summary>
    private bool m_ShowsNext;

    public IReadOnlyList<OfferData> OfferDatas => m_Offers;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    protected override void OnCreate()
    {
        // A server may have an offer for the player at the log-in, without being asked.
        Hear(LoadEvents.OnGameDataRead, data => Add(HttpRecord.Read<OffersChecked>(data.All).Offer));
        // The first lobby has been loaded before this event, so the first check follows the first table.
        Hear(LoadEvents.OnMainFadeOutCompleted, () => m_HasStarted = true);
        Hear(Stage.Current.Scenes.Loaded, CheckInLobby);
        Hear(PopupEvents.OnPopupOpened, CheckWithMerchant);
        Hear(ShopEvents.OnTransactionCompleted, NoteSale);
        Hear(TimeEvents.OnSecondPassed, DropOld);
    }

    private void CheckInLobby(string scene)
    {
        if (scene != SceneNames.MAIN_SCENE || !m_HasStarted) return;
        m_ShowsNext = true;
        CheckForOffers();
    }

    /// <summary>Asks the server for an offer, at most once a minute.</summary>
    private async void CheckForOffers()
    {
        if (m_Cooldown?.IsOver() == false || !ShopManager.Instance.IsShopReady || ShopManager.Instance.PaymentBlocked) return;
        m_Cooldown = new Seconds(CHECK_FOR_OFFER_COOLDOWN);
        var reply = await ExternalCommunicationManager.Instance.Ask(new CheckForOffers());
        if (IsDestroyed || !reply.IsResult(out var data) || !Add(data.Offer)) return;
        if (m_ShowsNext) DealManager.Instance.ShowNewOffers();
        m_ShowsNext = false;
    }

    /// <summary>Adds an offer, unless it is over or already known.</summary>
    private bool Add(OfferData? offer)
    {
        if (offer is null || offer.EndTime <= Now || m_Offers.Exists(known => known.PackageId == offer.PackageId)) return false;
        m_Offers.Add(offer);
        Publish();
        return true;
    }

    /// <summary>Asks for an offer when the merchant offers packs to a player who has too little.</summary>
    private void CheckWithMerchant(BasePopup popup)
    {
        if (popup is OutOfCurrencyPopup) CheckForOffers();
    }

    private void NoteSale(PaymentLogged delivery)
    {
        if (m_Offers.RemoveAll(offer => offer.PackageId == delivery.PackageId) > 0) Publish();
    }

    /// <summary>Drops offers that are over. One that the player is paying for stays until the purchase has ended.</summary>
    private void DropOld()
    {
        if (m_Offers.Count > 0 && !ShopManager.Instance.PurchaseInProgress && m_Offers.RemoveAll(static offer => offer.EndTime <= Now) > 0) Publish();
    }

    private void Publish()
    {
        var shelves = ShopManager.Instance.Offers;
        shelves.Clear();
        foreach (var offer in m_Offers) shelves[offer.PackageId] = offer;
        ShopEvents.OnOffersChanged.Raise();
    }
}
