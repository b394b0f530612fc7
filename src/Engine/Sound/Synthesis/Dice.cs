namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// Random numbers that are the same in every run. Each part of a sound has its own dice, so that changing one part leaves the others as
/// they are.
/// </summary>
internal sealed class Dice(ulong seed)
{
    private ulong m_State = Mix(seed + 1);

    /// <summary>Returns a random number from -1 to 1.</summary>
    public float Noise() => (int)(Next() >> 32) * (1f / int.MaxValue);

    public double Between(double least, double most) => least + (most - least) * (Next() >> 11) / (1L << 53);

    public Dice Another(int number) => new(m_State ^ Mix((ulong)number + 77));

    private ulong Next()
    {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 7;
        return m_State ^= m_State << 17;
    }

    private static ulong Mix(ulong x)
    {
        x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9;
        x = (x ^ (x >> 27)) * 0x94D049BB133111EB;
        return (x ^ (x >> 31)) | 1;
    }
}
