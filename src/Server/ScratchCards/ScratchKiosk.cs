using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.Core;

namespace Quillfern.Server.ScratchCards;

/// <summary>Which cards are sold, and when: the moon's hangs there at weekends, by UTC, before all others.</summary>
internal sealed class ScratchKiosk(ServerClock clock, bool isTest)
{
    /// <summary>Tests are the same on every day of the week: they hang the card up themselves.</summary>
    private (long Start, long End)? m_Staged = isTest ? (1, 2) : null;

    public IReadOnlyList<ScratchCardShopItemData> Cards =>
    [
        .. ScratchPlan.BasePrizes.Keys.Order().Select(coin => coin == ItemIds.MOON_SCRATCH_COIN
            ? new ScratchCardShopItemData { CoinItem = coin, StartTime = Moon.Start, EndTime = Moon.End }
            : new ScratchCardShopItemData { CoinItem = coin, OrderIndex = coin }),
    ];

    private (long Start, long End) Moon => m_Staged ?? (UtcWeek.Of(clock.Seconds).At(DayOfWeek.Saturday), UtcWeek.Of(clock.Seconds).End);

    public bool IsSold(int coin) => Cards.Any(card => card.CoinItem == coin && card.IsActive(clock.Seconds));

    public void Stage(long seconds) => m_Staged = (clock.Seconds, clock.Seconds + seconds);
}
