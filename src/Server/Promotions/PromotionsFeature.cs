using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;

namespace Quillfern.Server.Promotions;

/// <summary>What the merchant cries out. Features that have something to cry out add it to <see cref="Sources"/>.</summary>
public sealed class PromotionsFeature(Services services) : Feature
{
    /// <summary>What a test wants to be cried out instead.</summary>
    private CurrentPromotions? m_Ordered;

    public override string Name => "promotions";

    public override IReadOnlyList<string> Storage =>
        ["CREATE TABLE promotion_seen (account INTEGER NOT NULL REFERENCES account (id), promotion INTEGER NOT NULL, at INTEGER NOT NULL, PRIMARY KEY (account, promotion)) STRICT, WITHOUT ROWID"];

    /// <summary>Each tells what it has for a player now.</summary>
    public List<Func<Account, IEnumerable<PromotionMessageData>>> Sources { get; } = [];

    /// <summary>By kind, for those of which a player may have had a part: gives a promotion back as it stands for him.</summary>
    public Dictionary<PanelType, Func<Account, PromotionMessageData, PromotionMessageData>> Kept { get; } = [];

    /// <summary>A test has ordered this one, as if nobody had ever seen it.</summary>
    public event Action<PromotionMessageData>? Ordered;

    /// <summary>How limited packages go.</summary>
    public List<LimitedTimeSchedule> Schedules { get; } = [];

    public override void AddTo(Commands commands)
    {
        commands.On<GetCurrentPromotions, CurrentPromotions>((call, request) => new()
        {
            Promotions = [.. Of(call.Player).Where(promotion => promotion.Trigger.Length > 0 == request.Trigger.Length > 0)],
            LimitedTimeSchedules = m_Ordered?.LimitedTimeSchedules ?? Schedules,
        });
        commands.On<MarkSeen, SeenMarked>((call, request) =>
        {
            MarkSeen(call.Player, request.PromoId);
            return new();
        });
        commands.On<RegisterPurchase, PurchaseRegistered>((call, request) =>
        {
            services.Log.LogInformation("{Player} has bought by promotion {Promotion}", call.PlayerId, request.PromoId);
            return new();
        });
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "promotion") return null;
        m_Ordered = order.Has("promotions") ? HttpRecord.Read<CurrentPromotions>(order) : null;
        foreach (var promotion in m_Ordered?.Promotions ?? []) Ordered?.Invoke(promotion);
        return [];
    }

    /// <summary>All that a player can still have.</summary>
    public IReadOnlyList<PromotionMessageData> Of(Account player)
    {
        var now = services.Clock.Seconds;
        List<PromotionMessageData> open = [];
        foreach (var told in m_Ordered?.Promotions ?? Sources.SelectMany(source => source(player)))
        {
            var promotion = Kept.TryGetValue(told.PanelType, out var keep) ? keep(player, told) : told;
            // His own time counts only where there is one.
            promotion.Cooldown = promotion.HasOwnTime ? SeenAt(player.Id, promotion.MessageId) : 0;
            if (promotion.StartTime <= now && now <= promotion.EndTime && (promotion.Cooldown == 0 || now < promotion.Cooldown + promotion.Duration)) open.Add(promotion);
        }
        return open;
    }

    /// <summary>Server seconds, 0 for never.</summary>
    private long SeenAt(int player, int promotion) =>
        services.Database.Number($"SELECT at FROM promotion_seen WHERE account = {player} AND promotion = {promotion}");

    /// <summary>The first time counts.</summary>
    private void MarkSeen(Account player, int id)
    {
        if (Of(player).Any(promotion => promotion.MessageId == id && promotion.HasOwnTime))
            services.Database.Execute($"INSERT OR IGNORE INTO promotion_seen (account, promotion, at) VALUES ({player.Id}, {id}, {services.Clock.Seconds})");
    }
}
