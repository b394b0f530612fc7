using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>Claims the wagon whose turn it is.</summary>
public sealed class ClaimOffer : HttpRequest<OfferClaimed>
{
    public int RollingOfferId;

    /// <summary>Whether the player has watched an advert for the wagon.</summary>
    public bool ClaimWithAds;

    public override string Path => "rolling-offer/claim";

    protected override void Fields(JsonKeys keys) =>
        (RollingOfferId, ClaimWithAds) = (keys.Int("rollingOfferId", RollingOfferId), keys.Bool("claimWithAds", ClaimWithAds));
}

/// <summary>A wagon has been claimed. If it was sold, this is sent beside the answer to the payment.</summary>
public sealed class OfferClaimed : HttpResult
{
    public int RollingOfferId;
    public bool Success;
    public bool ClaimedWithAds;
    public string Message = "";

    /// <summary>The wagon's place in the train. After a refusal, the place of the wagon whose turn it is.</summary>
    public int Index;
    public int PackageId;
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "Claim";

    protected override void Fields(JsonKeys keys)
    {
        RollingOfferId = keys.Int("rollingOfferId", RollingOfferId);
        Success = keys.Bool("success", Success);
        ClaimedWithAds = keys.Bool("claimedWithAds", ClaimedWithAds);
        Message = keys.Text("message", Message);
        Index = keys.Int("index", Index);
        PackageId = keys.Int("packageId", PackageId);
        Rewards = keys.List("rewards", Rewards);
    }
}

/// <summary>The tickets of a wagon have been counted. Sent beside <see cref="OfferClaimed"/>.</summary>
public sealed class BonusMeterProgress : HttpResult
{
    public int PromotionId;
    public bool Success = true;
    public int CurrentProgress;

    public override string Name => "BonusMeterProgress";

    protected override void Fields(JsonKeys keys)
    {
        PromotionId = keys.Int("promotionId", PromotionId);
        Success = keys.Bool("success", Success);
        CurrentProgress = keys.Int("currentProgress", CurrentProgress);
    }
}

/// <summary>Claims the gift for which there are enough tickets.</summary>
public sealed class ClaimBonusMeterTarget : HttpRequest<BonusMeterTargetClaimed>
{
    public int PromotionId;

    public override string Path => "bonus-meter/bonus-meter-target-claim";

    protected override void Fields(JsonKeys keys) => PromotionId = keys.Int("promotionId", PromotionId);
}

public sealed class BonusMeterTargetClaimed : HttpResult
{
    public int PromotionId;
    public bool Success;

    /// <summary>The state of the meter after the request, even if that was refused.</summary>
    public int CurrentProgress, CurrentBonusMeterLevel;
    public IReadOnlyList<Prize> Rewards = [];

    public override string Name => "BonusMeterTargetClaim";

    protected override void Fields(JsonKeys keys)
    {
        PromotionId = keys.Int("promotionId", PromotionId);
        Success = keys.Bool("success", Success);
        CurrentProgress = keys.Int("currentProgress", CurrentProgress);
        CurrentBonusMeterLevel = keys.Int("currentBonusMeterLevel", CurrentBonusMeterLevel);
        Rewards = keys.List("reward", Rewards);
    }
}
