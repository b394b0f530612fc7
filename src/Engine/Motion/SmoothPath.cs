using System.Numerics;

namespace Quillfern.Engine.Motion;

/// <summary>A soft curve through all its points (Catmull-Rom), walked at an even speed.</summary>
public sealed class SmoothPath
{
    private const int STEPS_PER_LEG = 20;

    private readonly Vector2[] m_Places;
    private readonly float[] m_Distances;

    public SmoothPath(params ReadOnlySpan<Vector2> points)
    {
        if (points.Length == 0) throw new ArgumentException("A path needs a point.", nameof(points));
        m_Places = new Vector2[(points.Length - 1) * STEPS_PER_LEG + 1];
        m_Distances = new float[m_Places.Length];
        m_Places[0] = points[0];
        for (var i = 1; i < m_Places.Length; i++)
        {
            var leg = (i - 1) / STEPS_PER_LEG;
            m_Places[i] = OnLeg(points, leg, (float)(i - leg * STEPS_PER_LEG) / STEPS_PER_LEG);
            m_Distances[i] = m_Distances[i - 1] + Vector2.Distance(m_Places[i - 1], m_Places[i]);
        }
    }

    public float Length => m_Distances[^1];

    /// <summary>The point after a part of the way, 0 to 1.</summary>
    public Vector2 At(float part)
    {
        var distance = Length * Math.Clamp(part, 0, 1);
        var next = Array.BinarySearch(m_Distances, distance);
        if (next >= 0) return m_Places[next];
        next = ~next;
        var (before, after) = (m_Distances[next - 1], m_Distances[next]);
        return Vector2.Lerp(m_Places[next - 1], m_Places[next], (distance - before) / (after - before));
    }

    private static Vector2 OnLeg(ReadOnlySpan<Vector2> points, int leg, float t)
    {
        var (b, c) = (points[leg], points[leg + 1]);
        // Beyond its ends the path is thought to go straight on.
        var a = leg > 0 ? points[leg - 1] : 2 * b - c;
        var d = leg + 2 < points.Length ? points[leg + 2] : 2 * c - b;
        var (ab, bc, cd) = (Span(a, b), Span(b, c), Span(c, d));
        var start = c - b + bc * ((b - a) / ab - (c - a) / (ab + bc));
        var end = c - b + bc * ((d - c) / cd - (d - b) / (bc + cd));
        return b + t * (start + t * (3 * (c - b) - 2 * start - end + t * (start + end - 2 * (c - b))));
    }

    /// <summary>With the roots of the distances, uneven legs make no loops.</summary>
    private static float Span(Vector2 from, Vector2 to) => MathF.Max(MathF.Sqrt(Vector2.Distance(from, to)), 0.0001f);
}
