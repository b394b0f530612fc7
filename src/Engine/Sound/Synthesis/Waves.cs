namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>A steady or gliding tone. Several that fade quickly sound like something that is struck: a chip, a bell, a table top.</summary>
internal sealed class Tone(Settings settings) : Wave(settings)
{
    private readonly Pitch m_Pitch = settings.Pitch("pitch", "x1");

    protected override void Fill(Span<float> samples, Stroke stroke, Dice dice)
    {
        var pitch = m_Pitch.Draw(stroke, dice);
        var step = pitch.Length == 1 ? samples.Length : STEP;
        var phase = 0.0;
        for (var i = 0; i < samples.Length; i += step)
            phase = Sine.Add(samples[i..Math.Min(i + step, samples.Length)], phase, Course.At(pitch, (double)i / samples.Length));
    }
}

/// <summary>Noise, for wind, rubbing or breath. With <c>rough</c> it comes in grains, as when two surfaces catch on each other.</summary>
internal sealed class Noise(Settings settings) : Wave(settings)
{
    private readonly Amount m_Rough = settings.Number("rough", "0");
    private readonly Amount m_Grain = settings.Time("grain", "3ms");

    protected override void Fill(Span<float> samples, Stroke stroke, Dice dice)
    {
        var rough = (float)m_Rough.Draw(dice);
        var (level, change, left) = (1f, 0f, 0);
        foreach (ref var sample in samples)
        {
            if (rough > 0 && left-- == 0)
            {
                left = (int)(m_Grain.Draw(dice) * dice.Between(0.5, 1.5) * Mix.RATE);
                var next = 1 - rough * MathF.Sqrt(MathF.Abs(dice.Noise()));
                change = (next - level) / (left + 1);
            }
            level += change;
            sample = dice.Noise() * level;
        }
    }
}

/// <summary>
/// A plucked or hammered string: a tone with overtones, of which the higher ones fade sooner. <c>bright</c> is the loudness of each
/// overtone as a share of the one below, <c>pluck</c> the point at which the string is struck, 0 to 0.5, <c>damp</c> how much sooner each
/// overtone fades, and <c>stiff</c> by how much the overtones are too high, as on thick strings.
/// </summary>
internal sealed class StringWave(Settings settings) : Wave(settings)
{
    private const double INAUDIBLE = 9;

    private readonly Pitch m_Pitch = settings.Pitch("pitch", "x1");
    private readonly Amount m_Bright = settings.Number("bright", "0.6");
    private readonly Amount m_Pluck = settings.Number("pluck", "0.2");
    private readonly Amount m_Damp = settings.Number("damp", "0.5");
    private readonly Amount m_Stiff = settings.Number("stiff", "0.0002");

    protected override void Fill(Span<float> samples, Stroke stroke, Dice dice)
    {
        var pitch = m_Pitch.Draw(stroke, dice)[0];
        // A string that is struck softly sounds darker, not only quieter.
        var bright = m_Bright.Draw(dice) * Math.Pow(stroke.Force, 0.3);
        var (pluck, damp, stiff) = (m_Pluck.Draw(dice), m_Damp.Draw(dice), m_Stiff.Draw(dice));
        for (var n = 1; n <= 24; n++)
        {
            var hertz = pitch * n * Math.Sqrt(1 + stiff * n * n);
            var level = Math.Sin(Math.PI * n * pluck) * Math.Pow(bright, n - 1);
            if (hertz > 12000 || Math.Pow(bright, n - 1) < 0.001) return;
            var decay = damp * (n - 1) * INAUDIBLE / samples.Length;
            var heard = decay * samples.Length > INAUDIBLE ? (int)(INAUDIBLE / decay) : samples.Length;
            Sine.Add(samples[..heard], 0, hertz, level, decay);
        }
    }
}
