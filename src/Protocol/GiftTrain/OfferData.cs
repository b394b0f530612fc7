using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A wagon of a gift train, for sale or for nothing. What the merchant offers to one player is another thing.</summary>
public sealed class OfferData : HttpRecord
{
    public int Id;

    /// <summary>The wagon's place in the train, from 0 on.</summary>
    public int Index;
    public bool Claimed;

    /// <summary>What the merchant sells it as; 0 for one that costs nothing.</summary>
    public int PackageId;

    /// <summary>An advert is watched for it, where there is one.</summary>
    public bool ClaimWithAds;

    /// <summary>Tickets that lie in the wagon, before the meter multiplies them.</summary>
    public int BonusMeterTokenAmount;

    /// <summary>The wagon's load; that of a wagon that is sold stands in its package.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    public bool IsFree => PackageId == 0;

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        Index = keys.Int("index", Index);
        Claimed = keys.Bool("claimed", Claimed);
        PackageId = keys.Int("packageId", PackageId);
        ClaimWithAds = keys.Bool("claimWithAds", ClaimWithAds);
        BonusMeterTokenAmount = keys.Int("bonusMeterTokenAmount", BonusMeterTokenAmount);
        Rewards = keys.List("rewards", Rewards);
    }
}
