using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Cups;

/// <summary>Opens a location for board money before the player has reached its level.</summary>
public sealed class BuyUnlock : HttpRequest<UnlockBought>
{
    public int LocationId;

    /// <summary>The price that the player has seen.</summary>
    public int UnlockPrice;

    public override string Path => "user/buy-unlock";

    protected override void Fields(JsonKeys keys)
    {
        LocationId = keys.Int("locationId", LocationId);
        UnlockPrice = keys.Int("unlockPrice", UnlockPrice);
    }
}

public sealed class UnlockBought : HttpResult
{
    /// <summary>False if the location isn't sold to the player, has another price by now, or costs more than they have.</summary>
    public bool Result;
    public IReadOnlyList<int> UnlockedLocations = [];

    public override string Name => "BuyUnlock";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Bool("result", Result);
        UnlockedLocations = keys.Ints("unlockedLocations", UnlockedLocations);
    }
}
