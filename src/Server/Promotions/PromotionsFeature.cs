using Quillfern.Protocol.Promotions;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;

namespace Quillfern.Server.Promotions;

/// <summary>What the merchant cries out. Features that have something to cry out add it to <see cref="Sources"/>.</summary>
public sealed class PromotionsFeature : Feature
{
    public override string Name => "promotions";

    /// <summary>Each tells what it has for a player now.</summary>
    public List<Func<Account, IEnumerable<PromotionMessageData>>> Sources { get; } = [];

    public override void AddTo(Commands commands) => commands.On<GetCurrentPromotions, CurrentPromotions>((call, request) => new()
    {
        Promotions = [.. Sources.SelectMany(source => source(call.Player)).Where(promotion => promotion.Trigger.Length > 0 == request.Trigger.Length > 0)],
    });
}
