namespace Quillfern.Engine.Sound;

/// <summary>Finished samples; those of two channels alternate, left first. Hosts may keep what they made of a buffer for as long as it lives.</summary>
public sealed class SoundBuffer(short[] samples, int channels, int rate)
{
    public short[] Samples => samples;
    public int Channels => channels;

    /// <summary>Samples a second in each channel.</summary>
    public int Rate => rate;

    public double Seconds => (double)samples.Length / channels / rate;
}
