using System.Numerics;
using Quillfern.Engine.Motion;

namespace Quillfern.Game.Missions;

/// <summary>The road through the landscape of a hunt. A position on it is given as a share of the road's length.</summary>
internal static class HuntRoad
{
    private const int STEPS = 24;

    private static readonly Vector2 m_Land = new(1180, 372);

    /// <summary>The bends of the road, in pixels of the drawing from its upper left corner.</summary>
    private static readonly Vector2[] m_Bends =
        [new(-20, 326), new(120, 316), new(262, 268), new(420, 262), new(560, 312), new(716, 312), new(836, 256), new(960, 240)];

    private static readonly (Vector2 Place, float Length)[] m_Way = Measure();

    /// <summary>Returns a point of the road, measured from the middle of the landscape.</summary>
    /// <param name="part">The share of the road, 0 to 1.</param>
    public static Vector2 At(float part)
    {
        var length = Math.Clamp(part, 0, 1) * m_Way[^1].Length;
        var next = Math.Max(1, Array.FindIndex(m_Way, step => step.Length >= length));
        var (from, to) = (m_Way[next - 1], m_Way[next]);
        return Vector2.Lerp(from.Place, to.Place, (length - from.Length) / Math.Max(0.001f, to.Length - from.Length));
    }

    private static (Vector2, float)[] Measure()
    {
        var way = new List<(Vector2 Place, float Length)>();
        for (var i = 0; i < (m_Bends.Length - 1) * STEPS + 1; i++)
        {
            var place = (Bend(i / (float)STEPS) - m_Land / 2) * new Vector2(1, -1);
            way.Add((place, way.Count == 0 ? 0 : way[^1].Length + Vector2.Distance(way[^1].Place, place)));
        }
        return [.. way];
    }

    private static Vector2 Bend(float at)
    {
        var i = Math.Min((int)at, m_Bends.Length - 2);
        var (from, to) = (m_Bends[i], m_Bends[i + 1]);
        var (leaving, arriving) = ((to - m_Bends[Math.Max(0, i - 1)]) / 2, (m_Bends[Math.Min(m_Bends.Length - 1, i + 2)] - from) / 2);
        return new(Hermite.At(from.X, leaving.X, to.X, arriving.X, 1, at - i), Hermite.At(from.Y, leaving.Y, to.Y, arriving.Y, 1, at - i));
    }
}
