using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>A card with one stamp for each purchase. A full one is worth something.</summary>
public sealed class StampCardData : HttpRecord
{
    /// <summary>Where the card stands in the game data.</summary>
    public const string KEY = "stampCard";

    /// <summary>How many stamps a full card has; 0 for a player without a card.</summary>
    public int StampCount;

    /// <summary>Stamps beyond a full card go onto the next one.</summary>
    public int StampsEarned;
    public Prize Reward = new();

    public bool IsEligible => StampCount > 0;
    public bool IsClaimable => IsEligible && StampsEarned >= StampCount;

    protected override void Fields(JsonKeys keys)
    {
        StampCount = keys.Int("stampCount", StampCount);
        StampsEarned = keys.Int("stampsEarned", StampsEarned);
        Reward = keys.Record("reward", Reward) ?? new();
    }
}

/// <summary>Hands in a full card.</summary>
public sealed class ClaimStampCard : HttpRequest<StampCardClaimed>
{
    public override string Path => "stamp-card/claim";
}

public sealed class StampCardClaimed : HttpResult
{
    public override string Name => "ClaimStampCard";

    /// <summary>What was given for it; null when it isn't full.</summary>
    public Prize? Reward;

    /// <summary>The next card.</summary>
    public StampCardData Card = new();

    protected override void Fields(JsonKeys keys)
    {
        Reward = keys.Record("reward", Reward);
        Card = keys.Record("card", Card) ?? new();
    }
}
