namespace Quillfern.Engine.Sound;

/// <summary>Finished samples; those of two channels alternate, left first. Hosts may keep what they made of a buffer for as long as it lives.</summary>
/// <param name="read">Brings the samples.</param>
/// <param name="length">How many there are in all channels.</param>
public sealed class SoundBuffer(Func<short[]> read, int length, int channels, int rate)
{
    public SoundBuffer(short[] samples, int channels, int rate) : this(() => samples, samples.Length, channels, rate) { }

    /// <summary>Brings the samples. Those of a kept sound come from its file each time: all together are larger than the rest of the game.</summary>
    public short[] Read() => read();
    public int Channels => channels;

    /// <summary>Samples a second in each channel.</summary>
    public int Rate => rate;

    public double Seconds => (double)length / channels / rate;
}
