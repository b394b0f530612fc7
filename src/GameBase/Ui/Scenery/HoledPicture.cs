using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.GameBase.Ui;

/// <summary>A picture that covers its box and has a round hole, through which the player sees what is behind.</summary>
public sealed class HoledPicture : Node
{
    private const int STEPS_PER_SIDE = 16;
    private const int STEPS = 4 * STEPS_PER_SIDE;

    private static readonly ushort[] m_Indices = MakeIndices();
    private static readonly Vector2[] m_Corners = [Anchors.TopLeft, Anchors.TopRight, Anchors.BottomRight, Anchors.BottomLeft];

    public required Picture Picture { get; set; }
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>How far the picture is enlarged; 1 just covers the box. The box keeps its size.</summary>
    public float Zoom { get; set; } = 1;
    public Vector2 HoleCentre { get; set; }
    public float HoleRadius { get; set; }

    protected override void Draw(Painter painter)
    {
        var box = Box;
        var size = Picture.Size * Math.Max(box.Width / Picture.Size.X, box.Height / Picture.Size.Y) * Zoom;
        var whole = new Box(box.Centre - size / 2, size);
        if (HoleRadius <= 0)
        {
            painter.Draw(Picture, whole, Tint);
            return;
        }
        Span<Vertex> ring = stackalloc Vertex[2 * STEPS];
        for (var i = 0; i < STEPS; i++)
        {
            var edge = box.Corner + box.Size * PointOnEdge(i);
            var way = edge - HoleCentre;
            ring[2 * i] = At(edge, whole);
            ring[2 * i + 1] = At(HoleCentre + way * Math.Min(1, HoleRadius / Math.Max(1, way.Length())), whole);
        }
        painter.DrawMesh(Picture, ring, m_Indices);
    }

    private Vertex At(Vector2 place, in Box whole) =>
        new(place, new Vector2(place.X - whole.Left, whole.Top - place.Y) / whole.Size, Tint);

    /// <summary>Returns a point on the edge of a unit box. The steps go once around and include all corners.</summary>
    private static Vector2 PointOnEdge(int step)
    {
        var side = step / STEPS_PER_SIDE;
        return Vector2.Lerp(m_Corners[side], m_Corners[(side + 1) % 4], (float)(step % STEPS_PER_SIDE) / STEPS_PER_SIDE);
    }

    private static ushort[] MakeIndices()
    {
        var indices = new List<ushort>();
        for (var i = 0; i < 2 * STEPS; i += 2)
        {
            var (outer, inner, nextOuter, nextInner) = (i, i + 1, (i + 2) % (2 * STEPS), (i + 3) % (2 * STEPS));
            indices.AddRange([(ushort)outer, (ushort)nextOuter, (ushort)inner, (ushort)inner, (ushort)nextOuter, (ushort)nextInner]);
        }
        return [.. indices];
    }
}
