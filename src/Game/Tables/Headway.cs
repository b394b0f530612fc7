namespace Quillfern.Game.Tables;

/// <summary>
/// How far the player has come with something, as a table tells it after a hand. Of two tables the slower one may tell less than is true by now.
/// </summary>
/// <param name="Value">It only grows until the end.</param>
/// <param name="End">When it begins anew, in server seconds. 0 for what never does.</param>
public readonly record struct Headway(long Value, long End = 0)
{
    /// <summary>What isn't ahead of what is known has nothing new to tell.</summary>
    public bool IsAheadOf(Headway known) => (End, Value).CompareTo((known.End, known.Value)) > 0;
}
