using System.Numerics;

namespace Quillfern.Engine.Motion;

/// <summary>The path of a flying object from A to C. It bends towards B.</summary>
public sealed class BezierCurve
{
    private readonly Vector2 m_PointA, m_PointB, m_PointC;

    public BezierCurve(Vector2 pointA, Vector2 pointB, Vector2 pointC) => (m_PointA, m_PointB, m_PointC) = (pointA, pointB, pointC);

    /// <summary>Creates a path that bows upwards by half of <paramref name="bendFactor"/> times its length.</summary>
    public BezierCurve(Vector2 pointA, Vector2 pointC, float bendFactor)
    {
        (m_PointA, m_PointC) = (pointA, pointC);
        m_PointB = CalculatePointB(bendFactor);
    }

    public Vector2 GetPoint(float value)
    {
        var t = Math.Clamp(value, 0, 1);
        return (1 - t) * (1 - t) * m_PointA + 2 * t * (1 - t) * m_PointB + t * t * m_PointC;
    }

    public float GetMagnitude() => (m_PointC - m_PointA).Length();

    /// <summary>
    /// Returns the point towards which the path bends. A path that is less than 1 unit wide bends less, and a vertical one not at all.
    /// </summary>
    public Vector2 CalculatePointB(float bendFactor)
    {
        var way = m_PointC - m_PointA;
        var aside = way.X >= 0 ? new Vector2(-way.Y, way.X) : new Vector2(way.Y, -way.X);
        return (m_PointA + m_PointC) / 2 + bendFactor * Math.Min(Math.Abs(way.X), 1) * aside;
    }
}
