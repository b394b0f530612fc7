using System.Globalization;
using Quillfern.Engine.Motion;

namespace Quillfern.Engine.Puppets;

/// <summary>A value over time, through keys written as <c>time value easing, time value easing</c>.</summary>
internal sealed class KeyCurve
{
    private const float SAME_TIME = 0.002f;

    private readonly record struct Key(float Time, float Value, string Easing);

    private readonly Key[] m_Keys;
    private readonly float[] m_Slopes;

    public KeyCurve(string text, float length, bool loops)
    {
        m_Keys = [.. text.Split(',').Select(ReadKey)];
        for (var i = 1; i < m_Keys.Length; i++)
            if (m_Keys[i].Time <= m_Keys[i - 1].Time) throw new FormatException($"The times of \"{text}\" don't rise.");
        var isClosed = loops && m_Keys.Length > 2 && m_Keys[0].Time == 0 && m_Keys[0].Value == m_Keys[^1].Value
            && Math.Abs(m_Keys[^1].Time - length) < SAME_TIME;
        m_Slopes = [.. Enumerable.Range(0, m_Keys.Length).Select(i => FindSlope(i, isClosed))];
    }

    private static Key ReadKey(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is not [var time, var value, .. var rest] || rest is not ([] or ["linear" or "in" or "out"]))
            throw new FormatException($"\"{text}\" is no key.");
        return new Key(ReadNumber(time), ReadNumber(value), rest is [var easing] ? easing : "");
    }

    public static float ReadNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns the curve's slope at a key. It is 0 at turning points, at named easings and, unless the curve is a closed loop, at the ends.
    /// Elsewhere it lies between the slopes of the neighbouring pieces, so that the curve doesn't overshoot.
    /// </summary>
    private float FindSlope(int key, bool isClosed)
    {
        var last = m_Keys.Length - 1;
        if (!isClosed && (key == 0 || key == last)) return 0;
        // In a closed loop, the first and the last key are the same point, so the slope there depends on the last and the first piece.
        var (arriving, leaving) = (key == 0 ? last : key, key == last ? 1 : key + 1);
        if (m_Keys[arriving].Easing != "" || m_Keys[leaving].Easing != "") return 0;
        var (h0, d0) = Piece(arriving);
        var (h1, d1) = Piece(leaving);
        return d0 * d1 <= 0 ? 0 : 3 * (h0 + h1) / ((2 * h1 + h0) / d0 + (h1 + 2 * h0) / d1);
    }

    /// <summary>Returns the duration and the average slope of the piece that ends at a key.</summary>
    private (float Duration, float Slope) Piece(int to)
    {
        var duration = m_Keys[to].Time - m_Keys[to - 1].Time;
        return (duration, (m_Keys[to].Value - m_Keys[to - 1].Value) / duration);
    }

    public float At(float time)
    {
        var next = 0;
        while (next < m_Keys.Length && m_Keys[next].Time <= time) next++;
        if (next == 0) return m_Keys[0].Value;
        if (next == m_Keys.Length) return m_Keys[^1].Value;

        var (from, to) = (m_Keys[next - 1], m_Keys[next]);
        var h = to.Time - from.Time;
        var u = (time - from.Time) / h;
        return to.Easing switch
        {
            "linear" => float.Lerp(from.Value, to.Value, u),
            "in" => float.Lerp(from.Value, to.Value, u * u),
            "out" => float.Lerp(from.Value, to.Value, u * (2 - u)),
            _ => Hermite.At(from.Value, m_Slopes[next - 1], to.Value, m_Slopes[next], h, u),
        };
    }
}
