using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>What a payment has brought, by whatever way it was made.</summary>
public sealed class PaidGoods : HttpRecord
{
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>What the player usually pays, and the most that he ever has; texts as the prices are.</summary>
    public string ComfortPrice = "", HighestPricePoint = "";

    /// <summary>With the stamp for this purchase.</summary>
    public StampCardData? StampCard;

    protected override void Fields(JsonKeys keys)
    {
        Rewards = keys.List("rewards", Rewards);
        ComfortPrice = keys.Text("comfortPrice", ComfortPrice);
        HighestPricePoint = keys.Text("highestPricePoint", HighestPricePoint);
        StampCard = keys.Record("stampCard", StampCard);
    }
}
