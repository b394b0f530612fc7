namespace Quillfern.Game.Boardwalk;

/// <summary>The looks of the boards. A server may have more boards than there are drawings: the last look is used for all further ones.</summary>
internal static class BoardLook
{
    public const int COUNT = 10;

    /// <summary>Returns the number of a board's look, from 1 on.</summary>
    public static int Of(int board) => Math.Clamp(board, 1, COUNT);

    /// <summary>Returns the drawing of a board's medal.</summary>
    /// <param name="isDone">Whether all houses of the board are built.</param>
    public static string MedalOf(int board, bool isDone) => $"board/level_{Of(board)}{(isDone ? "_complete" : "")}";
}
