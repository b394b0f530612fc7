namespace Quillfern.Weeks;

/// <summary>A player's state at the end of a day.</summary>
/// <param name="Gifts">Chips from wheel, train and calendar.</param>
/// <param name="Moved">Chips won plus chips lost at the tables.</param>
/// <param name="Table">The number of the most expensive table of that day, from 1 for the cheapest; 0 for none.</param>
internal sealed record Day(long Chips, int Level, string League, string Board, long Gifts, long Moved, int Table);
