using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.VillagePages;

/// <summary>Claims the gift for the player's first look at one of the village's pages.</summary>
public sealed class ClaimFreeCurrency : HttpRequest<FreeCurrencyClaimed>
{
    public const string FIRST_LOOK = "LIKEUS_REWARD";

    public string RewardKey = FIRST_LOOK;

    public override string Path => "BonusCollect/claim-free-currency";

    protected override void Fields(JsonKeys keys) => RewardKey = keys.Text("rewardKey", RewardKey);
}

public sealed class FreeCurrencyClaimed : HttpResult
{
    /// <summary>False if the player has already had the gift.</summary>
    public bool Claimed;
    public long Amount;
    public string Currency = "chips";

    public override string Name => "ClaimFreeCurrency";

    protected override void Fields(JsonKeys keys)
    {
        Claimed = keys.Bool("claimed", Claimed);
        Amount = keys.Long("currencyAmount", Amount);
        Currency = keys.Text("currencyType", Currency);
        // After any answer, the player has had the gift.
        keys.Inside("claimedFreeCurrency", static claimed => claimed.Bool(ClaimFreeCurrency.FIRST_LOOK, true));
    }
}
