using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Tests.Ui;

/// <summary>Draws nothing and remembers the texts.</summary>
public sealed class SpyPainter : Painter
{
    public List<(string Text, TextLook Look, float Size, Vector2 Start)> Written { get; } = [];
    public bool Remembers { get; set; } = true;

    public override void Write(string text, TextLook look, float size, Vector2 start, Colour tint)
    {
        if (Remembers) Written.Add((text, look, size, start));
    }

    public override void Draw(Picture picture, in Box box, Colour tint) { }
    public override void DrawNine(Picture picture, in Box box, Colour tint) { }
    public override void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices) { }
    public override void Fill(in Box box, Colour top, Colour bottom) { }
    public override void PushClip(in Box box) { }
    public override void PopClip() { }
}
