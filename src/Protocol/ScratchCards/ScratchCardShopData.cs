using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>What hangs in the kiosk; a part of the game data.</summary>
public sealed class ScratchCardShopData : HttpRecord
{
    public const string KEY = "scratchCardShop";

    public IReadOnlyList<ScratchCardShopItemData> ShopItems = [];

    protected override void Fields(JsonKeys keys) => ShopItems = keys.List("shopItems", ShopItems);
}

public sealed class ScratchCardShopItemData : HttpRecord
{
    /// <summary>Its place on the line, from the left.</summary>
    public int OrderIndex;

    /// <summary>Opens such a card.</summary>
    public int CoinItem;

    /// <summary>Server seconds between which it is sold; 0 for a card that always hangs there.</summary>
    public long StartTime;
    public long EndTime;

    public bool IsLimitedTime => StartTime != 0 && EndTime != 0;

    public bool IsActive(long now) => !IsLimitedTime || now >= StartTime && now < EndTime;

    protected override void Fields(JsonKeys keys)
    {
        OrderIndex = keys.Int("orderIndex", OrderIndex);
        CoinItem = keys.Int("coinItem", CoinItem);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
    }
}
