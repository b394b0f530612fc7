namespace Quillfern.Desktop.Drawing;

/// <summary>
/// Tells in which scale to make pixels. A scale that stays from frame to frame gets its own; one that is on the move gets the nearest in
/// which things usually come to rest, so that a growing popup isn't drawn anew each frame.
/// </summary>
internal sealed class RasterScale
{
    private const int KNOWN = 16, FRAMES_TO_STAY = 4;

    private readonly (float Scale, long Since, long Last)[] m_Seen = new (float, long, long)[KNOWN];
    private float m_Rest = 1;
    private long m_Frame;

    /// <summary>A new frame, with the scale in which nearly everything is shown.</summary>
    public void Begin(float rest)
    {
        m_Rest = rest;
        m_Frame++;
    }

    public float For(float scale)
    {
        if (MathF.Abs(scale - m_Rest) < 0.001f * m_Rest) return m_Rest;
        var oldest = 0;
        for (var i = 0; i < KNOWN; i++)
        {
            ref var seen = ref m_Seen[i];
            if (MathF.Abs(seen.Scale - scale) < 0.0005f * scale && seen.Last >= m_Frame - 1)
            {
                seen.Last = m_Frame;
                return m_Frame - seen.Since >= FRAMES_TO_STAY ? seen.Scale : Nearest(scale);
            }
            if (seen.Last < m_Seen[oldest].Last) oldest = i;
        }
        m_Seen[oldest] = (scale, m_Frame, m_Frame);
        return Nearest(scale);
    }

    private float Nearest(float scale) => m_Rest * MathF.Pow(2, Math.Clamp(MathF.Round(MathF.Log2(scale / m_Rest)), -6, 3));
}
