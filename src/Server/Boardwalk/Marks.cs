using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Server.Boardwalk;

/// <summary>What a board gives after so many upgrades. The last mark is the board itself: its chest comes with the next one.</summary>
internal static class Marks
{
    private static readonly (int Upgrades, Prize Prize)[] m_All =
    [
        (5, Prize.Item(ItemIds.GOLDEN_CARD_PACK)), (15, Prize.Item(ItemIds.JADE_DICE, 2)), (30, Prize.Item(ItemIds.DIAMOND_CARD_PACK)),
        (50, Prize.Item(ItemIds.AMBER_DICE, 2)), (75, Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2)),
    ];

    /// <summary>For finishing a board.</summary>
    public static Prize ChestOf(int board) => Prize.Item(ItemIds.BOARD_CHESTS + board - 1);

    public static IReadOnlyList<Prize> ReachedBy(Board board)
    {
        // Nothing follows the last board that could bring its chest.
        if (board is { IsFinished: true, IsLast: true }) return [ChestOf(board.Number)];
        return [.. m_All.Where(mark => mark.Upgrades == board.Upgrades).Select(static mark => mark.Prize)];
    }

    public static JsonArray ToJson() => [.. Enumerable.Range(1, BoardPlan.BOARDS).Select(static board =>
    {
        var whole = BoardPlan.Lay(board).Sum(static tile => tile.Levels.Count - 1);
        var levels = new JsonObject();
        foreach (var (upgrades, prize) in m_All.Append((whole, ChestOf(board))))
            levels[upgrades.ToString(CultureInfo.InvariantCulture)] = new JsonObject
            {
                ["boardwalkPrestigeConfigId"] = 100 * board + upgrades,
                ["rewards"] = new JsonArray(prize.ToJson()),
            };
        return new JsonObject { ["boardwalkId"] = board, ["levels"] = levels };
    })];
}
