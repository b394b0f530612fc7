using System.Globalization;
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

/// <summary>The gift for the first look at one of the village's pages, a part of the game data.</summary>
public sealed class FirstLookGift : HttpRecord
{
    /// <summary>The chips for the first look; 0 for none.</summary>
    public long Amount;

    /// <summary>Whether the player has already had the gift.</summary>
    public bool IsClaimed;

    protected override void Fields(JsonKeys keys)
    {
        // The object lists gifts of several kinds. Each is an object, whose only member has the same name.
        keys.Inside("freeCurrencyList", gifts => gifts.Inside(ClaimFreeCurrency.FIRST_LOOK, gift =>
            Amount = long.TryParse(gift.Text(ClaimFreeCurrency.FIRST_LOOK, $"{Amount}"), CultureInfo.InvariantCulture, out var amount) ? amount : 0));
        // A gift that is listed here was claimed, whatever its value.
        keys.Inside("claimedFreeCurrency", claimed =>
            IsClaimed = claimed.Bool(ClaimFreeCurrency.FIRST_LOOK, IsClaimed, unless: false) || claimed.All.Has(ClaimFreeCurrency.FIRST_LOOK));
    }
}
