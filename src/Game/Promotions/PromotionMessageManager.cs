using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Promotions;

/// <summary>Knows what the merchant cries out: what comes by itself, and what waits for its moment.</summary>
public sealed class PromotionMessageManager : PlayerManager<PromotionMessageManager>
{
    private IReadOnlyList<PromotionMessageData> m_Messages = [], m_Triggered = [];

    /// <summary>Those that come by themselves, the most important first.</summary>
    public IReadOnlyList<PromotionMessageData> PromotionMessages => [.. m_Messages.Where(ShouldShowToUser).OrderByDescending(static promotion => promotion.Priority)];

    /// <summary>Those that wait for this moment, the most important last.</summary>
    public IReadOnlyList<PromotionMessageData> GetPromotionsByTrigger(string trigger) =>
        [.. m_Triggered.Where(promotion => promotion.Trigger == trigger && ShouldShowToUser(promotion)).OrderBy(static promotion => promotion.Priority)];

    internal void Take(IReadOnlyList<PromotionMessageData> messages, IReadOnlyList<PromotionMessageData> triggered) => (m_Messages, m_Triggered) = (messages, triggered);

    protected override void OnCreate() => ItemEvents.OnAllItemsLoaded += Load;
    protected override void OnDestroy() => ItemEvents.OnAllItemsLoaded -= Load;

    /// <summary>Whatever doesn't come stays as it was.</summary>
    private async void Load()
    {
        var messages = ExternalCommunicationManager.Instance.Ask(new GetCurrentPromotions());
        var triggered = ExternalCommunicationManager.Instance.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.OUT_OF_SPINS });
        Take((await messages).Value?.Promotions ?? m_Messages, (await triggered).Value?.Promotions ?? m_Triggered);
    }

    /// <summary>It is cried out now, and the player's own time with it isn't over.</summary>
    private static bool ShouldShowToUser(PromotionMessageData promotion)
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        return now >= promotion.StartTime && now <= promotion.EndTime && (promotion.Cooldown == 0 || promotion.Cooldown + promotion.Duration > now);
    }
}
