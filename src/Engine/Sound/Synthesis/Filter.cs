namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// Lets through what lies above one pitch and below another. Both pitches may change during the sound. A <c>sharp</c> above 1 makes the
/// edges ring.
/// </summary>
internal sealed class Filter(Settings settings)
{
    private const int STEP = 32;

    private readonly Pitch? m_Above = settings.Pitch("above");
    private readonly Pitch? m_Below = settings.Pitch("below");
    private readonly Amount m_Sharp = settings.Number("sharp", "0.7");

    public void Apply(Span<float> samples, Stroke stroke, Dice dice)
    {
        var damping = 1 / m_Sharp.Draw(dice);
        if (m_Above is not null) Run(samples, m_Above.Draw(stroke, dice), damping, keepsHigh: true);
        if (m_Below is not null) Run(samples, m_Below.Draw(stroke, dice), damping, keepsHigh: false);
    }

    private static void Run(Span<float> samples, double[] edge, double damping, bool keepsHigh)
    {
        var pass = new Resonator();
        for (var i = 0; i < samples.Length; i += STEP)
        {
            if (i == 0 || edge.Length > 1) pass.Tune(Course.At(edge, (double)i / samples.Length), damping);
            foreach (ref var sample in samples[i..Math.Min(i + STEP, samples.Length)])
            {
                pass.Step(sample);
                sample = keepsHigh ? pass.High : pass.Low;
            }
        }
    }
}

/// <summary>
/// A filter of second order that stays stable while it is tuned. Its three outputs are the sound below, around and above the pitch.
/// </summary>
internal struct Resonator
{
    private float m_Tuning, m_Damping, m_Norm, m_First, m_Second;

    public float Low { get; private set; }
    public float Band { get; private set; }
    public float High { get; private set; }

    public void Tune(double hertz, double damping)
    {
        m_Tuning = (float)Math.Tan(Math.PI * Math.Clamp(hertz, 10, Mix.RATE * 0.45) / Mix.RATE);
        m_Damping = (float)damping;
        m_Norm = 1 / (1 + m_Tuning * (m_Tuning + m_Damping));
    }

    public void Step(float input)
    {
        High = (input - (m_Tuning + m_Damping) * m_First - m_Second) * m_Norm;
        Band = m_Tuning * High + m_First;
        m_First = m_Tuning * High + Band;
        Low = m_Tuning * Band + m_Second;
        m_Second = m_Tuning * Band + Low;
    }
}
