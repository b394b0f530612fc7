namespace Quillfern.Weeks;

/// <summary>How a player stands at the end of a day.</summary>
/// <param name="Gifts">Chips that wheel, train and calendar have brought.</param>
/// <param name="Moved">Chips won or lost at the tables.</param>
/// <param name="Table">The dearest at which he has sat, from 1 on; 0 for none.</param>
internal sealed record Day(long Chips, int Level, string League, string Board, long Gifts, long Moved, int Table);
