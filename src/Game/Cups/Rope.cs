using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Cups;

/// <summary>A rope that hangs between two points.</summary>
internal sealed class Rope(float width, float sag) : Node
{
    private const int PARTS = 48;

    /// <summary>Returns how high the rope hangs at a point. The middle hangs lowest.</summary>
    public static float HeightAt(float x, float width, float sag) => sag * (4 * x * x / (width * width) - 1) + 74;

    protected override void Draw(Painter painter)
    {
        Strand(painter, 7, "#1E120E");
        Strand(painter, 2.6f, "#A8764A");
    }

    private void Strand(Painter painter, float thick, Colour colour)
    {
        Span<Vertex> corners = stackalloc Vertex[2 * PARTS + 2];
        Span<ushort> indices = stackalloc ushort[6 * PARTS];
        for (var i = 0; i <= PARTS; i++)
        {
            var x = (i / (float)PARTS - 0.5f) * width;
            var y = HeightAt(x, width, sag);
            (corners[2 * i], corners[2 * i + 1]) = (
                new Vertex(new Vector2(x, y + thick / 2), default, colour), new Vertex(new Vector2(x, y - thick / 2), default, colour));
            if (i == PARTS) break;
            var at = (ushort)(2 * i);
            ReadOnlySpan<ushort> two = [at, (ushort)(at + 1), (ushort)(at + 2), (ushort)(at + 2), (ushort)(at + 1), (ushort)(at + 3)];
            two.CopyTo(indices[(6 * i)..]);
        }
        painter.DrawMesh(null, corners, indices);
    }
}
