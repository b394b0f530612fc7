using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>
/// A wagon of a gift train, free or for sale. Not to be confused with <see cref="Offers.OfferData"/>, an offer to a single player.
/// </summary>
public sealed class OfferData : HttpRecord
{
    public int Id;

    /// <summary>The wagon's place in the train, from 0 on.</summary>
    public int Index;
    public bool Claimed;

    /// <summary>The merchant's package with the wagon's contents; 0 if the wagon is free, or -1 from some servers.</summary>
    public int PackageId;

    /// <summary>Whether the player has to watch an advert to get the wagon. If no advert is available, the wagon is free.</summary>
    public bool ClaimWithAds;

    /// <summary>The number of tickets in the wagon, before the meter multiplies them.</summary>
    public int BonusMeterTokenAmount;

    /// <summary>The contents of the wagon; empty if it is for sale, since its package then says what it contains.</summary>
    public IReadOnlyList<Prize> Rewards = [];

    public bool IsFree => PackageId <= 0;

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
