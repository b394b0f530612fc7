using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>
/// Fades the content of a scroll view into the background at the upper and the lower edge, wherever there is more to see.
/// </summary>
public sealed class ScrollShades(ScrollView view, Colour ground, Colour shadow) : Node
{
    private const int STEPS = 6;
    private const int COLUMNS = 2 * (STEPS + 1);
    private const float RADIUS = 19;

    private static readonly ushort[] m_Indices = MakeIndices();
    private readonly Vertex[] m_Vertices = new Vertex[COLUMNS * 2];

    protected internal override void Draw(Painter painter)
    {
        var (range, offset) = (view.Range.Y, view.Offset.Y);
        if (range < 1) return;
        if (offset > 0.5f)
        {
            Fade(painter, 32, ground, Math.Min(1, offset / 32), 1);
            Fade(painter, 12, shadow, Math.Min(1, offset / 32), 1);
        }
        if (range - offset > 0.5f) Fade(painter, 52, ground, Math.Min(1, (range - offset) / 52), -1);
    }

    /// <summary>Draws a gradient that is strongest at the upper (1) or lower (-1) edge and follows the round corners.</summary>
    private void Fade(Painter painter, float depth, Colour colour, float strength, int side)
    {
        var box = Box;
        var edge = side > 0 ? box.Top : box.Bottom;
        for (var i = 0; i < COLUMNS; i++)
        {
            var isLeft = i <= STEPS;
            var turn = (isLeft ? i : COLUMNS - 1 - i) * MathF.PI / 2 / STEPS;
            var inwards = RADIUS * (1 - MathF.Sin(turn));
            var x = isLeft ? box.Left + RADIUS * (1 - MathF.Cos(turn)) : box.Right - RADIUS * (1 - MathF.Cos(turn));
            var near = Math.Min(inwards, depth);
            m_Vertices[i * 2] = new Vertex(new Vector2(x, edge - near * side), default, colour.Fade(strength * (1 - near / depth)));
            m_Vertices[i * 2 + 1] = new Vertex(new Vector2(x, edge - depth * side), default, colour with { A = 0 });
        }
        painter.DrawMesh(null, m_Vertices, m_Indices);
    }

    private static ushort[] MakeIndices()
    {
        var indices = new List<ushort>();
        for (var i = 0; i < (COLUMNS - 1) * 2; i += 2)
            indices.AddRange([(ushort)i, (ushort)(i + 1), (ushort)(i + 2), (ushort)(i + 2), (ushort)(i + 1), (ushort)(i + 3)]);
        return [.. indices];
    }
}
