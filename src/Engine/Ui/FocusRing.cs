using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>The line around the control that has the keyboard's focus. Its edges fade, since the edges of meshes aren't smoothed.</summary>
public sealed class FocusRing
{
    private const int STEPS = 8;
    private const int CORNERS = 4 * (STEPS + 1);
    private const int RINGS = 5;

    /// <summary>
    /// The colours from the inside out: a light line, about 4 units wide, and a narrow shadow that separates it from light surfaces.
    /// </summary>
    private static readonly (float Offset, Colour Colour)[] m_Profile =
        [(0, "#FFF9EA00"), (1, "#FFF9EA"), (3.5f, "#FFF9EA"), (4.5f, "#7A5230B0"), (7, "#7A523000")];
    private static readonly ushort[] m_Indices = MakeIndices();

    private readonly Vertex[] m_Vertices = new Vertex[CORNERS * RINGS];
    private Box m_Box;

    /// <param name="painter">The painter of the control.</param>
    /// <param name="box">The inner edge.</param>
    /// <param name="radius">The radius of the inner edge's corners.</param>
    public void Draw(Painter painter, in Box box, float radius)
    {
        if (box != m_Box) Shape(box, Math.Min(radius, Math.Min(box.Width, box.Height) / 2));
        painter.DrawMesh(null, m_Vertices, m_Indices);
    }

    private void Shape(in Box box, float radius)
    {
        m_Box = box;
        for (var i = 0; i < CORNERS; i++)
        {
            var corner = i / (STEPS + 1);
            var (sine, cosine) = MathF.SinCos((corner + (float)(i % (STEPS + 1)) / STEPS) * MathF.PI / 2);
            var centre = new Vector2(
                corner is 0 or 3 ? box.Right - radius : box.Left + radius, corner < 2 ? box.Top - radius : box.Bottom + radius);
            for (var ring = 0; ring < RINGS; ring++)
            {
                var (offset, colour) = m_Profile[ring];
                m_Vertices[i * RINGS + ring] = new Vertex(centre + new Vector2(cosine, sine) * (radius + offset), default, colour);
            }
        }
    }

    private static ushort[] MakeIndices()
    {
        var indices = new List<ushort>();
        for (var i = 0; i < CORNERS; i++)
            for (var ring = 0; ring < RINGS - 1; ring++)
            {
                var (a, b) = (i * RINGS + ring, (i + 1) % CORNERS * RINGS + ring);
                indices.AddRange([(ushort)a, (ushort)(a + 1), (ushort)b, (ushort)b, (ushort)(a + 1), (ushort)(b + 1)]);
            }
        return [.. indices];
    }
}
