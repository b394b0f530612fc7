namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// A number in a recipe. If it is written as a range, like <c>0.9..1.1</c>, a new random value is drawn each time that the number is
/// needed.
/// </summary>
public readonly record struct Amount(double Least, double Most)
{
    public float Draw(Random random) => (float)(Least + (Most - Least) * random.NextDouble());
    internal double Draw(Dice dice) => Least == Most ? Least : dice.Between(Least, Most);
}

/// <summary>A value that changes during a sound, through several evenly spaced points: <c>300>4000>500</c>.</summary>
internal sealed class Course(Amount[] points)
{
    public double[] Draw(Dice dice)
    {
        var drawn = new double[points.Length];
        for (var i = 0; i < drawn.Length; i++) drawn[i] = points[i].Draw(dice);
        return drawn;
    }

    /// <summary>
    /// Returns the value at a moment from 0 to 1. Between two points it changes by equal ratios, since that is how ears hear both pitch and
    /// loudness.
    /// </summary>
    public static double At(double[] points, double moment)
    {
        if (points.Length == 1) return points[0];
        var place = Math.Clamp(moment, 0, 1) * (points.Length - 1);
        var first = Math.Min((int)place, points.Length - 2);
        var (from, to) = (Math.Max(points[first], 1e-4), Math.Max(points[first + 1], 1e-4));
        return from * Math.Pow(to / from, place - first);
    }
}

/// <summary>
/// A pitch in hertz or, written as <c>x2</c>, a multiple of the pitch at which the instrument is played. If there are several, separated by
/// <c>|</c>, one is drawn at random.
/// </summary>
internal sealed record Pitch(Course[] Choices, bool IsRelative)
{
    public double[] Draw(Stroke stroke, Dice dice)
    {
        var choice = Choices.Length == 1 ? Choices[0] : Choices[(int)dice.Between(0, Choices.Length - 0.001)];
        var drawn = choice.Draw(dice);
        if (IsRelative)
            for (var i = 0; i < drawn.Length; i++) drawn[i] *= stroke.Pitch;
        return drawn;
    }
}
