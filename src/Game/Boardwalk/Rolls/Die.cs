using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>A die in space. Each of its six faces is a picture on a plane; a filled outline behind them makes the corners round.</summary>
internal sealed class Die : Node
{
    /// <summary>The material of the free dice.</summary>
    public const string FREE = "paper";

    private const float EYE = 9, ROUND = 0.36f;
    private const float SMOOTH = 1.5f;
    private const int STEPS = 4;

    /// <summary>
    /// The faces with their numbers, the directions in which they look, and the directions of their right sides. Opposite numbers add up to
    /// seven.
    /// </summary>
    private static readonly (int Eyes, Vector3 Out, Vector3 Right)[] m_Faces =
    [
        (1, Vector3.UnitY, Vector3.UnitX), (6, -Vector3.UnitY, Vector3.UnitX), (2, -Vector3.UnitZ, Vector3.UnitX),
        (5, Vector3.UnitZ, -Vector3.UnitX), (3, Vector3.UnitX, Vector3.UnitZ), (4, -Vector3.UnitX, -Vector3.UnitZ),
    ];

    private readonly Picture[] m_Pictures;
    private readonly Colour m_Body;
    private readonly List<Vector2> m_Outline = [];

    /// <param name="kind">The material: <see cref="FREE"/>, or that of deluxe dice.</param>
    public Die(string kind, float size)
    {
        Size = new Vector2(size);
        m_Pictures = [.. PicturesOf(kind).Select(static face => Stage.Current.Host.Pictures[face])];
        m_Body = kind switch { "jade" => "#083A30", "amber" => "#7A3A08", "moonstone" => "#1E2A5A", "ruby" => "#4A0A1C", _ => "#8A5A34" };
    }

    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>Loads the faces early, so that the dice don't fly in without them.</summary>
    /// <param name="kind">The material, as in the constructor.</param>
    public static void Prepare(string kind) => _ = Stage.Current.Host.Prepare([.. PicturesOf(kind)]);

    /// <summary>Returns the rotation of a die that lies with this number on top and one corner towards the viewer.</summary>
    public static Quaternion Lying(int eyes, float around)
    {
        var up = m_Faces.First(face => face.Eyes == eyes).Out;
        var toTop = up == Vector3.UnitY ? Quaternion.Identity : up == -Vector3.UnitY ? Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI)
            : Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(up, Vector3.UnitY)), MathF.PI / 2);
        var spin = Quaternion.CreateFromAxisAngle(Vector3.UnitY, around * MathF.PI / 180);
        return Quaternion.CreateFromAxisAngle(Vector3.UnitX, -42 * MathF.PI / 180) * spin * toTop;
    }

    private static IEnumerable<string> PicturesOf(string kind) => m_Faces.Select(face => $"dice/{kind}_{face.Eyes}");

    protected override void Draw(Painter painter)
    {
        m_Outline.Clear();
        foreach (var face in m_Faces)
            if (IsSeen(face.Out)) AddOutline(face.Out, face.Right);
        DrawBody(painter, Hull.Of(m_Outline));
        var (space, box) = (World, new Box(-64, -64, 128, 128));
        for (var i = 0; i < m_Faces.Length; i++)
        {
            var (_, outward, right) = m_Faces[i];
            if (!IsSeen(outward)) continue;
            painter.Transform = Matrix3x2.Identity;
            painter.Slant = Slant.Between(box, Corner(-1, 1), Corner(1, 1), Corner(1, -1), Corner(-1, -1));
            // The top face is the lightest.
            var way = Vector3.Transform(outward, Turn);
            painter.Draw(m_Pictures[i], box, Colour.Mix("#A07A60", Colour.White, Math.Clamp(0.62f + 0.5f * way.Y - 0.12f * way.X, 0.5f, 1)));

            Vector2 Corner(float across, float up) => Vector2.Transform(At(outward, right, across, up), space);
        }
        painter.Slant = null;
        painter.Transform = space;
    }

    private bool IsSeen(Vector3 outward) => Vector3.Transform(outward, Turn) is var way && Vector3.Dot(way, way + new Vector3(0, 0, EYE)) < 0;

    private Vector2 At(Vector3 outward, Vector3 right, float across, float up)
    {
        var (o, r) = (Vector3.Transform(outward, Turn), Vector3.Transform(right, Turn));
        var point = o + r * across + Vector3.Cross(o, r) * up;
        return new Vector2(point.X, point.Y) * Size.X * 0.29f * EYE / (EYE + point.Z);
    }

    private void AddOutline(Vector3 outward, Vector3 right)
    {
        for (var i = 0; i < 4; i++)
            for (var step = 0; step <= STEPS; step++)
            {
                var (sin, cos) = MathF.SinCos((i + step / (float)STEPS) * MathF.PI / 2);
                m_Outline.Add(At(outward, right, (i is 0 or 3 ? 1 : -1) * (1 - ROUND) + ROUND * cos, (i < 2 ? 1 : -1) * (1 - ROUND) + ROUND * sin));
            }
    }

    /// <summary>Fills the outline of the die, with soft edges.</summary>
    private void DrawBody(Painter painter, ReadOnlySpan<Vector2> outline)
    {
        var count = outline.Length;
        Span<Vertex> corners = stackalloc Vertex[2 * count + 1];
        Span<ushort> indices = stackalloc ushort[9 * count];
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            corners[i] = new Vertex(outline[i], default, m_Body);
            corners[count + i] = new Vertex(outline[i] + Vector2.Normalize(outline[i]) * SMOOTH, default, m_Body.Fade(0));
            ReadOnlySpan<int> three = [i, next, 2 * count, i, next, count + next, i, count + next, count + i];
            for (var j = 0; j < three.Length; j++) indices[9 * i + j] = (ushort)three[j];
        }
        corners[2 * count] = new Vertex(Vector2.Zero, default, m_Body);
        painter.DrawMesh(null, corners, indices);
    }
}
