using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.Core;
using Quillfern.Server.Shop;

namespace Quillfern.Server.ScratchCards;

/// <summary>The scratch cards for sale. The moon's card is sold at weekends only, by UTC, and is then listed first.</summary>
internal sealed class ScratchKiosk(Schedule schedule)
{
    private const string MOON = "moonCard";
    private const int USUAL_BANNER = 1;

    public IReadOnlyList<ScratchCardShopItemData> Cards =>
    [
        .. schedule.Of(MOON).Take(1).Select(static moon => new ScratchCardShopItemData
        {
            CoinItem = ItemIds.MOON_SCRATCH_COIN,
            StartTime = moon.Start,
            EndTime = moon.End,
        }),
        .. ScratchPlan.All.Keys.Order().Where(static coin => coin != ItemIds.MOON_SCRATCH_COIN)
            .Select(static coin => new ScratchCardShopItemData { CoinItem = coin, OrderIndex = coin }),
    ];

    /// <summary>The banners above the scratch cards for sale. One for the moon's card is shown at weekends.</summary>
    public IReadOnlyList<ScratchCardShopBannerData> Banners =>
    [
        new() { ScratchCardShopBannerId = USUAL_BANNER, IsDefault = true, BannerText = "SCRATCH_CARDS" },
        .. schedule.Of(MOON).Take(1).Select(static moon => new ScratchCardShopBannerData
        {
            ScratchCardShopBannerId = USUAL_BANNER + 1,
            BannerText = "MOON_CARDS",
            MiddleLogoImage = "art/scratch/coin_moon",
            StartTime = moon.Start,
            EndTime = moon.End,
        }),
    ];

    public void Begin() => schedule.Plan(MOON, Rhythms.Weekly(DayOfWeek.Saturday, DayOfWeek.Sunday));

    public bool IsSold(int coin) => coin != ItemIds.MOON_SCRATCH_COIN || schedule.Now(MOON, Ware.SECONDS_TO_PAY) is not null;

    public void Stage(long seconds) => schedule.Stage(MOON, 0, seconds);
}
