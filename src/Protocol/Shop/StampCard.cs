using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Shop;

/// <summary>A card with a stamp for each purchase. A full card is exchanged for a reward.</summary>
public sealed class StampCardData : HttpRecord
{
    /// <summary>The name of the member that holds the stamp card in the game data.</summary>
    public const string KEY = "stampCard";

    /// <summary>The number of stamps on a full card; 0 if the player has no card.</summary>
    public int StampCount;

    /// <summary>The number of stamps that the player has. Stamps beyond a full card count for the next card.</summary>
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

/// <summary>Exchanges a full card for its reward.</summary>
public sealed class ClaimStampCard : HttpRequest<StampCardClaimed>
{
    public override string Path => "stamp-card/claim";
}

public sealed class StampCardClaimed : HttpResult
{
    public override string Name => "ClaimStampCard";

    /// <summary>The reward that the player has received; null if the card isn't full.</summary>
    public Prize? Reward;

    /// <summary>The player's next card.</summary>
    public StampCardData Card = new();

    protected override void Fields(JsonKeys keys)
    {
        Reward = keys.Record("reward", Reward);
        Card = keys.Record("card", Card) ?? new();
    }
}
