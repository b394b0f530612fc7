using Quillfern.Engine;

namespace Quillfern.Game.Hints;

public static class TipEvents
{
    /// <summary>A tip has been heard to its end.</summary>
    public static readonly Event<TipId> OnTipShown = new();

    /// <summary>The player would like to learn poker.</summary>
    public static readonly Event OnLessonsWanted = new();

    /// <summary>The new player has been welcomed.</summary>
    public static readonly Event OnIntroDone = new();
}
