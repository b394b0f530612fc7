using Quillfern.Engine;

namespace Quillfern.GameBase.Hints;

public static class TipEvents
{
    /// <summary>Raised when the player has read a tip to its end.</summary>
    public static readonly Event<TipId> OnTipShown = new();

    /// <summary>Raised when the player wants to learn poker.</summary>
    public static readonly Event OnLessonsWanted = new();
}
