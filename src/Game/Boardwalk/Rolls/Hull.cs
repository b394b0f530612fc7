using System.Numerics;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>Calculates the convex outline of a set of points, like a string drawn tight around them.</summary>
internal static class Hull
{
    private static readonly Comparison<Vector2> m_FromLeft = static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y);

    public static Vector2[] Of(List<Vector2> points)
    {
        points.Sort(m_FromLeft);
        var hull = new List<Vector2>(points.Count);
        for (var i = 0; i < points.Count; i++) Draw(points[i], 1);
        var lower = hull.Count;
        for (var i = points.Count - 2; i >= 0; i--) Draw(points[i], lower);
        // The last point is the same as the first, so it is left out.
        return [.. hull.Take(hull.Count - 1)];

        void Draw(Vector2 point, int least)
        {
            while (hull.Count > least && Turns(hull[^2], hull[^1], point) <= 0) hull.RemoveAt(hull.Count - 1);
            hull.Add(point);
        }
    }

    private static float Turns(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
