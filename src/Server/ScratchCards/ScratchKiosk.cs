using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Server.Core;

namespace Quillfern.Server.ScratchCards;

/// <summary>Which cards are sold, and when: the moon's hangs there at weekends, by UTC, before all others.</summary>
internal sealed class ScratchKiosk(ServerClock clock, bool isTest)
{
    private const long DAY = 24 * 60 * 60;
    private const int SATURDAY = 5;

    /// <summary>Tests are the same on every day of the week: they hang the card up themselves.</summary>
    private (long Start, long End)? m_Staged = isTest ? (1, 2) : null;

    public IReadOnlyList<ScratchCardShopItemData> Cards =>
    [
        .. ScratchPlan.BasePrizes.Keys.Order().Select(coin => coin == ItemIds.MOON_SCRATCH_COIN
            ? new ScratchCardShopItemData { CoinItem = coin, StartTime = Moon.Start, EndTime = Moon.End }
            : new ScratchCardShopItemData { CoinItem = coin, OrderIndex = coin }),
    ];

    private (long Start, long End) Moon
    {
        get
        {
            if (m_Staged is { } staged) return staged;
            var monday = PlayerDays.FirstOf(PlayerDays.WeekOf(clock.Seconds / DAY));
            return ((monday + SATURDAY) * DAY, (monday + 7) * DAY);
        }
    }

    public bool IsSold(int coin) => Cards.Any(card => card.CoinItem == coin && card.IsActive(clock.Seconds));

    public void Stage(long seconds) => m_Staged = (clock.Seconds, clock.Seconds + seconds);
}
