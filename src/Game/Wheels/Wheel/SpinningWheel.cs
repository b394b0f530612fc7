using Quillfern.Engine.Motion;

namespace Quillfern.Game.Wheels;

/// <summary>
/// The movement of a wheel until the winning slice is under the flipper: it swings back, speeds up, runs, and slows down until it rests
/// against one of the slice's pins. Then it slips between two pins, and finally to the middle of the slice. Angles are in degrees,
/// clockwise.
/// </summary>
public sealed class SpinningWheel
{
    private const float DEGREES_A_SECOND = 1620;
    private const float SWING_SECONDS = 0.33f, RUN_SECONDS = 2, ROLL_OUT_SECONDS = 4;
    private const int SECTIONS = 3;

    private readonly float m_Start;
    private readonly (float Seconds, float To, Ease Ease)[] m_Legs;

    /// <param name="start">The wheel's angle at the start.</param>
    /// <param name="slice">The index of the winning slice.</param>
    /// <param name="slices">The number of slices.</param>
    /// <param name="chance">Where in the slice the wheel first stops, 0 to 1.</param>
    /// <param name="creep">How the wheel slows down, from 3 (steadily) to 5 (early, so that it creeps over the last pins).</param>
    public SpinningWheel(float start, int slice, int slices, float chance, int creep)
    {
        m_Start = start;
        var width = 360f / slices;
        var section = width / SECTIONS;
        var back = start - section;
        var swung = back + DEGREES_A_SECOND * SWING_SECONDS / 2;
        // Each leg begins at the speed at which the previous one ends. Only the run is a little slower or faster, so that the wheel ends at
        // the right slice.
        var rollOut = DEGREES_A_SECOND * ROLL_OUT_SECONDS / creep;
        var centre = -slice * width;
        centre += 360 * MathF.Round((swung + DEGREES_A_SECOND * RUN_SECONDS + rollOut - centre) / 360);
        var between = centre + section * (Math.Clamp((int)(chance * SECTIONS), 0, SECTIONS - 1) - 1);
        var stop = between + section * 0.4f;
        m_Legs =
        [
            (SWING_SECONDS, back, Ease.OutCubic),
            (SWING_SECONDS, swung, Ease.InQuad),
            (RUN_SECONDS, stop - rollOut, Ease.Linear),
            (ROLL_OUT_SECONDS, stop, creep switch { <= 3 => Ease.OutCubic, 4 => Ease.OutQuart, _ => Ease.OutQuint }),
            (0.1f, between, Ease.InOutQuart),
            (1.1f, between, Ease.Linear),
            (0.4f, centre, Ease.InOutQuart),
        ];
    }

    /// <summary>Seconds after which the wheel has come to rest, and everybody can see the prize.</summary>
    public const float LANDS_AFTER = 2 * SWING_SECONDS + RUN_SECONDS + ROLL_OUT_SECONDS;

    /// <summary>Seconds after which the wheel runs and can be sped up.</summary>
    public const float RUNS_AFTER = 2 * SWING_SECONDS;

    public float Seconds => m_Legs.Sum(static leg => leg.Seconds);

    /// <summary>Returns the wheel's angle after some seconds.</summary>
    public float At(float seconds)
    {
        var from = m_Start;
        foreach (var (length, to, ease) in m_Legs)
        {
            if (seconds < length) return from + (to - from) * ease.At(seconds / length);
            seconds -= length;
            from = to;
        }
        return from;
    }
}
