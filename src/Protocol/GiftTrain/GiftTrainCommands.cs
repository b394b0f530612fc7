using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>Claims the contents of the next wagon of a gift train.</summary>
public sealed class ClaimOffer : HttpRequest<OfferClaimed>
{
    public int RollingOfferId;

    /// <summary>Whether the player has watched an advert to get the wagon.</summary>
    public bool ClaimWithAds;

    public override string Path => "rolling-offer/claim";

    protected override void Fields(JsonKeys keys) =>
        (RollingOfferId, ClaimWithAds) = (keys.Int("rollingOfferId", RollingOfferId), keys.Bool("claimWithAds", ClaimWithAds));
}

/// <summary>Reports that a wagon has been claimed, or why it can't be. Not sent for a wagon that was bought.</summary>
public sealed class OfferClaimed : HttpResult
{
    public int RollingOfferId;
    public bool Success;
    public bool ClaimedWithAds;
    public string Message = "";

    /// <summary>The wagon's place in the train, from 0 on. After a refusal, the place of the wagon that can be claimed next.</summary>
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

/// <summary>
/// The tickets of a claimed wagon have been counted. Sent together with <see cref="OfferClaimed"/> or, if the wagon was bought, with the answer
/// to the payment.
/// </summary>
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

/// <summary>Claims the next gift of the meter. The player must have enough tickets for it.</summary>
public sealed class ClaimBonusMeterTarget : HttpRequest<BonusMeterTargetClaimed>
{
    /// <summary>The number of the promotion to which the train belongs, and not that of the train.</summary>
    public int PromotionId;

    public override string Path => "bonus-meter/bonus-meter-target-claim";

    protected override void Fields(JsonKeys keys) => PromotionId = keys.Int("promotionId", PromotionId);
}

public sealed class BonusMeterTargetClaimed : HttpResult
{
    public int PromotionId;
    public bool Success;

    /// <summary>The state of the meter after the request. Also set after a refusal.</summary>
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
