using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>What hangs in the kiosk; a part of the game data.</summary>
public sealed class ScratchCardShopData : HttpRecord
{
    public const string KEY = "scratchCardShop";

    public IReadOnlyList<ScratchCardShopItemData> ShopItems = [];

    public IReadOnlyList<ScratchCardShopBannerData> ShopBanners = [];

    /// <summary>The first that has its time now, else the usual one. Null when there is none.</summary>
    public ScratchCardShopBannerData? BannerAt(long now) =>
        ShopBanners.FirstOrDefault(banner => banner.HasItsTime(now)) ?? ShopBanners.FirstOrDefault(static banner => banner.IsDefault);

    protected override void Fields(JsonKeys keys)
    {
        ShopItems = keys.List("shopItems", ShopItems);
        ShopBanners = keys.List("shopBanners", ShopBanners);
    }
}

public sealed class ScratchCardShopItemData : HttpRecord
{
    /// <summary>The card's place on the line, from the left.</summary>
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
