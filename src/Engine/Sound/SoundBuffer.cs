namespace Quillfern.Engine.Sound;

/// <summary>
/// The samples of a finished sound. Those of two channels alternate, left first. Hosts may keep what they have made from a buffer for as
/// long as the buffer exists.
/// </summary>
/// <param name="read">Returns the samples.</param>
/// <param name="length">The number of samples in all channels together.</param>
public sealed class SoundBuffer(Func<short[]> read, int length, int channels, int rate)
{
    public SoundBuffer(short[] samples, int channels, int rate) : this(() => samples, samples.Length, channels, rate) { }

    /// <summary>
    /// Returns the samples. Those of a cached sound are read from its file each time, since all sounds together are larger than the rest of
    /// the game.
    /// </summary>
    public short[] Read() => read();
    public int Channels => channels;

    /// <summary>Samples per second in each channel.</summary>
    public int Rate => rate;

    public double Seconds => (double)length / channels / rate;
}
