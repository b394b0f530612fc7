using System.Numerics;

namespace Quillfern.Game.Boardwalk.Street;

/// <summary>Where a point in space appears on the canvas, and how many canvas units a unit of space measures there.</summary>
internal readonly record struct Sight(Vector2 Place, float Scale);

/// <summary>A camera that looks down on the board. In space, x points to the right, y up, and z away from the viewer.</summary>
/// <param name="Distance">The distance to the middle tile, in units of space.</param>
/// <param name="Pitch">By how many degrees the camera looks down.</param>
internal readonly record struct Camera(float Distance, float Pitch)
{
    private const float FOCUS = 1290;

    private static readonly Vector2 m_Middle = new(0, -176);

    public static readonly Camera AtRest = new(16.5f, 30.5f);

    /// <summary>The position from which the camera comes down when the board opens.</summary>
    public static readonly Camera Above = new(26, 58);

    public static Camera Between(Camera from, Camera to, float part) =>
        new(float.Lerp(from.Distance, to.Distance, part), float.Lerp(from.Pitch, to.Pitch, part));

    public Sight See(Vector3 point)
    {
        var (sin, cos) = MathF.SinCos(Pitch * MathF.PI / 180);
        var from = point - Distance * new Vector3(0, sin, -cos);
        var scale = FOCUS / (cos * from.Z - sin * from.Y);
        return new Sight(m_Middle + new Vector2(from.X, cos * from.Y + sin * from.Z) * scale, scale);
    }
}

/// <summary>
/// The oval course of the street around the green. Its near side lies before the player, and lengths are measured from there.
/// </summary>
internal sealed class Ring
{
    private const int POINTS = 720;

    private readonly Vector2[] m_Points = new Vector2[POINTS + 1];
    private readonly float[] m_Lengths = new float[POINTS + 1];

    /// <param name="length">The length of the whole street.</param>
    /// <param name="flat">The oval's depth as a share of its width.</param>
    public Ring(float length, float flat)
    {
        for (var i = 0; i <= POINTS; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / POINTS);
            m_Points[i] = new Vector2(sin, flat * (1 - cos));
            if (i > 0) m_Lengths[i] = m_Lengths[i - 1] + Vector2.Distance(m_Points[i], m_Points[i - 1]);
        }
        var scale = length / m_Lengths[POINTS];
        for (var i = 0; i <= POINTS; i++) (m_Points[i], m_Lengths[i]) = (m_Points[i] * scale, m_Lengths[i] * scale);
    }

    /// <summary>Returns the point at a length, and the direction in which the street continues there.</summary>
    public (Vector2 Point, Vector2 Along) At(float length)
    {
        var whole = m_Lengths[POINTS];
        length = (length % whole + whole) % whole;
        var next = Math.Clamp(Array.BinarySearch(m_Lengths, length) is var found && found < 0 ? ~found : found, 1, POINTS);
        var part = (length - m_Lengths[next - 1]) / (m_Lengths[next] - m_Lengths[next - 1]);
        return (Vector2.Lerp(m_Points[next - 1], m_Points[next], part), Vector2.Normalize(m_Points[next] - m_Points[next - 1]));
    }
}
