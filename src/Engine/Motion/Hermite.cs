namespace Quillfern.Engine.Motion;

/// <summary>The smooth way from one value to another that leaves and arrives in given slopes.</summary>
public static class Hermite
{
    /// <param name="from">The value that it leaves, in the slope <paramref name="leaving"/>.</param>
    /// <param name="leaving">How much the value grows in a second there.</param>
    /// <param name="to">The value at which it arrives, in the slope <paramref name="arriving"/>.</param>
    /// <param name="arriving">How much the value grows in a second there.</param>
    /// <param name="seconds">How long it takes.</param>
    /// <param name="part">The part of that time, 0 to 1.</param>
    public static float At(float from, float leaving, float to, float arriving, float seconds, float part)
    {
        var left = 1 - part;
        return from * (1 + 2 * part) * left * left + leaving * seconds * part * left * left
            + to * part * part * (3 - 2 * part) - arriving * seconds * part * part * left;
    }
}
