using Quillfern.Protocol.Items;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Boardwalk;

/// <summary>
/// How far a villager has built on the boardwalk, and which pieces they have won there. Both are calculated from how much the villager
/// plays.
/// </summary>
/// <param name="Piece">The item number of the villager's piece.</param>
/// <param name="Won">The item numbers of the pieces that the villager has won. Pieces that are free for everybody aren't included.</param>
internal sealed record VillagerBoard(int Number, int Houses, int Piece, IReadOnlyList<int> Won)
{
    private const int HOUSES = 100;

    public static VillagerBoard Of(Villager villager, long now)
    {
        var built = Math.Min(VillagerLife.Of(villager, now).Houses, HOUSES * BoardPlan.BOARDS - 1);
        int[] won =
        [
            .. Enumerable.Range(villager.Id, Math.Min(ItemIds.WON_TOKENS, built / HOUSES))
                .Select(static piece => ItemIds.TOKENS + ItemIds.FREE_TOKENS + piece % ItemIds.WON_TOKENS),
        ];
        return new(1 + built / HOUSES, built % HOUSES, won is [var first, ..] ? first : ItemIds.TOKENS + villager.Id % ItemIds.FREE_TOKENS, won);
    }
}
