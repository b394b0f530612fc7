using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Cups;

/// <summary>Buys access to a location for a player who hasn't reached its level. The price is in board money.</summary>
public sealed class BuyUnlock : HttpRequest<UnlockBought>
{
    public int LocationId;

    /// <summary>The price that the player has seen. If it is no longer the price, the server refuses the request.</summary>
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
    /// <summary>False if the location can't be bought by this player, has another price by now, or is too expensive for them. Nothing is paid then.</summary>
    public bool Result;

    /// <summary>All locations that the player has bought. The list of locations has them, too.</summary>
    public IReadOnlyList<int> UnlockedLocations = [];

    public override string Name => "BuyUnlock";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Bool("result", Result);
        UnlockedLocations = keys.Ints("unlockedLocations", UnlockedLocations);
    }
}
