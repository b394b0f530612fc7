namespace Quillfern.Weeks;

/// <summary>A player's state at the end of a day.</summary>
/// <param name="Gifts">Chips from wheel, train and calendar.</param>
/// <param name="Moved">Chips won or lost at the tables.</param>
/// <param name="Table">The most expensive table so far, from 1 on; 0 for none.</param>
internal sealed record Day(long Chips, int Level, string League, string Board, long Gifts, long Moved, int Table);
