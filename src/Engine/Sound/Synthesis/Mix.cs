namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// The place of a sound in the mix: seconds from the start, a factor for the loudness, and the side from -1 (left) to 1 (right).
/// </summary>
internal readonly record struct Spot(double At, double Level, double Pan)
{
    public Spot Within(Spot outer) => new(outer.At + At, outer.Level * Level, Math.Clamp(outer.Pan + Pan, -1, 1));
}

/// <summary>Two channels to which sounds are added. They grow as needed.</summary>
internal sealed class Mix
{
    public const int RATE = 44100;

    private float[] m_Scratch = [];

    public float[] Left { get; private set; } = new float[RATE];
    public float[] Right { get; private set; } = new float[RATE];
    public int Length { get; private set; }

    /// <summary>Returns a silent buffer in which one sound can be made. Valid until the next call.</summary>
    public Span<float> Scratch(int length)
    {
        if (m_Scratch.Length < length) m_Scratch = new float[length * 2];
        var scratch = m_Scratch.AsSpan(0, length);
        scratch.Clear();
        return scratch;
    }

    public void Add(ReadOnlySpan<float> sound, Spot spot)
    {
        var start = Math.Max(0, (int)(spot.At * RATE));
        Lengthen(start + sound.Length);
        // Equal power: a sound is as loud at the side as in the middle.
        var angle = (spot.Pan + 1) * Math.PI / 4;
        Lay(sound, Left.AsSpan(start), (float)(spot.Level * Math.Cos(angle) * Math.Sqrt(2)));
        Lay(sound, Right.AsSpan(start), (float)(spot.Level * Math.Sin(angle) * Math.Sqrt(2)));
    }

    public void Lengthen(int length)
    {
        if (Left.Length < length)
        {
            var room = Math.Max(length, Left.Length * 2);
            Left = [.. Left, .. new float[room - Left.Length]];
            Right = [.. Right, .. new float[room - Right.Length]];
        }
        Length = Math.Max(Length, length);
    }

    /// <summary>
    /// Shortens a loop to a length, and adds what was beyond it to the beginning, so that the last tones fade in the next round.
    /// </summary>
    public void Fold(int length)
    {
        Lengthen(length);
        foreach (var channel in (float[][])[Left, Right])
            for (var i = length; i < Length; i++) channel[i % length] += channel[i];
        Length = length;
    }

    private static void Lay(ReadOnlySpan<float> sound, Span<float> over, float level)
    {
        for (var i = 0; i < sound.Length; i++) over[i] += sound[i] * level;
    }
}
