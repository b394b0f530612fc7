namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>How something is played: its pitch in hertz, how hard (1 is normal), and for how long the player holds on.</summary>
internal readonly record struct Stroke(double Pitch, double Force, double Length);

/// <summary>Anything that can be heard: a plain wave, or an instrument made of several.</summary>
internal abstract class Source
{
    public abstract void Play(Mix mix, Spot spot, Stroke stroke, Dice dice);
}

/// <summary>One wave with its course of loudness and, where asked for, a filter.</summary>
internal abstract class Wave(Settings settings) : Source
{
    /// <summary>Pitches and filters move in steps of so many samples.</summary>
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
