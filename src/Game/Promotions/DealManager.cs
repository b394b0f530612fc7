using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Purchases;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

public static class DealEvents
{
    /// <summary>Raised when the player has closed the last deal of a <see cref="DealPass"/>, and when there was none to show.</summary>
    public static readonly Event OnDealsShown = new();
}

/// <summary>
/// Shows the merchant's deals one popup at a time. Popups that come later in the order of <see cref="Arrival"/> wait until the player has
/// closed the last one, but only seconds for deals that can't be loaded.
/// </summary>
public sealed class DealManager : PlayerManager<DealManager>
{
    private const string CLIENT_MAX_PROMOS_TO_SHOW = "CLIENT_MAX_PROMOS_TO_SHOW";

    /// <summary>The most seconds for which other popups and letters wait in the lobby until the deals have been loaded.</summary>
    private const float LONGEST_WAIT = 5;

    /// <summary>The most deals that the cart lists.</summary>
    private const int MOST = 4;

    /// <summary>The kinds of deals that have a popup of their own, in the order in which they are shown.</summary>
    private static readonly PanelType[] m_Special = [PanelType.ROLLING_OFFER, PanelType.BUY_1_OR_BUY_ALL, PanelType.LIMITED_AMOUNT];

    /// <summary>Held until the deals of the log-in have been loaded.</summary>
    private IDisposable? m_Loading;

    /// <summary>Held while deals are shown.</summary>
    private IDisposable? m_Showing;

    private Routine? m_Pass;
    private bool m_HasPromotions, m_HasPackages, m_HasBought;

    /// <summary>The IDs of the promotions on the last boards. Empty if these had closed when <see cref="ShowDeals"/> was last called.</summary>
    private IReadOnlyList<int> m_Hanging = [];

    /// <summary>
    /// Functions that make a deal from a promotion, or return null while it can't be shown. Each feature adds the kind that it shows.
    /// </summary>
    public Dictionary<PanelType, Func<PromotionMessageData, Deal?>> Kinds { get; } = [];

    /// <summary>Returns whether the player is where deals that they haven't asked for would disturb them, such as at the board game.</summary>
    public Func<bool> IsUnwelcome { private get; set; } = static () => false;

    internal DealReports Reports { get; } = new();

    /// <summary>Whether the deals of the log-in have been shown.</summary>
    public bool ShownOnStartup { get; private set; }

    /// <summary>Whether the deals of the log-in still wait for the store's prices.</summary>
    public bool AwaitsStore => !m_HasPackages;

    public bool ShowingDeals => m_Showing is not null;

    /// <summary>
    /// Whether the merchant sells to this player, and the player has reached the level from which bargains are shown on boards.
    /// </summary>
    public static bool IsOpen => !ShopManager.Instance.PaymentBlocked && IsOldEnough;

    /// <summary>
    /// The deals at the merchant's cart: first all <see cref="Bargains"/> as one deal, then the deals of special kinds, beginning with the
    /// one that ends first.
    /// </summary>
    public IReadOnlyList<Deal> Deals
    {
        get
        {
            var waiting = PromotionMessageManager.Instance.GetPromotionsByTrigger(PromotionTriggers.CART);
            List<Deal> deals = [.. m_Special.SelectMany(type => DealsOf(type).Concat(DealsOf(type, waiting))).OrderBy(static one => one.Deal.EndsAt)
                .ThenByDescending(static one => one.Promotion.Priority).Select(static one => one.Deal)];
            if (Bargains is [var first, ..] bargains)
            {
                var title = bargains.Count == 1 ? first.Title : Text.Key("TODAYS_DEALS");
                deals.Insert(0, new(title, first.Picture, bargains.Min(static bargain => bargain.EndsAt), () => ShowDeals(DealPass.Asked)));
            }
            return [.. deals.Take(MOST)];
        }
    }

    /// <summary>
    /// The packages that are sold on boards now: first the offers, then the promotions. Some of these don't open by themselves, but only at the
    /// cart.
    /// </summary>
    public IReadOnlyList<Bargain> Bargains => [.. Offers, .. BoardsAtCart];

    /// <summary>
    /// Whether a popup is open that stays after a purchase and shows its next deal itself. If it belongs to the deals of the log-in, the others
    /// then follow all the same.
    /// </summary>
    public static bool IsAtSpecialDeal => PopupManager.Instance.IsPopupOpen<BuyOneOrAllPopup>() || PopupManager.Instance.IsPopupOpen<LimitedOffersPopup>();

    private static IReadOnlyList<Bargain> Offers =>
        ShopManager.Instance.PaymentBlocked ? [] : [.. OfferManager.Instance.OfferDatas.Select(Bargain.Of).OfType<Bargain>()];

    private static IReadOnlyList<Bargain> Boards => BoardsOf(PromotionMessageManager.Instance.PromotionMessages);

    private static IReadOnlyList<Bargain> BoardsAtCart => BoardsOf(PromotionMessageManager.Instance.PromotionMessages
        .Concat(PromotionMessageManager.Instance.GetPromotionsByTrigger(PromotionTriggers.CART).Reverse()));

    private static IReadOnlyList<Bargain> BoardsOf(IEnumerable<PromotionMessageData> promotions) => !IsOpen ? [] :
    [
        .. promotions.Where(static promotion => promotion.PanelType is PanelType.DIRECT_PURCHASE or PanelType.BOTH)
            .Select(Bargain.Of).OfType<Bargain>().Take(DataPairManager.Instance.GetInt(CLIENT_MAX_PROMOS_TO_SHOW, 4)),
    ];

    private static bool IsOldEnough => UserManager.Instance.Information.Level >= DataPairManager.Instance.GetInt(PromotionSettings.LEVEL, 0);

    /// <summary>
    /// Shows deals one after the other, until the player buys something. What the player hasn't asked for waits for the lobby, and isn't shown
    /// at all if it <see cref="IsUnwelcome"/>.
    /// </summary>
    public void ShowDeals(DealPass pass)
    {
        if (!PopupManager.Instance.IsPopupOpen<DealPopup>()) m_Hanging = [];
        if (pass != DealPass.Asked && IsUnwelcome()) End();
        else if (IsAsked(pass)) Begin(pass);
        else PopupManager.Instance.EnqueuePopup(() => Begin(pass), Arrival.Deal);
    }

    /// <summary>Returns the most important deal of a kind that can be shown now; null if there is none.</summary>
    public Deal? BestOf(PanelType type) => DealsOf(type).Select(static one => one.Deal).FirstOrDefault();

    /// <summary>Whether there is anything to show now.</summary>
    public bool HasDeals(DealPass pass) => DealsOf(pass).Any();

    /// <summary>
    /// Reports that the cart shows the player when its deals end. Some of them would otherwise end earlier if they opened by themselves later.
    /// </summary>
    public static void ReportEnds()
    {
        foreach (var board in BoardsAtCart)
            if (board.Promotion is { Trigger.Length: > 0, Duration: > 0 } waiting) PromotionMessageManager.Instance.MarkPromoAsSeen(waiting);
    }

    /// <summary>Shows offers that have come after the deals of the log-in.</summary>
    public void ShowNewOffers()
    {
        if (ShownOnStartup && !ShowingDeals) ShowDeals(DealPass.Offers);
    }

    protected override void OnCreate()
    {
        HearAny(LoadEvents.OnGameDataRead, () => m_Loading ??= PopupManager.Instance.HoldQueue(Arrival.Deal));
        Hear(PromotionMessageEvents.OnPromotionsLoaded, NotePromotions);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, NotePackages);
        Hear(ShopEvents.OnShopInitializeFailed, GoOnWithoutStore);
        Hear(LoadEvents.OnMainFadeOutCompleted, LimitWait);
        Hear(GameEvents.OnRestart, StopRoutines);
        HearAny(ShopEvents.OnTransactionCompleted, () => m_HasBought |= !IsAtSpecialDeal);
    }

    protected override void OnDestroy()
    {
        m_Loading?.Dispose();
        m_Showing?.Dispose();
    }

    /// <summary>Returns the deals of a kind that can be shown now, the most important first.</summary>
    /// <param name="promotions">The promotions to choose from. Null for those that open by themselves.</param>
    private IEnumerable<(PromotionMessageData Promotion, Deal Deal)> DealsOf(PanelType type, IReadOnlyList<PromotionMessageData>? promotions = null)
    {
        if (ShopManager.Instance.PaymentBlocked || !Kinds.TryGetValue(type, out var make)) yield break;
        foreach (var promotion in promotions ?? PromotionMessageManager.Instance.PromotionMessages)
            if (promotion.PanelType == type && make(promotion) is { } deal) yield return (promotion, deal);
    }

    private static bool IsAsked(DealPass pass) => pass is DealPass.Asked or DealPass.Article;

    private void Begin(DealPass pass)
    {
        m_Pass?.Stop();
        m_HasBought = false;
        m_Showing ??= PopupManager.Instance.HoldQueue(Arrival.Announcement);
        var deals = DealsOf(pass).GetEnumerator();
        // This has to happen during the press. Later, the popup would be held back if it is the player's turn.
        if (IsAsked(pass) && deals.MoveNext()) deals.Current();
        m_Pass = Run(Show(deals, IsAsked(pass)));
    }

    /// <param name="isAsked">
    /// Whether the player has asked for the deals. The first one is then open already, and the others follow in the same scene, but not
    /// during the player's turn.
    /// </param>
    private IEnumerator Show(IEnumerator<Action> deals, bool isAsked)
    {
        var (running, scene) = (m_Pass, Stage.Current.Scenes.Current);
        if (isAsked) yield return new Until(IsFree);
        while (!m_HasBought && (!isAsked || Stage.Current.Scenes.Current == scene) && deals.MoveNext())
        {
            var (open, isOpen) = (deals.Current, isAsked);
            if (isAsked) open();
            else PopupManager.Instance.EnqueuePopup(Open, Arrival.Deal);
            yield return new Until(() => isOpen && IsFree());

            void Open()
            {
                if (m_Pass != running) return;
                isOpen = true;
                open();
            }
        }
        End();

        static bool IsFree() => PopupManager.Instance is { IsAPopupOpen: false, IsCalled: false };
    }

    /// <summary>
    /// Returns functions that open the deals of a pass. Until players have reached the level for deals, only messages and offers open.
    /// </summary>
    private IEnumerable<Action> DealsOf(DealPass pass)
    {
        if (pass == DealPass.Start && IsOldEnough)
            foreach (var type in m_Special)
                if (BestOf(type) is { } best) yield return best.Open;
        if (pass != DealPass.Offers)
        {
            foreach (var (_, message) in DealsOf(PanelType.MESSAGE_PROMO)) yield return message.Open;
            // After a purchase, the other boards still hang, so they open again only if there is a new one.
            if ((pass == DealPass.Asked ? BoardsAtCart : Boards) is [_, ..] boards
                && (pass != DealPass.Update || boards.Select(IdOf).Except(m_Hanging).Any())) yield return () => Open(boards);
        }
        if (pass == DealPass.Article) yield break;
        foreach (var offer in Offers) yield return () => DealPopup.Open([offer]);
    }

    private void Open(IReadOnlyList<Bargain> boards)
    {
        m_Hanging = [.. boards.Select(IdOf)];
        DealPopup.Open(boards);
    }

    private static int IdOf(Bargain board) => board.Promotion!.MessageId;

    private void End()
    {
        m_Pass?.Stop();
        m_Pass = null;
        m_Showing?.Dispose();
        m_Showing = null;
        ShownOnStartup = true;
        DealEvents.OnDealsShown.Raise();
    }

    /// <summary>Releases the other popups after some seconds. Deals that are loaded later still open by themselves.</summary>
    private async void LimitWait()
    {
        if (m_Loading is not { } hold) return;
        await Waits.WaitForSeconds(LONGEST_WAIT, DestroyToken);
        hold.Dispose();
    }

    private void NotePromotions()
    {
        m_HasPromotions = true;
        BeginFirstPass();
    }

    private void NotePackages()
    {
        m_HasPackages = true;
        BeginFirstPass();
    }

    /// <summary>
    /// Shows the deals of the log-in without packages if the server has no store. A store that is only away may still send their prices.
    /// </summary>
    private void GoOnWithoutStore()
    {
        if (PurchaseAndVerificationManager.Instance.IsStoreMissing) NotePackages();
    }

    private void BeginFirstPass()
    {
        if (m_Loading is not { } hold || !m_HasPromotions || !m_HasPackages) return;
        m_Loading = null;
        ShowDeals(DealPass.Start);
        hold.Dispose();
    }
}
