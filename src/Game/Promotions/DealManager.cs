using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions;

/// <summary>
/// Shows the player the merchant's deals: each comes once in a start by itself, in the lobby, one popup at a time. What comes after deals in
/// the order of <see cref="Arrival"/> waits until all have been seen, and never for longer than they take to load.
/// </summary>
public sealed class DealManager : PlayerManager<DealManager>
{
    private const string MIN_LEVEL_SHOW_DEALS = "MIN_LEVEL_SHOW_DEALS";

    /// <summary>In which the kinds come by themselves.</summary>
    private static readonly PanelType[] m_Order = [PanelType.ROLLING_OFFER, PanelType.BUY_1_OR_BUY_ALL, PanelType.LIMITED_AMOUNT, PanelType.MESSAGE_PROMO, PanelType.DIRECT_PURCHASE];

    private readonly HashSet<int> m_Shown = [];
    private IDisposable? m_Hold;
    private bool m_HasPromotions, m_HasPackages;
    private int m_Pass;

    /// <summary>Makes a deal of a promotion, null as long as that isn't ready to be shown. The feature that has such deals adds its kind.</summary>
    public Dictionary<PanelType, Func<PromotionMessageData, Deal?>> Kinds { get; } = [];

    private static bool IsOldEnough => UserManager.Instance.Information.Level >= DataPairManager.Instance.GetInt(MIN_LEVEL_SHOW_DEALS, 0);

    /// <summary>What of a kind can be shown now, the best first.</summary>
    public IEnumerable<(PromotionMessageData Promotion, Deal Deal)> DealsOf(PanelType type)
    {
        if (ShopManager.Instance.PaymentBlocked || !Kinds.TryGetValue(type, out var make) || type != PanelType.MESSAGE_PROMO && !IsOldEnough) yield break;
        foreach (var promotion in PromotionMessageManager.Instance.PromotionMessages)
            if (promotion.PanelType == type && make(promotion) is { } deal) yield return (promotion, deal);
    }

    /// <summary>Lets those come that haven't come yet, until the player buys something.</summary>
    public void ShowDeals() => Enqueue(++m_Pass);

    private void Enqueue(int pass) => PopupManager.Instance.Enqueue(() => ShowNext(pass), Arrival.Deal);

    private void ShowNext(int pass)
    {
        if (pass != m_Pass) return;
        foreach (var type in m_Order)
            // Of each kind only the best one, but every message.
            foreach (var (promotion, deal) in type == PanelType.MESSAGE_PROMO ? DealsOf(type) : DealsOf(type).Take(1))
            {
                if (!m_Shown.Add(promotion.MessageId)) continue;
                Enqueue(pass);
                deal.Open();
                return;
            }
    }

    protected override void OnCreate()
    {
        LoadEvents.OnGameDataRead += Begin;
        PromotionMessageEvents.OnPromotionsLoaded += NotePromotions;
        ShopEvents.OnAllDataHandledPackagesLoaded += NotePackages;
        ShopEvents.OnShopInitializeFailed += NotePackages;
        ShopEvents.OnTransactionCompleted += EndPass;
    }

    protected override void OnDestroy()
    {
        LoadEvents.OnGameDataRead -= Begin;
        PromotionMessageEvents.OnPromotionsLoaded -= NotePromotions;
        ShopEvents.OnAllDataHandledPackagesLoaded -= NotePackages;
        ShopEvents.OnShopInitializeFailed -= NotePackages;
        ShopEvents.OnTransactionCompleted -= EndPass;
        m_Hold?.Dispose();
    }

    private void Begin(GameData data)
    {
        if (!ShopManager.Instance.PaymentBlocked) m_Hold ??= PopupManager.Instance.HoldQueue(Arrival.Deal);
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

    private void BeginPass()
    {
        if (m_Hold is null || !m_HasPromotions || !m_HasPackages) return;
        ShowDeals();
        m_Hold.Dispose();
        m_Hold = null;
    }

    private void EndPass(PaymentLogged delivery) => m_Pass++;
}
