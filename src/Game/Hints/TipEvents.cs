namespace Quillfern.Game.Hints;

public static class TipEvents
{
    /// <summary>A tip has been heard to its end.</summary>
    public static Action<TipId>? OnTipShown;

    /// <summary>The player would like to learn poker.</summary>
    public static Action? OnLessonsWanted;

    /// <summary>The new player has been welcomed.</summary>
    public static Action? OnIntroDone;
}
