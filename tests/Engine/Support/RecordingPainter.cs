using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Tests.Support;

/// <summary>
/// Records which pictures are drawn, with positions on the canvas, and which texts, with positions relative to their label.
/// </summary>
internal sealed class RecordingPainter : Painter
{
    public List<(string Picture, Vector2 Middle, float Alpha)> Drawn { get; } = [];
    public List<(string Text, TextLook Look, float Size, Vector2 Start)> Written { get; } = [];
    public List<Box> Filled { get; } = [];
    public List<Vertex[]> Meshes { get; } = [];
    public int Indices { get; private set; }

    /// <summary>Whether nothing is recorded, so that a test can measure how much memory drawing itself allocates.</summary>
    public bool IsForgetful { get; init; }

    public override void Draw(Picture picture, in Box box, Colour tint)
    {
        if (!IsForgetful) Drawn.Add((picture.Name, Vector2.Transform(box.Centre, Transform), Alpha * tint.A / 255));
    }

    public override void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices)
    {
        if (IsForgetful) return;
        var placed = vertices.ToArray().Select(v => v with { Position = Vector2.Transform(v.Position, Transform) }).ToArray();
        Meshes.Add(placed);
        Indices += indices.Length;
        var middle = placed.Aggregate(Vector2.Zero, (sum, vertex) => sum + vertex.Position) / Math.Max(placed.Length, 1);
        Drawn.Add((picture?.Name ?? "", middle, Alpha));
    }

    public override void DrawNine(Picture picture, in Box box, Colour tint) => Draw(picture, box, tint);
    public override void Fill(in Box box, Colour top, Colour bottom)
    {
        if (!IsForgetful) Filled.Add(box);
    }

    public override void Write(string text, TextLook look, float size, Vector2 start, Colour tint)
    {
        if (!IsForgetful) Written.Add((text, look, size, start));
    }

    public override void PushClip(in Box box) { }
    public override void PopClip() { }
}
