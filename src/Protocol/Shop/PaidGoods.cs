using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>What a payment has brought the player. All ways to pay have this part in their answers.</summary>
public sealed class PaidGoods : HttpRecord
{
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>
    /// The price that the player has paid most often, and the highest one that they have ever paid. Both are sent as texts, like all
    /// prices.
    /// </summary>
    public string ComfortPrice = "", HighestPricePoint = "";

    /// <summary>
    /// The player's stamp card, including the stamp for this purchase. Null if the player has received nothing, and from servers that leave
    /// it to the client to add the stamp.
    /// </summary>
    public AchievementData? StampCard;

    protected override void Fields(JsonKeys keys)
    {
        Rewards = keys.List("rewards", Rewards);
        ComfortPrice = keys.Text("comfortPrice", ComfortPrice);
        HighestPricePoint = keys.Text("highestPricePoint", HighestPricePoint);
        StampCard = keys.Record("stampCard", StampCard);
    }
}
