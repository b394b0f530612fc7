namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>How a source is played: its pitch in hertz, its force (1 is normal), and the seconds for which the tone is held.</summary>
internal readonly record struct Stroke(double Pitch, double Force, double Length);

/// <summary>Something that can be played: a plain wave, or an instrument made of several layers.</summary>
internal abstract class Source
{
    public abstract void Play(Mix mix, Spot spot, Stroke stroke, Dice dice);
}

/// <summary>A waveform with a volume envelope and an optional filter.</summary>
internal abstract class Wave(Settings settings) : Source
{
    /// <summary>The number of samples after which a changing pitch is calculated again.</summary>
    protected const int STEP = 32;

    private readonly Envelope m_Envelope = new(settings);
    private readonly Filter m_Filter = new(settings);

    public sealed override void Play(Mix mix, Spot spot, Stroke stroke, Dice dice)
    {
        var shape = m_Envelope.Draw(stroke, dice);
        var samples = mix.Scratch(shape.Length);
        Fill(samples, stroke, dice);
        m_Filter.Apply(samples, stroke, dice);
        shape.Apply(samples);
        mix.Add(samples, spot);
    }

    protected abstract void Fill(Span<float> samples, Stroke stroke, Dice dice);
}
