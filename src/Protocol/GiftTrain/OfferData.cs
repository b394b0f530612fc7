using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A wagon of a gift train, free or for sale. Offers that the merchant makes to a single player are something else.</summary>
public sealed class OfferData : HttpRecord
{
    public int Id;

    /// <summary>The wagon's place in the train, from 0 on.</summary>
    public int Index;
    public bool Claimed;

    /// <summary>The merchant's package with the wagon's contents; 0 if the wagon is free.</summary>
    public int PackageId;

    /// <summary>Whether the player has to watch an advert for the wagon, if there is one.</summary>
    public bool ClaimWithAds;

    /// <summary>The number of tickets in the wagon, before the meter multiplies them.</summary>
    public int BonusMeterTokenAmount;

    /// <summary>The contents of the wagon. If it is sold, they are in its package instead.</summary>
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
