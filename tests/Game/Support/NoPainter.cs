using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Game.Tests.Support;

/// <summary>Draws nothing, for tests that need what happens while nodes draw themselves.</summary>
internal sealed class NoPainter : Painter
{
    /// <summary>The width of the narrowest mesh, measured from its second corner to the last one.</summary>
    public float Narrowest { get; private set; } = float.MaxValue;

    public override void Draw(Picture picture, in Box box, Colour tint) { }
    public override void DrawNine(Picture picture, in Box box, Colour tint) { }

    public override void DrawMesh(Picture? picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices) =>
        Narrowest = Math.Min(Narrowest, vertices[^1].Position.X - vertices[1].Position.X);

    public override void Fill(in Box box, Colour top, Colour bottom) { }
    public override void Write(string text, TextLook look, float size, Vector2 start, Colour tint) { }
    public override void PushClip(in Box box) { }
    public override void PopClip() { }
}
