/*
 * Draws rise, hold and fall for a stroke and turns them into sample counts, which Shape then
 * applies to a buffer in place.
 */
namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>How a sound swells, stays and dies away: <c>rise 5ms hold 20ms fall 80ms</c>. It always begins and ends in silence.</summary>
internal sealed class Envelope
{
    private const double FALL = 6.9; // e^-6.9 is a fall by 60 decibels.

    private readonly Amount m_Rise;
    private readonly Amount? m_Hold;
    private readonly Amount m_Fall;

    public Envelope(Settings settings)
    {
        m_Rise = settings.Time("rise", "1ms");
        // Null stands for "hold note": Draw then holds for the stroke's own length.
        m_Hold = settings.Text("hold", "0") == "note" ? null : settings.Time("hold", "0");
        m_Fall = settings.Time("fall", "100ms");
    }

    public Shape Draw(Stroke stroke, Dice dice) => new(
        Samples(m_Rise.Draw(dice)),
        Samples(m_Hold?.Draw(dice) ?? stroke.Length),
        Samples(m_Fall.Draw(dice)));

    /// <summary>
    /// At least 8 samples, so that Apply never divides by zero. 5 ms become 220.
    /// </summary>
    private static int Samples(double seconds) => Math.Max(8, (int)(seconds * Mix.RATE));

    public readonly record struct Shape(int Rise, int Hold, int Fall)
    {
        public int Length => Rise + Hold + Fall;

        public void Apply(Span<float> samples)
        {
            for (var i = 0; i < Rise; i++) samples[i] *= 0.5f - 0.5f * MathF.Cos(MathF.PI * i / Rise);
            var rest = (float)Math.Exp(-FALL);
            var (level, factor) = (1f, (float)Math.Exp(-FALL / Fall));
            foreach (ref var sample in samples[(Rise + Hold)..])
            {
                // After Fall steps level would equal rest, so subtracting rest lets the factor run
                // from 1 to 0 instead of 0.001. This needs a span of exactly Length samples.
                sample *= (level - rest) / (1 - rest);
                level *= factor;
            }
        }
    }
}
