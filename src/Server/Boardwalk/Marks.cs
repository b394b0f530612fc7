using Quillfern.Protocol.Boardwalk;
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

    /// <summary>Returns the rewards of all boards.</summary>
    public static IReadOnlyList<BoardMarks> OfAll() => [.. Enumerable.Range(1, BoardPlan.BOARDS).Select(static board =>
    {
        var whole = BoardPlan.Lay(board).Sum(static tile => tile.Levels.Count - 1);
        return new BoardMarks(board, [.. Of(board), new(whole, ChestOf(board))]);
    })];

    /// <summary>Returns the rewards of a board, without the chest for finishing it.</summary>
    private static IEnumerable<BoardMark> Of(int board) =>
    [
        new(5, Prize.Item(ItemIds.GOLDEN_CARD_PACK)), new(15, Prize.Item(ItemIds.JADE_DICE, 2)), new(30, Prize.Item(ItemIds.DIAMOND_CARD_PACK)),
        new(50, board % 2 > 0 ? Prize.Item(ItemIds.AMBER_DICE, 2) : Prize.Item(ItemIds.LUCKY_CHESTS + (board <= 4 ? 1 : 2))),
        new(75, Prize.Item(ItemIds.DIAMOND_CARD_PACK, 2)),
    ];
}
