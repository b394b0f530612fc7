using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Boardwalk;

/// <summary>
/// The rewards of a board for certain numbers of upgrades. The last reward is a chest for finishing the board. Players get the chest when
/// they move on to the next board, or immediately on the last board.
/// </summary>
internal static class Marks
{
    /// <summary>Returns the chest for finishing a board.</summary>
    public static Prize ChestOf(int board) => Prize.Item(ItemIds.BOARD_CHESTS + board - 1);

    public static IReadOnlyList<Prize> ReachedBy(Board board)
    {
        // Nobody can move on from the last board, so players get its chest immediately.
        if (board is { IsFinished: true, IsLast: true }) return [ChestOf(board.Number)];
        return [.. Of(board.Number).Where(mark => mark.Upgrades == board.Upgrades).Select(static mark => mark.Prize)];
    }

    public static JsonArray ToJson() => [.. Enumerable.Range(1, BoardPlan.BOARDS).Select(static board =>
    {
        var whole = BoardPlan.Lay(board).Sum(static tile => tile.Levels.Count - 1);
        var levels = new JsonObject();
        foreach (var (upgrades, prize) in Of(board).Append((whole, ChestOf(board))))
            levels[upgrades.ToString(CultureInfo.InvariantCulture)] = new JsonObject
            {
                ["boardwalkPrestigeConfigId"] = 100 * board + upgrades,
                ["rewards"] = new JsonArray(prize.ToJson()),
            };
        return new JsonObject { ["boardwalkId"] = board, ["levels"] = levels };
    })];

    /// <summary>Returns the rewards of a board, without the chest for finishing it.</summary>
    private static IEnumerable<(int Upgrades, Prize Prize)> Of(int board) =>
    [
        (5, Prize.Item(ItemIds.GOLDEN_CARD_PACK)), (15, Prize.Item(ItemIds.JADE_DICE, 2)), (30, Prize.Item(ItemIds.DIAMOND_CARD_PACK)),
        (50, board % 2 > 0 ? Prize.Item(ItemIds.AMBER_DICE, 2) : Prize.Item(ItemIds.LUCKY_CHESTS + (board <= 4 ? 1 : 2))),
        (75, Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2)),
    ];
}
