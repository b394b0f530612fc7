namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>A value of a recipe. Written as <c>0.9..1.1</c> it is drawn anew for every take.</summary>
public readonly record struct Amount(double Least, double Most)
{
    public float Draw(Random random) => (float)(Least + (Most - Least) * random.NextDouble());
    internal double Draw(Dice dice) => Least == Most ? Least : dice.Between(Least, Most);
}

/// <summary>Values gone through one after the other, evenly over the length of a sound: <c>300>4000>500</c>.</summary>
internal sealed class Course(Amount[] points)
{
    public double[] Draw(Dice dice)
    {
        var drawn = new double[points.Length];
        for (var i = 0; i < drawn.Length; i++) drawn[i] = points[i].Draw(dice);
        return drawn;
    }

    /// <summary>The value at a moment from 0 to 1. Between two values it moves by ratio, as ears hear both pitch and loudness.</summary>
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
/// A pitch in hertz, or, written as <c>x2</c>, as a multiple of the pitch that an instrument is played at. Of several, parted by
/// <c>|</c>, one is drawn.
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
