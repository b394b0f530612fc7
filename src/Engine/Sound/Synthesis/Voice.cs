namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>A woman's voice on one vowel: pulses of the vocal folds and some breath, coloured by the shape of the <c>mouth</c>.</summary>
internal sealed class Voice : Wave
{
    private const double OPEN = 0.62; // The share of each vibration during which the vocal folds let air through.

    private const float WIDTH = 0.18f; // The width of a resonance, as a share of its pitch.

    private static readonly Dictionary<string, double[]> m_Mouths = new()
    {
        ["a"] = [800, 1350, 2800, 3900],
        ["e"] = [590, 2150, 2950, 4100],
        ["i"] = [360, 2600, 3250, 4300],
        ["o"] = [500, 950, 2700, 3800],
        ["u"] = [380, 950, 2650, 3700],
    };

    private readonly Pitch m_Pitch;
    private readonly Amount m_Breath;
    private readonly double[] m_Mouth;

    public Voice(Settings settings, Line line) : base(settings)
    {
        m_Pitch = settings.Pitch("pitch", "x1");
        m_Breath = settings.Number("breath", "0.2");
        var mouth = settings.Text("mouth", "a");
        m_Mouth = m_Mouths.GetValueOrDefault(mouth)
            ?? throw line.Fault($"there is no mouth \"{mouth}\", only {string.Join(", ", m_Mouths.Keys)}");
    }

    protected override void Fill(Span<float> samples, Stroke stroke, Dice dice)
    {
        var pitch = m_Pitch.Draw(stroke, dice);
        var breath = (float)m_Breath.Draw(dice);
        Span<Resonator> mouth = stackalloc Resonator[m_Mouth.Length];
        for (var i = 0; i < mouth.Length; i++) mouth[i].Tune(m_Mouth[i], WIDTH);
        var (phase, turn, before) = (0.0, 0.0, 0f);
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % STEP == 0) turn = Course.At(pitch, (double)i / samples.Length) * (1 + 0.01 * dice.Noise()) / Mix.RATE;
            phase = (phase + turn) % 1;
            var flow = phase < OPEN ? (float)(phase * phase * (OPEN - phase) * 27 / (4 * OPEN * OPEN * OPEN)) : 0;
            var air = (flow - before) * 6 + breath * (0.3f + flow) * dice.Noise() * 0.3f;
            before = flow;
            samples[i] = Through(mouth, air);
        }
    }

    private static float Through(Span<Resonator> mouth, float air)
    {
        // The lowest resonance also lets through all that is below it, since the voice's own pitch is there.
        mouth[0].Step(air);
        var (sum, level) = (mouth[0].Low, 1f);
        foreach (ref var resonance in mouth[1..])
        {
            // Neighbouring resonances are added with opposite signs, or they would cancel each other in between.
            level *= -0.6f;
            resonance.Step(air);
            sum += resonance.Band * level;
        }
        return sum * WIDTH;
    }
}
