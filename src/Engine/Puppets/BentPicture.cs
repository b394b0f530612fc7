using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Puppets;

/// <summary>
/// Draws a picture as a strip along a curve. The curve begins at the first point, ends at the last and bends towards the points between
/// them. The buffers are used again, so that drawing allocates nothing.
/// </summary>
internal sealed class BentPicture
{
    private const int PIECES_PER_BEND = 12;
    private const int POINTS_ACROSS = 3;
    private const float NEAR_ELBOW = 0.25f;

    private readonly List<Vector2> m_Points = [], m_Line = [];
    private readonly List<Vertex> m_Vertices = [];
    private readonly List<ushort> m_Indices = [];

    public void Draw(Painter painter, Picture picture, PuppetPicture build, Colour tint)
    {
        FindLine();
        m_Vertices.Clear();
        m_Indices.Clear();
        var (top, bottom) = (build.Pivot.Y, build.End?.Y ?? picture.Size.Y);
        var length = 0f;
        for (var i = 1; i < m_Line.Count; i++) length += Vector2.Distance(m_Line[i - 1], m_Line[i]);
        var stretch = (bottom - top) / Math.Max(length, 0.001f);

        // The parts of the picture beyond the first and the last point stay straight.
        var (first, last) = (Direction(0), Direction(m_Line.Count - 1));
        AddRow(m_Line[0] - first * top, first, 0);
        var walked = 0f;
        for (var i = 0; i < m_Line.Count; i++)
        {
            if (i > 0) walked += Vector2.Distance(m_Line[i - 1], m_Line[i]);
            AddRow(m_Line[i], Direction(i), top + walked * stretch);
        }
        AddRow(m_Line[^1] + last * (picture.Size.Y - bottom), last, picture.Size.Y);
        painter.DrawMesh(picture, Span(m_Vertices), Span(m_Indices));

        void AddRow(Vector2 middle, Vector2 along, float down)
        {
            var left = new Vector2(-along.Y, along.X);
            AddVertex(0);
            AddVertex(build.Pivot.X);
            AddVertex(picture.Size.X);
            if (m_Vertices.Count > POINTS_ACROSS) JoinRows();

            void AddVertex(float across) =>
                m_Vertices.Add(new Vertex(middle + left * (build.Pivot.X - across), new Vector2(across, down) / picture.Size, tint));
        }
    }

    private static ReadOnlySpan<T> Span<T>(List<T> list) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list);

    /// <summary>
    /// Finds the points that shape the curve: the places of the bones or, if the slot is an arm of a given reach, shoulder, elbow and hand.
    /// </summary>
    public void Update(PuppetSlot slot, ReadOnlySpan<Matrix3x2> bones, float bend)
    {
        m_Points.Clear();
        foreach (var bone in slot.Along) m_Points.Add(bones[bone].Translation);
        if (slot.Reach == 0) return;
        var (shoulder, hand) = (m_Points[0], m_Points[^1]);
        var elbow = FindElbow(shoulder, hand, slot.Reach, bend);
        ReadOnlySpan<Vector2> arm = [shoulder, Vector2.Lerp(shoulder, elbow, NEAR_ELBOW), elbow, Vector2.Lerp(hand, elbow, NEAR_ELBOW), hand];
        m_Points.Clear();
        m_Points.AddRange(arm);
    }

    private static Vector2 FindElbow(Vector2 shoulder, Vector2 hand, float reach, float bend)
    {
        var way = hand - shoulder;
        var aside = MathF.Sqrt(Math.Max(reach * reach - way.LengthSquared(), 0)) / 2;
        var left = new Vector2(-way.Y, way.X) / Math.Max(way.Length(), 0.001f);
        return (shoulder + hand) / 2 + left * (aside * Math.Sign(reach) * bend);
    }

    /// <summary>Builds the curve from quadratic pieces that meet halfway between neighbouring points.</summary>
    private void FindLine()
    {
        if (m_Points.Count == 2) m_Points.Insert(1, (m_Points[0] + m_Points[1]) / 2);
        m_Line.Clear();
        var from = m_Points[0];
        m_Line.Add(from);
        for (var i = 1; i < m_Points.Count - 1; i++)
        {
            var to = i == m_Points.Count - 2 ? m_Points[^1] : (m_Points[i] + m_Points[i + 1]) / 2;
            for (var piece = 1; piece <= PIECES_PER_BEND; piece++)
            {
                var t = (float)piece / PIECES_PER_BEND;
                m_Line.Add((1 - t) * (1 - t) * from + 2 * t * (1 - t) * m_Points[i] + t * t * to);
            }
            from = to;
        }
    }

    private Vector2 Direction(int at)
    {
        var way = m_Line[Math.Min(at + 1, m_Line.Count - 1)] - m_Line[Math.Max(at - 1, 0)];
        return way == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(way);
    }

    private void JoinRows()
    {
        var above = m_Vertices.Count - 2 * POINTS_ACROSS;
        for (var i = above; i < above + POINTS_ACROSS - 1; i++)
        {
            var below = i + POINTS_ACROSS;
            AddTriangle(i, i + 1, below);
            AddTriangle(below, i + 1, below + 1);
        }
    }

    /// <summary>Adds a triangle, unless a sharp bend has turned it over.</summary>
    private void AddTriangle(int a, int b, int c)
    {
        var (p, q, r) = (m_Vertices[a].Position, m_Vertices[b].Position, m_Vertices[c].Position);
        if ((q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X) <= 0) return;
        m_Indices.Add((ushort)a);
        m_Indices.Add((ushort)b);
        m_Indices.Add((ushort)c);
    }
}
