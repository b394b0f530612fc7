using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Lobby;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>
/// Shows the merchant's deals. In the lobby they open by themselves, one popup at a time. Popups that come later in the order of
/// <see cref="Arrival"/> wait until all deals have been seen, but only seconds for deals that can't be loaded.
/// </summary>
public sealed class DealManager : PlayerManager<DealManager>
{
    private const string MIN_LEVEL_SHOW_DEALS = "MIN_LEVEL_SHOW_DEALS";
    private const string CLIENT_MAX_PROMOS_TO_SHOW = "CLIENT_MAX_PROMOS_TO_SHOW";
    private const string DEALS_SHOWN = "DEALS_SHOWN", OFFERS_SHOWN = "OFFERS_SHOWN";

    /// <summary>The most seconds for which other popups and letters wait in the lobby until the deals have been loaded.</summary>
    private const float LONGEST_WAIT = 5;

    /// <summary>
    /// The key of a saved list: the ids of all current promotions that have already opened by themselves, today or earlier.
    /// </summary>
    private const string DEALS_MET = "DEALS_MET";

    /// <summary>The most deals that the cart lists.</summary>
    private const int MOST = 4;

    /// <summary>The kinds of deals that the merchant lists one by one. Each deal has a popup of its own.</summary>
    private static readonly PanelType[] m_Special = [PanelType.ROLLING_OFFER, PanelType.BUY_1_OR_BUY_ALL, PanelType.LIMITED_AMOUNT];

    private IDisposable? m_Hold;
    private bool m_HasPromotions, m_HasPackages;
    private int m_Pass;

    /// <summary>
    /// Functions that make a deal from a promotion, or return null while it can't be shown. Each feature adds the kind that it shows.
    /// </summary>
    public Dictionary<PanelType, Func<PromotionMessageData, Deal?>> Kinds { get; } = [];

    /// <summary>
    /// Asked before a deal opens by itself. Returns a function that opens something else in its place, or null for the deal itself. In both
    /// cases, the deal counts as shown today.
    /// </summary>
    public Func<Action?>? Instead { get; set; }

    internal DealReports Reports { get; } = new();

    /// <summary>
    /// Whether the merchant sells to this player, and the player has reached the level from which bargains are shown on boards.
    /// </summary>
    public static bool IsOpen => !ShopManager.Instance.PaymentBlocked && IsOldEnough;

    /// <summary>
    /// The merchant's current deals: first all <see cref="Bargains"/> as one deal, then the deals of special kinds, beginning with the one that
    /// ends first.
    /// </summary>
    public IReadOnlyList<Deal> Deals
    {
        get
        {
            List<Deal> deals = [.. m_Special.SelectMany(DealsOf).OrderBy(static one => one.Deal.EndsAt)
                .ThenByDescending(static one => one.Promotion.Priority).Select(static one => one.Deal)];
            if (Bargains is [var first, ..] bargains)
            {
                var title = bargains.Count == 1 ? first.Title : Text.Key("TODAYS_DEALS");
                deals.Insert(0, new(title, first.Picture, bargains.Min(static bargain => bargain.EndsAt), () => DealPopup.Open(bargains)));
            }
            return [.. deals.Take(MOST)];
        }
    }

    /// <summary>The packages that <see cref="DealPopup"/> sells now: first the offers, then the promotions.</summary>
    public IReadOnlyList<Bargain> Bargains => [.. Offers, .. Boards];

    private static IEnumerable<Bargain> Offers => !IsOpen ? [] : OfferManager.Instance.OfferDatas.Select(Bargain.Of).OfType<Bargain>();

    private static IReadOnlyList<Bargain> Boards => !IsOpen ? [] :
    [
        .. PromotionMessageManager.Instance.PromotionMessages.Where(static promotion => promotion.PanelType is PanelType.DIRECT_PURCHASE or PanelType.BOTH)
            .Select(Bargain.Of).OfType<Bargain>().Take(DataPairManager.Instance.GetInt(CLIENT_MAX_PROMOS_TO_SHOW, 4)),
    ];

    private static bool IsOldEnough => UserManager.Instance.Information.Level >= DataPairManager.Instance.GetInt(MIN_LEVEL_SHOW_DEALS, 0);

    /// <summary>Opens today's remaining deals one after the other, until the player buys something.</summary>
    public void ShowDeals() => Enqueue(++m_Pass);

    /// <summary>
    /// Opens the offers that the server has made to this player, each once a day. They help players who have run out of chips or board money,
    /// so none opens until the player has been at a table today.
    /// </summary>
    public void ShowOffers() => PopupManager.Instance.Enqueue(
        static () =>
        {
            if (Morning.Instance.IsOn) return;
            Bargain[] offers = [.. Offers.Where(static offer => Cooldowns.TryTakeToday(OFFERS_SHOWN, $"{offer.Product.PackageId}"))];
            if (offers.Length > 0) DealPopup.Open(offers);
        },
        Arrival.Deal);

    /// <summary>Opens the first of <see cref="Deals"/> or, if there are none, the shop.</summary>
    public void Open()
    {
        if (Deals is [var first, ..]) first.Open();
        else PopupManager.Instance.Show(new ShopVisit());
    }

    protected override void OnCreate()
    {
        HearAny(LoadEvents.OnGameDataRead, Begin);
        Hear(PromotionMessageEvents.OnPromotionsLoaded, NotePromotions);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, NotePackages);
        Hear(ShopEvents.OnShopInitializeFailed, NotePackages);
        Hear(LoadEvents.OnMainFadeOutCompleted, LimitWait);
        HearAny(ShopEvents.OnTransactionCompleted, EndPass);
    }

    protected override void OnDestroy()
    {
        m_Hold?.Dispose();
    }

    /// <summary>Returns the deals of a kind that can be shown now, the most important first.</summary>
    private IEnumerable<(PromotionMessageData Promotion, Deal Deal)> DealsOf(PanelType type)
    {
        if (ShopManager.Instance.PaymentBlocked || !Kinds.TryGetValue(type, out var make)) yield break;
        foreach (var promotion in PromotionMessageManager.Instance.PromotionMessages)
            if (promotion.PanelType == type && make(promotion) is { } deal) yield return (promotion, deal);
    }

    private void Enqueue(int pass) => PopupManager.Instance.Enqueue(() => ShowNext(pass), Arrival.Deal);

    private void ShowNext(int pass)
    {
        if (pass != m_Pass || NextNew() is not { } open) return;
        Enqueue(pass);
        open();
    }

    /// <summary>
    /// Returns the function that opens the next deal, or null if there is none left today, or if enough deals have opened today. Deals that
    /// have never opened by themselves come first, then the most important ones, then those that end first. All boards open together. Of
    /// each special kind, only the most important deal opens. Until players have reached the level for deals, only messages open.
    /// </summary>
    private Action? NextNew()
    {
        if (Cooldowns.CountToday(DEALS_SHOWN) >= PromotionMessageManager.Instance.MostByThemselves) return null;
        var met = SaveAndLoadProxy.Instance.Load(DEALS_MET).Split(' ').ToHashSet();
        var deals = m_Special.Where(static _ => IsOldEnough).SelectMany(type => DealsOf(type).Take(1)).Concat(DealsOf(PanelType.MESSAGE_PROMO))
            .Select(static one => (Promotions: (PromotionMessageData[])[one.Promotion], one.Deal.Open));
        if (Boards is [_, ..] boards) deals = deals.Append(([.. boards.Select(static board => board.Promotion!)], () => DealPopup.Open(boards)));
        foreach (var (promotions, open) in deals.OrderBy(one => one.Promotions.All(HasCome))
            .ThenByDescending(static one => one.Promotions.Max(static promotion => promotion.Priority))
            .ThenBy(static one => one.Promotions.Min(static promotion => promotion.End)))
        {
            if (!TryTake(promotions)) continue;
            if (Instead?.Invoke() is { } other) return other;
            var known = PromotionMessageManager.Instance.PromotionMessages.Where(HasCome).Concat(promotions)
                .Select(static promotion => $"{promotion.MessageId}");
            SaveAndLoadProxy.Instance.Save(DEALS_MET, string.Join(' ', known.Distinct()));
            return open;
        }
        return null;

        bool HasCome(PromotionMessageData promotion) => met.Contains($"{promotion.MessageId}");
    }

    /// <summary>Marks promotions as shown today. Returns false if all of them were shown today before.</summary>
    private static bool TryTake(IEnumerable<PromotionMessageData> promotions) =>
        promotions.Count(static promotion => Cooldowns.TryTakeToday(DEALS_SHOWN, $"{promotion.MessageId}")) > 0;

    private void Begin()
    {
        if (!ShopManager.Instance.PaymentBlocked) m_Hold ??= PopupManager.Instance.HoldQueue(Arrival.Deal);
    }

    /// <summary>Releases the other popups after some seconds. Deals that are loaded later still open by themselves.</summary>
    private async void LimitWait()
    {
        if (m_Hold is not { } hold) return;
        await Waits.WaitForSeconds(LONGEST_WAIT, DestroyToken);
        hold.Dispose();
    }

    private void NotePromotions()
    {
        m_HasPromotions = true;
        BeginPass();
    }

    private void NotePackages()
    {
        m_HasPackages = true;
        BeginPass();
    }

    private async void BeginPass()
    {
        if (m_Hold is not { } hold || !m_HasPromotions || !m_HasPackages) return;
        m_Hold = null;
        await OfferManager.Instance.CheckForOffers();
        if (!IsDestroyed)
        {
            ShowOffers();
            ShowDeals();
        }
        hold.Dispose();
    }

    private void EndPass() => m_Pass++;
}
