using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Bailout;

/// <summary>Asks for free chips, which the house gives to players who have hardly any left.</summary>
public sealed class ClaimBailoutChips : HttpRequest<BailoutChipsClaimed>
{
    public override string Path => "bailout/claim-bailout-chips";
}

/// <summary>When the player can ask for free chips, a part of the game data.</summary>
public sealed class NextBailout : HttpRecord
{
    /// <summary>Server seconds; 0 if the player can ask immediately.</summary>
    public long ClaimTime;

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user => ClaimTime = user.Long("bailoutNextClaimTime", ClaimTime));
}

public sealed class BailoutChipsClaimed : HttpResult
{
    /// <summary>The chips that were paid; 0 if the player still has enough, or has asked too early.</summary>
    public long ChipsReceived;

    /// <summary>When the player can ask again, in server seconds.</summary>
    public long NextClaimTime;

    /// <summary>What the player gets next time, and how few chips they need to have for it. Null if the server doesn't say so.</summary>
    public long? NextClaimAmount;

    public override string Name => "ClaimBailoutChips";

    protected override void Fields(JsonKeys keys)
    {
        ChipsReceived = keys.Long("chipsReceived", ChipsReceived);
        NextClaimTime = keys.Long("nextClaimTime", NextClaimTime);
        if (NextClaimAmount is not null || keys.All.Has("nextClaimAmount")) NextClaimAmount = keys.Long("nextClaimAmount", NextClaimAmount ?? 0);
    }
}

/// <summary>The rules for free chips from the house, a part of the configuration.</summary>
public sealed class BailoutRules : HttpRecord
{
    public bool IsEnabled;

    /// <summary>Players who have fewer chips than this can ask for free ones.</summary>
    public long Amount;

    protected override void Fields(JsonKeys keys)
    {
        IsEnabled = keys.Bool("bailoutEnabled", IsEnabled);
        Amount = keys.Long("bailoutAmount", Amount);
    }
}
