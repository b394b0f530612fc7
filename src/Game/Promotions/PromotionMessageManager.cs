using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Promotions;

/// <summary>Has the merchant's promotions: those that open by themselves, and those that wait for a trigger.</summary>
public sealed class PromotionMessageManager : PlayerManager<PromotionMessageManager>
{
    private IReadOnlyList<PromotionMessageData> m_Messages = [];
    private readonly HashSet<int> m_Seen = [];

    /// <summary>Promotions that wait for a trigger. Null until the server has sent them.</summary>
    private IReadOnlyList<PromotionMessageData>? m_Triggered;

    /// <summary>The ids of the messages whose button the player has pressed. They don't open again until the next log-in.</summary>
    private readonly HashSet<int> m_Answered = [];

    /// <summary>Promotions that open by themselves, the most important first.</summary>
    public IReadOnlyList<PromotionMessageData> PromotionMessages =>
        [.. m_Messages.Where(ShouldShowToUser).OrderByDescending(static promotion => promotion.Priority)];

    /// <summary>Promotions with a gift train, including those that haven't begun.</summary>
    public IEnumerable<PromotionMessageData> Trains => m_Messages.Concat(m_Triggered ?? []).Where(static promotion => promotion.RollingOffer is not null);

    public IReadOnlyList<LimitedTimeSchedule> LimitedTimeSchedules { get; private set; } = [];

    /// <summary>The actions that buttons of promotions start, and deals after a purchase, by the names that the server sends.</summary>
    public Dictionary<string, Action> Actions { get; } = [];

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Whether the server has sent the promotions that wait for a trigger, even if there are none.</summary>
    public bool KnowsTriggered => m_Triggered is not null;

    /// <summary>Returns the promotions that wait for this trigger, the most important last.</summary>
    public IReadOnlyList<PromotionMessageData> GetPromotionsByTrigger(string trigger) =>
        [.. (m_Triggered ?? []).Where(promotion => promotion.Trigger == trigger && ShouldShowToUser(promotion)).OrderBy(static promotion => promotion.Priority)];

    /// <summary>Returns how often the player can still buy what a promotion sells; 0 if it is over.</summary>
    public int CountOf(int messageId) =>
        m_Messages.Concat(m_Triggered ?? []).Where(promotion => promotion.MessageId == messageId && ShouldShowToUser(promotion))
            .Select(promotion => promotion.CountAt(Now, LimitedTimeSchedules)).FirstOrDefault();

    /// <summary>Reports that the player has seen a promotion. Some promotions end a set time after that.</summary>
    public void MarkPromoAsSeen(PromotionMessageData promotion)
    {
        // Exhibits have no server.
        if (promotion.Cooldown > 0 || !ExternalCommunicationManager.Instance.IsOpen || !m_Seen.Add(promotion.MessageId)) return;
        if (promotion.HasOwnTime) promotion.Cooldown = Now;
        _ = ExternalCommunicationManager.Instance.Ask(new MarkSeen { PromoId = promotion.MessageId });
    }

    /// <summary>Records that the player has pressed the button of a message.</summary>
    public void RecordAnswer(PromotionMessageData message) => m_Answered.Add(message.MessageId);

    /// <summary>Asks the server for current promotions.</summary>
    /// <returns>Whether the server has answered.</returns>
    public async Task<bool> Refresh()
    {
        var messages = Ask(new());
        return await AskForTriggered() & await messages;
    }

    /// <summary>Asks the server for current promotions, and then shows the merchant's deals.</summary>
    /// <inheritdoc cref="Refresh"/>
    public async Task<bool> RefreshAndShow()
    {
        var isAnswered = await Refresh();
        if (isAnswered && !IsDestroyed) DealManager.Instance.ShowDeals(DealPass.Update);
        return isAnswered;
    }

    /// <summary>Fetches the promotions that wait for a trigger, if the server didn't send them when the game started.</summary>
    public Task LoadTriggered() => KnowsTriggered ? Task.CompletedTask : AskForTriggered();

    internal void Apply(IReadOnlyList<PromotionMessageData> messages, IReadOnlyList<PromotionMessageData> triggered) =>
        (m_Messages, m_Triggered) = (messages, triggered);

    protected override void OnCreate()
    {
        Hear(ItemEvents.OnAllItemsLoaded, Load);
        Hear(ShopEvents.OnTransactionCompleted, NoteSale);
        HearAny(UserEvents.OnLevelChanged, AskAgain);
    }

    private async void Load()
    {
        var messages = Ask(new() { IsAtStart = true });
        await AskForTriggered(isAtStart: true);
        await messages;
        if (!IsDestroyed) PromotionMessageEvents.OnPromotionsLoaded.Raise();
    }

    private Task<bool> AskForTriggered(bool isAtStart = false) => Ask(new() { IsAtStart = isAtStart, Trigger = PromotionTriggers.OUT_OF_SPINS });

    private async Task<bool> Ask(GetCurrentPromotions request)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(request);
        if (IsDestroyed || !reply.IsResult(out var data)) return reply.IsAnswered;
        Apply(data);
        if (request.Trigger.Length > 0) m_Triggered ??= [];
        return true;
    }

    /// <summary>
    /// Takes over the server's answer. If it contains no promotions of one kind, those with a trigger or those without, the known ones of
    /// that kind stay, since they end by their own time.
    /// </summary>
    private void Apply(CurrentPromotions data)
    {
        if (data.LimitedTimeSchedules.Count > 0) LimitedTimeSchedules = data.LimitedTimeSchedules;
        var promotions = data.Promotions.Where(static promotion => Now < promotion.End).ToLookup(static promotion => promotion.Trigger.Length > 0);
        if (promotions[true].Any()) m_Triggered = [.. promotions[true]];
        // Some servers don't count what the player has bought.
        foreach (var deal in data.Promotions.Where(static promotion => promotion is { PanelType: PanelType.LIMITED_AMOUNT, AmountLeft: int.MaxValue }))
            deal.AmountLeft = SaveAndLoadProxy.Instance.LoadInt(LeftKeyOf(deal), int.MaxValue);
        // The server may not know yet that the player has seen a promotion, so keep the time that is known here.
        foreach (var promotion in promotions[false].Where(static promotion => promotion.Cooldown == 0))
            promotion.Cooldown = m_Messages.FirstOrDefault(known => known.MessageId == promotion.MessageId)?.Cooldown ?? 0;
        if (promotions[false].Any()) m_Messages = [.. promotions[false]];
        if (promotions.Count > 0) PromotionMessageEvents.OnPromotionMessageAmountChanged.Raise();
    }

    /// <summary>Asks the server again when the player reaches a new level, since some promotions begin there.</summary>
    private void AskAgain() => _ = Refresh();

    private void NoteSale(PaymentLogged delivery)
    {
        // A pack at a lower price is sold only once. The server offers the usual one in its place.
        if (m_Triggered?.Any(promotion => promotion.Packages.Contains(delivery.PackageId)) == true) _ = AskForTriggered();
        if (m_Messages.Concat(GetPromotionsByTrigger(PromotionTriggers.CART))
            .FirstOrDefault(promotion => promotion.StartTime <= Now && promotion.Packages.Contains(delivery.PackageId)) is not { } promotion) return;
        promotion.NoteSale(Now, LimitedTimeSchedules);
        if (promotion.PanelType == PanelType.LIMITED_AMOUNT) SaveAndLoadProxy.Instance.SaveInt(LeftKeyOf(promotion), promotion.AmountLeft);
        PromotionMessageEvents.OnPromotionMessageAmountChanged.Raise();
        if (promotion.PanelType is PanelType.DIRECT_PURCHASE or PanelType.BOTH)
        {
            _ = ExternalCommunicationManager.Instance.Ask(new RegisterPurchase { PromoId = promotion.MessageId });
            // The action waits in the queue until the merchant has handed over the goods.
            if (Actions.TryGetValue(promotion.Sign.Action, out var action)) PopupManager.Instance.EnqueuePopup(action, Arrival.Deal);
            _ = RefreshAndShow();
        }
        else _ = promotion.PanelType == PanelType.ROLLING_OFFER || DealManager.IsAtSpecialDeal ? Refresh() : RefreshAndShow();
    }

    /// <summary>Returns the key under which the game stores how many packages of a limited deal are left after a purchase.</summary>
    private static string LeftKeyOf(PromotionMessageData deal) =>
        $"LimitedAmountPromotion_{deal.MessageId}_{deal.LimitedAmount?.ScheduleId}_{deal.EndTime}_LimitedAmountValue";

    /// <summary>
    /// Whether the promotion is running, and the player can still buy it. Messages end for all players at the same time, even if the server
    /// sends each player their own time.
    /// </summary>
    private bool ShouldShowToUser(PromotionMessageData promotion) => Now >= promotion.StartTime
        && Now < (promotion.PanelType == PanelType.MESSAGE_PROMO ? promotion.EndTime : promotion.End)
        && promotion.CountAt(Now, LimitedTimeSchedules) > 0 && !m_Answered.Contains(promotion.MessageId);
}
