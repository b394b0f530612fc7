namespace Quillfern.Engine.Motion;

/// <summary>A smooth curve from one value to another that has given slopes at both ends.</summary>
public static class Hermite
{
    /// <param name="from">The value at the start.</param>
    /// <param name="leaving">The slope at the start, as growth per second.</param>
    /// <param name="to">The value at the end.</param>
    /// <param name="arriving">The slope at the end, as growth per second.</param>
    /// <param name="seconds">The time from start to end.</param>
    /// <param name="part">The share of that time that has passed, 0 to 1.</param>
    public static float At(float from, float leaving, float to, float arriving, float seconds, float part)
    {
        var left = 1 - part;
        return from * (1 + 2 * part) * left * left + leaving * seconds * part * left * left
            + to * part * part * (3 - 2 * part) - arriving * seconds * part * part * left;
    }
}
