using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>The cards and banners of the kiosk, a part of the game data.</summary>
public sealed class ScratchCardShopData : HttpRecord
{
    public const string KEY = "scratchCardShop";

    public IReadOnlyList<ScratchCardShopItemData> ShopItems = [];

    public IReadOnlyList<ScratchCardShopBannerData> ShopBanners = [];

    /// <summary>Returns the first banner that is due at this time, otherwise the default one; null if there is none.</summary>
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
    /// <summary>The card's place in the kiosk, from the left.</summary>
    public int OrderIndex;

    /// <summary>The item number of the coin that opens the card.</summary>
    public int CoinItem;

    /// <summary>When the sale of the card begins and ends, in server seconds; 0 if the card is always sold.</summary>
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
