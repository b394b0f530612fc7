namespace Quillfern.GameBase.Tables;

/// <summary>
/// The player's progress in a league or another feature, as a table reports it after a hand. With several tables open, a slow one may
/// report an old value.
/// </summary>
/// <param name="Value">The progress, which only grows until <paramref name="End"/>.</param>
/// <param name="End">When the progress starts again, in server seconds. 0 if it never does.</param>
public readonly record struct Headway(long Value, long End = 0)
{
    /// <summary>Returns whether this progress is newer than the progress that is already known.</summary>
    public bool IsAheadOf(Headway known) => (End, Value).CompareTo((known.End, known.Value)) > 0;
}
