using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// A corner of a triangle. X and Y of its position are canvas coordinates multiplied by its distance, Z is how grey it is, and W the
/// distance.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
internal struct Corner : IVertexType
{
    public Vector4 Position;
    public Color Color;
    public Vector2 TextureCoordinate;

    private static readonly VertexDeclaration m_Declaration = new(
        new VertexElement(0, VertexElementFormat.Vector4, VertexElementUsage.Position, 0),
        new VertexElement(16, VertexElementFormat.Color, VertexElementUsage.Color, 0),
        new VertexElement(20, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0));

    readonly VertexDeclaration IVertexType.VertexDeclaration => m_Declaration;
}
